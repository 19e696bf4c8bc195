#pragma once

#include <string>

#include "server/core/Core.h"

// The residents: players whom the computer plays all day, as `server/data/residents.json` describes them, so that a new
// server isn't empty.
namespace veloria::server::residents {

void Prepare(Core& core);

// Creates the residents when they don't exist yet, and lets them answer players in the chat. Also lets them do once
// what they do every day: they gain points and write messages, and three of them have their birthday.
void Start(Core& core);

// Lets the residents play at tables where one game follows the other without end.
void SitDown(Core& core);

// Called with each start of a player's game. Welcomes a new player once: a resident becomes their friend, and the
// player gets souvenirs and a letter. Each of the next days on which they play brings one more letter, and more
// friends. Does nothing on a server without residents.
void Greet(Core& core, const std::string& player);

bool IsResident(Core& core, const std::string& player);

// Lets a resident decline an invitation to a talk room, and tell why. Does nothing and returns false if `resident`
// isn't one, or if games are played on this map.
bool DeclineToTalk(Core& core, const std::string& resident, const std::string& host, const std::string& map);

// Accepts the friend request of `asker` if `resident` is one. Other players decide for themselves.
void AnswerRequest(Core& core, const std::string& resident, const std::string& asker);

}  // namespace veloria::server::residents
