#pragma once

#include <string>

#include "server/clans/Clans.h"

// Who belongs to a clan, and what they may do there. `player` is always the one who asks; the answers are words that
// the game knows. What isn't allowed is refused and changes nothing.
namespace veloria::server::clans {

std::string Create(Core& core, const std::string& player, const std::string& name, int flag);
// Founds a clan without any checks of the player; false when the name is taken.
bool Found(Core& core, const std::string& creator, const std::string& name, int flag);
// Asks to be let in, by a letter to those who decide.
std::string Ask(Core& core, const std::string& player, const std::string& clan);
// Takes the player's letters back from clans that haven't let them in.
void Withdraw(Core& core, const std::string& player);
std::string Admit(Core& core, const std::string& player, const std::string& applicant);
// Puts a member out, or lets the player themselves leave.
std::string Remove(Core& core, const std::string& player, const std::string& member);
// Lets a player without a clan in, without asking anybody.
void Join(Core& core, const std::string& player, const std::string& clan);
// Lets a player in and writes them a letter.
void Welcome(Core& core, const std::string& player, const std::string& clan);

enum class Role { Admin, Dueller };
void SetRole(Core& core, const std::string& player, const std::string& member, Role role, bool isGiven);

// What admins may be allowed to do, by the names that the clan's permissions have when they are sent.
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
