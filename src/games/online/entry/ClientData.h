#pragma once

#include "models/backend/Replies.h"
#include "models/room/Players.h"

namespace veloria {

using models::operator==;

// How many likes and how many visits all cities of a player have together.
struct SouvenirCityProfileData {
  std::int32_t totalLikesCount = 0;
  std::int32_t totalViewsCount = 0;

  static const models::Members members;
};

// A player's profile, as the server sends it. The server's message also contains the player's clan, friends, souvenirs
// and birthday, but other classes read those.
struct ClientData {
  models::Text id = nullptr;
  models::Text name = nullptr;
  models::Text bio = nullptr;
  models::Text number = nullptr;  // the player's registered phone number or address
  std::int32_t avatarIndex = 0;
  std::int32_t level = 0;
  models::Text status = nullptr;
  models::Text border = nullptr;
  models::Text isBanned = nullptr;
  std::int32_t reportCount = 0;
  models::VerificationType verificationType = models::VerificationType::None;
  std::int32_t isVipPlus = 0;
  std::int32_t isVipNormal = 0;
  models::Text version = nullptr;
  models::List<std::int32_t> achievementIndexes = nullptr;
  models::List<std::int32_t> chamberCups = nullptr;
  models::Text totalWins = nullptr;
  std::int32_t friendsVisibility = 0;
  std::int32_t privateChatPermissibility = 0;
  std::int32_t souvenirVisibility = 0;
  bool canShowVisitors = false;
  models::List<models::ClientExposedData> visitors = nullptr;
  std::optional<models::ClientTournamentBooster> tournamentBooster;
  std::optional<SouvenirCityProfileData> souvenirCityData;
  models::Text vnnToken = nullptr;
  models::Text fcmToken = nullptr;

  // The following members are texts that contain JSON.
  models::Text winOnline = nullptr;
  models::Text loseOnline = nullptr;
  models::Text winOffline = nullptr;
  models::Text loseOffline = nullptr;
  models::Text shopInfo = nullptr;
  models::Text gameHistory = nullptr;

  // Reads how many games the player has won or lost on one game map. Capital letters in the map's name don't matter:
  // CountOf(data.winOnline, "hokm").
  static int CountOf(const models::Text& games, std::string_view gameMode);
  // The results of the player's last games, or nothing if the profile doesn't contain any.
  std::optional<models::GameHistory> GetGameHistory() const;

  static const models::Members members;
};

}  // namespace veloria
