#pragma once

#include <string>

#include "server/clans/Clans.h"

// Functions with which players join, leave and lead clans. Actions that the player may not do are refused and change
// nothing. Functions that return a text give a status word for the game.
namespace veloria::server::clans {

std::string Create(Core& core, const std::string& player, const std::string& name, int flag);
// Founds a clan without any checks of the player; false when the name is taken.
bool Found(Core& core, const std::string& creator, const std::string& name, int flag);
// Sends a player's request to join a clan, as a letter to those members who can accept it.
std::string Ask(Core& core, const std::string& player, const std::string& clan);
// Withdraws a player's requests to clans that haven't let them in yet.
void Withdraw(Core& core, const std::string& player);
std::string Admit(Core& core, const std::string& player, const std::string& applicant);
// Removes a member from a clan: the player who asks, or another member whom that player may expel.
std::string Remove(Core& core, const std::string& player, const std::string& member);
// Makes a player who has no clan a member of this one, without asking anybody.
void Join(Core& core, const std::string& player, const std::string& clan);
// Makes a player a member of the clan and welcomes them by a letter.
void Welcome(Core& core, const std::string& player, const std::string& clan);

enum class Role { Admin, Dueller };
void SetRole(Core& core, const std::string& player, const std::string& member, Role role, bool isGiven);

// What a clan can allow its admins to do, by the names that requests use for these permissions.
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
