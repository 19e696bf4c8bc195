#pragma once

#include "models/json/DateTime.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

// The records that the server sends when the game has asked it for something.
namespace veloria::models {

// How many players and rooms there are now in one game, such as Ludo, or on one game map. `gameMode` is the id of the
// map.
struct CounterCacheItemData {
  std::int32_t playersCount = 0;
  std::int32_t roomCounter = 0;
  Text gameMode = nullptr;

  static const Members members;
};

struct CounterResponse {
  Dictionary<MapType, CounterCacheItemData> categoriesCounter;
  Dictionary<MapType, List<CounterCacheItemData>> gameModesCounter;
  std::int32_t allPlayers = 0;
  std::int32_t allRooms = 0;
  std::int32_t chatSubscribers = 0;

  static const Members members;
};

struct BlockedClientData {
  Text blockedBy = nullptr;
  Text blockedClientId = nullptr;
  Text options = nullptr;
  Text createdAtRaw = nullptr;  // the date on which the player was blocked, written as "MM/dd/yyyy"

  // Returns the day on which the player was blocked, or the present time if the stored text isn't a date.
  DateTime CreatedAt() const;

  static const Members members;
};

// The list of people whom the player has blocked.
struct BlockedClients {
  List<BlockedClientData> blockedClientData = nullptr;

  static const Members members;
};

// The reply to the question whether another player has blocked the player who asks.
struct CheckBlockResponse {
  bool isBlocked = false;

  static const Members members;
};

struct ProfanityCheckResponse {
  bool isProfanity = false;

  static const Members members;
};

// The reply that tells how many days are left of the player's subscription to the list of visitors to their profile.
struct ProfileVisitSubscribe {
  std::int32_t duration = 0;

  static const Members members;
};

// The part of a player's profile that everybody can see.
struct ClientExposedData {
  Text clientId = nullptr;
  Text clientName = nullptr;
  std::int32_t avatarIndex = 0;
  std::int32_t borderLevelIndex = 0;
  // The number of a special border around the player's picture, which replaces the usual border for their level; below
  // 0 if the player has none.
  std::int32_t legendaryBorderIndex = 0;
  VerificationType verificationType = VerificationType::None;

  static const Members members;
};

struct BirthdayResponse {
  List<ClientExposedData> clientExposedData = nullptr;

  static const Members members;
};

VELORIA_ENUM(ReferralItemStatus, std::int32_t, NotCreated, ReadyToClaim, AlreadyClaimed)

struct ReferralDataItem {
  ReferralItemStatus status = ReferralItemStatus::NotCreated;
  Text descriptionEn = nullptr;
  Text descriptionFa = nullptr;
  Text itemID = nullptr;  // the kind of reward for inviting friends, such as "coin", "ticket" or "double_avatar"
  // How many coins or tickets the player gets. For other rewards, their numbers in the game's catalogue, such as
  // "12-15" for two avatars.
  Text itemCount = nullptr;
  Text giftID = nullptr;

  static const Members members;
};

struct ReferralData {
  List<ReferralDataItem> referralDataItems = nullptr;

  static const Members members;
};

struct TournamentBoosterResponse {
  float remainingHours = 0;
  float multiplier = 0;

  static const Members members;
};

// A booster that the player has bought. It multiplies the points that they win in tournaments, for some hours.
struct ClientTournamentBooster {
  float duration = 0;  // for how many hours the player's points in tournaments are multiplied
  float multiplier = 0;
  DateTime buyTime;

  static const Members members;
};

struct AddDiamondResponse {
  Text resourceName = nullptr;
  std::int32_t value = 0;
  std::int32_t totalValue = 0;

  static const Members members;
};

}  // namespace veloria::models
