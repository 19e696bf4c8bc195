/*
 * Reads friends from the server's JSON and sorts them by a key of favourite, computer player and
 * last message.
 */
#include "social/friends/Friend.h"

#include <algorithm>
#include <tuple>

#include "base/Json.h"

namespace veloria {

std::vector<Friend> Friend::ReadList(const Json& list) {
  std::vector<Friend> friends;
  for (const Json& entry : list.Entries()) {
    if (!entry.IsRecord()) continue;
    Friend& one = friends.emplace_back();
    // The field's current value serves as the fallback, so a missing key keeps the default, such
    // as -1 for legendary.
    const auto read = [&](const char* key, auto& value) { value = entry.GetOr(key, value); };
    read("client_name", one.clientName);
    read("avatar", one.avatar);
    read("client_level", one.clientLevel);
    read("VIP", one.vip);
    read("VIPm", one.vipm);
    read("client_id", one.clientId);
    read("notif", one.notif);
    read("notif_friend", one.notifFriend);
    read("favorite", one.favorite);
    read("fcm_token_new", one.fcmToken);
    read("vnn_token", one.vnnToken);
    read("legendary", one.legendary);
    read("accept", one.accept);
    read("seen", one.seen);
    read("resident", one.resident);
    read("presence", one.presence);
    read("watched_room", one.watchedRoom);
    read("watched_map", one.watchedMap);
    // Limited before the cast so that the enum stays in range: 7 becomes 3, and -1 becomes 0.
    one.verificationType = static_cast<models::VerificationType>(std::clamp(entry.GetOr("VERIFICATION_TYPE", 0), 0, 3));
  }
  return friends;
}

std::vector<Friend> Friend::SortData(std::vector<Friend> friends) {
  const auto time = [](const Friend& one) {
    return one.lastMessageData ? one.lastMessageData->createdAt.ticks : models::DateTime().ticks;
  };
  const auto rank = [&](const Friend& one) {
    // Compared from left to right, with false before true. The time is negated so that newer comes
    // first: 200 and 100 ticks become -200 and -100.
    return std::tuple(!one.IsFavorite(), one.resident == "true", -time(one));
  };
  std::ranges::stable_sort(friends, {}, rank);
  return friends;
}

}  // namespace veloria
