#pragma once

#include "models/room/Types.h"

namespace veloria::models {

// How people play in a room: a map says it, and each room made for the map takes it over.
struct RoomRules {
  bool startRoomManually = false;
  bool haveVisitor = false;
  bool haveVisitorVoice = false;
  std::int32_t lastPredictRound = 0;
  std::int32_t predictionFactor = 0;
  std::int32_t predictionAmount = 0;
  std::int32_t aiSystemId = 0;
  bool isOpponentBot = false;

  // How the deal is tuned.
  float minCap = 0;
  float maxCap = 0;
  bool isGameHistoryShuffleEnabled = false;
  std::int32_t shuffleType = 0;
  std::int32_t shuffleBestValue = 0;
  float simulateShuffleRatio = 0;

  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasaInShelem = false;
  bool haveScoreDifferenceInShelem = false;

  // Rooms to talk in.
  std::int32_t speakersCount = 0;
  std::int32_t listenerCount = 0;
};

}  // namespace veloria::models
