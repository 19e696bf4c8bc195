#pragma once

#include <string>

#include "server/Core.h"

// The residents: computer-run players from `server/data/residents.json`, so that a new server isn't empty.
namespace veloria::server::residents {

void Prepare(Core& core);

// Creates the computer-run players when they don't exist yet, and lets them act for the day: they score and talk, and
// three have their birthday. Does so once a day, however often it is called. From then on they answer whoever writes to
// them.
void Settle(Core& core);

// Lets the computer-run players play at tables where one game follows the other without end.
void SitDown(Core& core);

// Gives each new player, once, some computer-run players as friends, friend requests from others, and one letter of
// each kind. Does nothing on a server without computer-run players.
void Greet(Core& core, const std::string& player);

bool IsResident(Core& core, const std::string& player);

// Accepts the friend request of `asker` if `resident` is a computer-run player. Other players decide for themselves.
void AnswerRequest(Core& core, const std::string& resident, const std::string& asker);

}  // namespace veloria::server::residents
