#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

void PrepareFriends(Core& core);

// Sends another player a request to be friends. Returns false when no request is sent: there was one before, they are
// friends already, or the other player has blocked this one, who isn't told so.
bool AskFriend(Core& core, const std::string& player, const std::string& other);
// Accepts or declines a request to be friends; false when there is none.
bool AnswerFriend(Core& core, const std::string& player, const std::string& asker, bool isAccepted);
// Ends a friendship, or takes back a request that waits for its answer.
void DropFriend(Core& core, const std::string& player, const std::string& other);

// What a player can switch on or off for each friend.
enum class FriendSwitch { Favorite, Notify };
// Changes one of these switches for a friend; false when the two players are no friends.
bool Toggle(Core& core, const std::string& player, const std::string& other, FriendSwitch which);

bool AreFriends(Core& core, const std::string& player, const std::string& other);
// Whether a player has switched off the notices of a friend.
bool HasMuted(Core& core, const std::string& player, const std::string& other);
bool HasBlocked(Core& core, const std::string& player, const std::string& other);

// Lists in the form that the game reads: a player's friends, with or without those who haven't answered yet, and those
// who ask the player.
Json Friends(Core& core, const std::string& player, bool withAsked);
Json FriendRequests(Core& core, const std::string& player);

}  // namespace veloria::server::players
