#pragma once

#include <string>
#include <vector>

#include "engine/draw/Picture.h"
#include "models/room/Types.h"

namespace veloria {

// A choice that the owner of a custom room has.
struct CustomOnlineGameModeInfo {
  int rounds = 0;
  int tournamentRewardWinPercentPoint = 0;
  int minFee = 0, maxFee = 0;
  int minXp = 0, maxXp = 0;
  int minCup = 0, maxCup = 0;
  int lastPredictRound = 0;
  int predictionFactor = 0;
  int predictionAmount = 0;
  int playersCount = 0;
  double rewardMultiplier = 0;
  models::LudoGameType ludoGameType = models::LudoGameType::None;
  bool haveYasaInShelem = false;
  bool haveScoreDifferenceInShelem = false;
};

// One online map: a game with its price, what it pays, and how its rooms are made. The configuration fills it in.
struct OnlineGameModeInfo {
  std::string id;
  int index = 0;
  std::string nameEn;
  std::string nameFa;
  models::MapType mapType = models::MapType::None;
  models::MapType subMapType = models::MapType::None;  // a variant of the game, or the game of an event
  int playersCount = 0;
  int winCondition = 0;

  int pay = 0;
  bool coinFee = false;  // paid in coins instead of tickets
  int reward = 0;        // tickets
  int expReward = 0;
  int cupReward = 0;
  int tournamentRewardPercent = 0;
  int piggyTicketPercent = 0;
  float xpRewardMultiplier = 0;
  float loseXpRewardMultiplier = 0;
  int adCount = 0;

  int lvlNeed = 0;
  int active = 0;         // 1: open
  bool isEnable = false;  // has a card
  bool unLock = false;
  bool vip = false;        // for VIP+ holders
  bool vipm = false;       // for VIP holders too
  bool ignoreVip = false;  // rooms of the VIP kind, for everybody
  bool isPrivate = false;  // has no card, whatever else
  bool tournament = false;
  bool exclusive = false;

  bool isRevavIzodaroRoom = false;  // played in a room of the real-time service
  bool startRoomManually = false;
  bool haveVisitor = false;
  bool haveVisitorVoice = false;
  bool havePlayerVoice = false;
  int lastPredictRound = 0;
  int predictionFactor = 0;
  int predictionAmount = 0;
  int aiSystemId = 0;
  bool isOpponentBot = false;

  // How the deal and the dice are tuned.
  std::vector<int> includeChances;
  bool isGameHistoryShuffleEnabled = false;
  float minCap = 0, maxCap = 0;
  int shuffleType = 0;
  int shuffleBestValue = 0;
  float simulateShuffleRatio = 0;
  int ludoAbnormalDicePercent = 0;
  int ludoPlayTime = 0;

  models::LudoGameType ludoGameType = models::LudoGameType::None;
  bool haveYasaInShelem = false;
  bool haveScoreDifferenceInShelem = false;
  bool haveSarasNaras = false;

  // Voice rooms.
  int speakersCount = 0;
  int listenerCount = 0;
  int lifeTime = 0;  // minutes
  std::vector<int> donationSteps;
  std::vector<int> extraTimeSteps;
  int notificationCost = -1;  // tickets for telling others of the room

  // Custom rooms.
  bool isCustom = false;
  int minFee = 0, maxFee = 0;
  int minRound = 0, maxRound = 0;
  int minXp = 0, maxXp = 0;
  int minCup = 0, maxCup = 0;
  int rewardPercentage = 0;
  std::vector<CustomOnlineGameModeInfo> customOnlineGameModeInfos;

  Picture icon;          // on the card
  Picture background;    // behind the table; may be empty
  std::string particle;  // a template; may be empty
  Color color;

  bool IsGlobalDuel() const { return id == "GlobalDuel" || id == "GlobalDuelV2"; }
  bool IsPrivateDuel() const { return id == "PrivateDuel"; }
  // The least that somebody needs who wants to play here.
  int LeastFee() const;
};

}  // namespace veloria
