#pragma once

#include "models/room/Types.h"

namespace veloria::models {

// The rules of an online room. They are defined for a map and copied to each room that is created there.
struct RoomRules {
  bool startRoomManually = false;
  bool haveVisitor = false;
  bool haveVisitorVoice = false;
  std::int32_t lastPredictRound = 0;
  std::int32_t predictionFactor = 0;
  std::int32_t predictionAmount = 0;
  std::int32_t aiSystemId = 0;
  bool isOpponentBot = false;

  // The limits within which the players' hands differ in strength. If `maxCap` is 0, the cards are shuffled by chance.
  float minCap = 0;
  float maxCap = 0;
  // The four settings below are stored with each room, but no deal depends on them.
  bool isGameHistoryShuffleEnabled = false;
  std::int32_t shuffleType = 0;
  std::int32_t shuffleBestValue = 0;
  float simulateShuffleRatio = 0;

  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasaInShelem = false;
  bool haveScoreDifferenceInShelem = false;

  // The settings below belong to rooms in which people only talk.
  std::int32_t speakersCount = 0;
  std::int32_t listenerCount = 0;
};

}  // namespace veloria::models
