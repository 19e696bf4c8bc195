#include "social/friends/Friend.h"

#include <algorithm>

#include "base/Json.h"
#include "models/json/Members.h"

namespace veloria {

const models::Members Friend::members = models::MembersOf<Friend>({
    {"client_name", &Friend::clientName},
    {"avatar", &Friend::avatar},
    {"client_level", &Friend::clientLevel},
    {"VIP", &Friend::vip},
    {"VIPm", &Friend::vipm},
    {"client_id", &Friend::clientId},
    {"notif", &Friend::notif},
    {"notif_friend", &Friend::notifFriend},
    {"favorite", &Friend::favorite},
    {"chat_token", &Friend::chatToken},
    {"fcm_token_new", &Friend::fcmToken},
    {"vnn_token", &Friend::vnnToken},
    {"legendary", &Friend::legendary},
    {"accept", &Friend::accept},
    {"seen", &Friend::seen},
    {"VERIFICATION_TYPE", &Friend::verificationType},
});

std::vector<Friend> Friend::ReadList(std::string_view json) {
  std::vector<Friend> friends;
  for (const Json& entry : Json::Parse(json).Entries()) {
    if (auto one = models::FromJson<Friend>(entry.Write())) friends.push_back(std::move(*one));
  }
  return friends;
}

std::vector<Friend> Friend::SortData(std::vector<Friend> friends) {
  const auto time = [](const Friend& one) {
    return one.lastMessageData ? one.lastMessageData->createdAt.ticks : models::DateTime().ticks;
  };
  std::ranges::stable_sort(friends, [&](const Friend& a, const Friend& b) {
    return a.IsFavorite() != b.IsFavorite() ? a.IsFavorite() : time(a) > time(b);
  });
  return friends;
}

}  // namespace veloria
