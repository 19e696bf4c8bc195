#pragma once

#include <string>

#include "server/clans/Clans.h"

// Who belongs to a clan and what he may do there. `player` is always the one who asks; the answers are the words that
// the game knows. What isn't allowed is refused and changes nothing.
namespace veloria::server::clans {

std::string Create(Core& core, const std::string& player, const std::string& name, int flag);
// Without asking; false when the name is taken.
bool Found(Core& core, const std::string& creator, const std::string& name, int flag);
// Asks to be let in: a letter to those who decide.
std::string Ask(Core& core, const std::string& player, const std::string& clan);
// Takes the player's letters back from those who haven't let him in.
void Withdraw(Core& core, const std::string& player);
std::string Admit(Core& core, const std::string& player, const std::string& applicant);
// Puts a member out, or lets the player himself go.
std::string Remove(Core& core, const std::string& player, const std::string& member);
// Without asking: lets in somebody who belongs to no clan.
void Join(Core& core, const std::string& player, const std::string& clan);
// The same, and he gets a letter.
void Welcome(Core& core, const std::string& player, const std::string& clan);

enum class Role { Admin, Dueller };
void SetRole(Core& core, const std::string& player, const std::string& member, Role role, bool isGiven);

// What admins may be allowed to do, under the names in which the clan's permissions travel.
inline constexpr const char* mayOpenClose = "canOpenClose";
inline constexpr const char* mayChangeMinLevel = "canChangeMinLevel";
inline constexpr const char* mayEditBio = "canEditBio";
inline constexpr const char* mayAcceptRequests = "canAdminsAcceptRequests";

void SetPermissions(Core& core, const std::string& player, const Json& permissions);
void SetBio(Core& core, const std::string& player, const std::string& bio);
void SetRules(Core& core, const std::string& player, const std::string& rules);
void SetMinLevel(Core& core, const std::string& player, int level);
void SwitchState(Core& core, const std::string& player);

}  // namespace veloria::server::clans
