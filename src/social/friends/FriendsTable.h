#pragma once

#include <string>

#include "social/push/NotifData.h"
#include "social/push/Sentences.h"

namespace veloria {

// The player's ways to a table to which a friend has called them.
struct FriendsTable {
  // Whether the player has met friends since the game was opened: by a link, their own or a friend's, or at their call.
  static inline bool hasMet = false;

  // Leads the player to the table. If they can't come, tells the friend.
  static void Join(const NotifData& call);
  // Leads the player to a friend's game that has begun. Whoever couldn't pay for a seat there may still watch.
  static void Follow(const NotifData& call);
  // Declines a friend's invitation, and tells the friend why.
  static void Refuse(const NotifData& call, push::Sentence why);

  // Leads the player to the table to which this link belongs, if it belongs to one. The friend has sent it from there,
  // and the player may never have played before.
  static void FollowLink(const std::string& link);
};

}  // namespace veloria
