#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "models/json/Model.h"
#include "models/offline/FriendPrivateMessages.h"
#include "models/room/Types.h"

namespace veloria {

// A friend, or somebody who asks to be one, as the back end sends it. Its flags are the texts "true" and "false".
struct Friend {
  models::Text clientName = nullptr;
  std::int32_t avatar = 0;
  std::int32_t clientLevel = 0;
  std::int32_t vip = 0;
  std::int32_t vipm = 0;
  models::Text clientId = nullptr;
  models::Text notif = nullptr;        // he takes messages from this player
  models::Text notifFriend = nullptr;  // this player takes messages from him
  models::Text favorite = nullptr;
  models::Text chatToken = nullptr;
  models::Text fcmToken = nullptr;
  models::Text vnnToken = nullptr;
  std::int32_t legendary = -1;  // the legendary border; below 0: none
  models::Text accept = nullptr;
  models::Text seen = nullptr;
  models::VerificationType verificationType = models::VerificationType::None;

  // Known to this device alone.
  std::optional<models::FriendPrivateMessageData> lastMessageData;
  bool isNewMessage = false;

  bool IsAccepted() const { return accept == "true"; }
  bool IsFavorite() const { return favorite == "true"; }

  // Throws Error when the text is no list of them.
  static std::vector<Friend> ReadList(std::string_view json);
  // Favourites first, each group by its last message, the newest first; those without one stand last.
  static std::vector<Friend> SortData(std::vector<Friend> friends);

  static const models::Members members;
};

}  // namespace veloria
