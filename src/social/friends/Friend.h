#pragma once

#include <optional>
#include <string>
#include <vector>

#include "models/offline/FriendPrivateMessages.h"
#include "models/room/Types.h"

namespace veloria {

class Json;

// A friend, or somebody who asks to be one, as the back end sends it. Its flags are the texts "true" and "false".
struct Friend {
  std::string clientName;
  int avatar = 0;
  int clientLevel = 0;
  int vip = 0;
  int vipm = 0;
  std::string clientId;
  std::string notif;        // he takes messages from this player
  std::string notifFriend;  // this player takes messages from him
  std::string favorite;
  std::string fcmToken;
  std::string vnnToken;
  int legendary = -1;  // the legendary border; below 0: none
  std::string accept;
  std::string seen;
  models::VerificationType verificationType = models::VerificationType::None;

  // Known to this device alone.
  std::optional<models::FriendPrivateMessageData> lastMessageData;
  bool isNewMessage = false;

  bool IsAccepted() const { return accept == "true"; }
  bool IsFavorite() const { return favorite == "true"; }

  // Throws Error when it is no list. What can't be read of one of them is left as it is here.
  static std::vector<Friend> ReadList(const Json& list);
  // Favourites first, each group by its last message, the newest first; those without one stand last.
  static std::vector<Friend> SortData(std::vector<Friend> friends);
};

}  // namespace veloria
