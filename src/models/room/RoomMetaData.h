#pragma once

#include "models/room/Cards.h"
#include "models/room/Players.h"

namespace veloria::models {

// The settings of a card or Ludo table, and the stage that its game has reached. Stored in the room's property
// "room_meta_data". The creator's game writes them once; after that only the server changes them.
struct RoomMetaData {
  RoomType roomType = RoomType::None;
  RoomState roomState = RoomState::None;
  Text roomName;
  std::int32_t roomFee = -1;
  bool haveVisitor = false;
  bool haveAi = false;
  bool isOpponentBot = false;
  bool isDevelopment = false;
  bool startRoomManually = false;
  std::int32_t visitorPlayersCount = 0;
  std::int32_t playersCount = 0;
  std::int32_t roomCondition = 0;  // the score that a player or team needs to win the game
  std::int32_t lastPredictRound = 0;
  std::int32_t sevenDevilsShuffleCount = 1;
  PlayerPositionType playerPositionType = PlayerPositionType::None;
  List<ShuffledCard> shuffledCards;
  List<RoomOnlinePlayer> orderedRoomOnlinePlayers;
  List<RoomOnlinePlayer> generatedBots;
  List<Text> kickedPlayerInWaiting;
  Text roomPassword;
  List<std::int32_t> includeChances;
  std::int32_t predictionFactor = 0;
  std::int32_t cardIndex = -1;
  std::int32_t backCardIndex = -1;
  bool haveFirstPlayAi = false;
  bool isGameHistoryShuffleEnabled = false;
  bool haveVisitorVoice = false;
  std::int32_t shuffleType = -1;
  float shuffleMinCap = -1;
  float shuffleMaxCap = -1;
  std::int32_t shuffleBestValue = -1;
  float simulateShuffleRatio = -1;
  std::int32_t aiSystemId = -1;
  std::int32_t abnormalDicePercent = -1;
  std::int32_t notPlayCounter = 3;
  std::int32_t moveNutDelayInMilliseconds = 500;
  std::int32_t ludoStartDelayInMilliseconds = 3000;
  // How many tickets a spectator pays to predict the winner; without a price above 0 there are no predictions.
  std::int32_t predictAmount = -1;
  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasaInShelem = false;
  bool haveScoreDifferenceInShelem = false;
  bool haveSarasAndNaras = false;

  static const Members members;
};

// Whether a mark tells everybody that the computer plays for this player. At beginners' tables nobody is marked.
inline bool IsMarkedAsComputer(const RoomMetaData& table, const RoomOnlinePlayer& player) {
  return !table.haveFirstPlayAi && (player.playerType == OnlinePlayerType::Bot || IsResident(player));
}

}  // namespace veloria::models
