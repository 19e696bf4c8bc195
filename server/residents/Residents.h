#pragma once

#include <string>

#include "server/Core.h"

// The computer players from `server/data/residents.json`, so that a new place isn't empty.
namespace veloria::server::residents {

void Prepare(Core& core);

// Lets the residents move in, when they haven't yet, and live through the day: they score and talk, and three have
// their birthday. Does so once a day, however often it is called. From then on they answer whoever speaks to them.
void Settle(Core& core);

// Lets the residents play at tables that never end.
void SitDown(Core& core);

// Gives each newcomer, once, some residents as friends, requests from others, and one letter of each kind. Does nothing
// in a place without residents.
void Greet(Core& core, const std::string& player);

bool IsResident(Core& core, const std::string& player);

// Accepts the friend request of `asker` if `resident` is one of the residents. Other players decide for themselves.
void AnswerRequest(Core& core, const std::string& resident, const std::string& asker);

}  // namespace veloria::server::residents
