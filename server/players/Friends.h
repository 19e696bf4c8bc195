#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

void PrepareFriends(Core& core);

// Sends another player a request to be friends. Returns false when no request is sent: there was one before, they are
// friends already, or the other player has blocked this one, who isn't told so.
bool AskFriend(Core& core, const std::string& player, const std::string& other);
// Accepts or declines another player's friend request; false when there is no such request.
bool AnswerFriend(Core& core, const std::string& player, const std::string& asker, bool isAccepted);
// Makes two players friends, whether or not one has asked the other.
void Befriend(Core& core, const std::string& player, const std::string& other);
// Ends a friendship, or withdraws a friend request that hasn't been answered yet.
void DropFriend(Core& core, const std::string& player, const std::string& other);

// What a player can switch on or off for each friend: whether the friend is a favourite, and whether the friend's
// notifications are shown.
enum class FriendSwitch { Favorite, Notify };
// Changes a player's setting for one friend; false when the two players aren't friends.
bool Toggle(Core& core, const std::string& player, const std::string& other, FriendSwitch which);

bool AreFriends(Core& core, const std::string& player, const std::string& other);
// Whether a player has switched off notifications from this friend.
bool HasMuted(Core& core, const std::string& player, const std::string& other);
bool HasBlocked(Core& core, const std::string& player, const std::string& other);

std::vector<std::string> FriendsOf(Core& core, const std::string& player);
// Lists a player's friends in the form that the game reads; `withAsked` adds people who haven't answered the player's
// request to be friends yet. `FriendRequests` lists the people who have sent the player such a request.
Json Friends(Core& core, const std::string& player, bool withAsked);
Json FriendRequests(Core& core, const std::string& player);

}  // namespace veloria::server::players
