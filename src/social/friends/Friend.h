#pragma once

#include <optional>
#include <string>
#include <vector>

#include "models/offline/FriendPrivateMessages.h"
#include "models/room/Types.h"

namespace veloria {

class Json;

// A friend, or somebody who asks to be one, as the back end sends them. The flags are the texts "true" and "false".
struct Friend {
  std::string clientName;
  int avatar = 0;
  int clientLevel = 0;
  int vip = 0;
  int vipm = 0;
  std::string clientId;
  std::string notif;        // whether the friend accepts messages from this player
  std::string notifFriend;  // whether this player accepts messages from the friend
  std::string favorite;
  std::string fcmToken;
  std::string vnnToken;
  int legendary = -1;  // the number of the legendary border; below 0 there is none
  std::string accept;
  std::string seen;
  models::VerificationType verificationType = models::VerificationType::None;

  // The last private message, which only this device knows.
  std::optional<models::FriendPrivateMessageData> lastMessageData;
  bool isNewMessage = false;

  bool IsAccepted() const { return accept == "true"; }
  bool IsFavorite() const { return favorite == "true"; }

  // Reads a list of friends. Throws Error when the value is no list; members of a friend that can't be read keep their
  // defaults.
  static std::vector<Friend> ReadList(const Json& list);
  // Puts favourites first and orders each group by the last message, the newest first; friends without a message stand
  // last.
  static std::vector<Friend> SortData(std::vector<Friend> friends);
};

}  // namespace veloria
