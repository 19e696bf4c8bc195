#pragma once

#include <optional>
#include <string>
#include <vector>

#include "models/offline/FriendPrivateMessages.h"
#include "models/room/Types.h"

namespace veloria {

class Json;

// A friend of the player, or somebody who has sent them a friend request. The data come from the server, which writes
// yes and no as "true" and "false".
struct Friend {
  std::string clientName;
  int avatar = 0;
  int clientLevel = 0;
  int vip = 0;
  int vipm = 0;
  std::string clientId;
  std::string notif;        // whether the friend accepts notifications from this player
  std::string notifFriend;  // whether this player accepts notifications from the friend
  std::string favorite;
  std::string fcmToken;
  std::string vnnToken;
  int legendary = -1;  // the number of the legendary border around the friend's picture; below 0 if they have none
  std::string accept;
  std::string seen;
  std::string resident;  // whether the friend is a computer player that looks like a person
  models::VerificationType verificationType = models::VerificationType::None;
  // Where the friend is now: "online", "table" or "away"; empty when the server doesn't tell, as older ones.
  std::string presence;
  // The friend's game, if anybody may watch it: its room and its map.
  std::string watchedRoom;
  std::string watchedMap;

  // The last private message between the player and this friend. The server's list of friends doesn't contain it.
  std::optional<models::FriendPrivateMessageData> lastMessageData;
  bool isNewMessage = false;

  bool IsAccepted() const { return accept == "true"; }
  bool IsFavorite() const { return favorite == "true"; }

  // Reads a list of friends. Throws Error when the value is not a list; fields of a friend that can't be read keep
  // their defaults.
  static std::vector<Friend> ReadList(const Json& list);
  // Sorts friends: favourites first, people before computer players, and within each group by the last message, the
  // newest first; friends without a message come last.
  static std::vector<Friend> SortData(std::vector<Friend> friends);
};

}  // namespace veloria
