#pragma once

#include "models/json/DateTime.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

// A spectator's prediction of who wins: a team, or a player in games without teams.
struct RoomPlayerPrediction {
  Text playerId = nullptr;
  std::uint8_t round = 0;
  TeamType prediction = TeamType::None;
  std::int32_t cupValue = 0;
  Text predictWinnerPlayerId = nullptr;

  static const Members members;
};

// The predictions of all spectators. Stored in the room's property "room_players_prediction_data".
struct RoomPlayerPredictionData {
  List<RoomPlayerPrediction> roomPlayerPredictions;

  static const Members members;
};

// Tickets that somebody has given to the players at a table. The giver and the time identify the gift.
struct RoomPlayerDonation {
  Text playerId = nullptr;
  Text playerName = nullptr;
  std::uint8_t round = 0;
  std::int32_t amount = 0;
  DateTime donatedAt;

  static const Members members;
};

// All tickets that were given to the players at a table. Stored in the room's property "room_players_donation_data".
struct RoomPlayerDonationData {
  List<RoomPlayerDonation> roomPlayerDonations;

  static const Members members;
};

// How many people have watched a game, given tickets to its players, and predicted its winner.
struct Audience {
  int visitors = 0;
  int donations = 0;
  int predictions = 0;
};

}  // namespace veloria::models
