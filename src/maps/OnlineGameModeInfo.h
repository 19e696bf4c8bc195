#pragma once

#include <memory>

#include "maps/MapInfo.h"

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

// One online map, and how its rooms are made.
struct OnlineGameModeInfo : MapInfo {
  models::MapType subMapType = models::MapType::None;  // a variant of the game, or the game of an event

  bool coinFee = false;  // paid in coins instead of tickets
  int tournamentRewardPercent = 0;
  int piggyTicketPercent = 0;
  float loseXpRewardMultiplier = 0;

  bool ignoreVip = false;  // rooms of the VIP kind, for everybody
  bool isPrivate = false;  // has no card, whatever else
  bool tournament = false;
  bool exclusive = false;

  bool isRevavIzodaroRoom = false;  // played in a room of the real-time service
  bool havePlayerVoice = false;

  int ludoPlayTime = 0;
  bool haveSarasNaras = false;

  // Voice rooms.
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

  Color color;

  bool IsGlobalDuel() const { return id == "GlobalDuel" || id == "GlobalDuelV2"; }
  // Between clans, at cards. One of Ludo is left and joined like any other table.
  bool IsClanDuel() const { return id == "HokmDuel" || id == "FourStonesDuel"; }
  // Between clans, whatever they play.
  bool IsClanWar() const { return mapType == MapType::ClanWars && !isPrivate; }
  // What is played there, between clans too.
  MapType Game() const { return IsLudo() ? MapType::Mench : mapType == MapType::ClanWars ? subMapType : mapType; }
  // Also as the game of a clan war.
  bool IsLudo() const { return mapType == MapType::Mench || subMapType == MapType::MenchClassic; }
  // A tournament's table, which pays neither tickets nor experience. At Zeviz Izevad and Uno it pays like any other.
  bool IsForCupsAlone() const { return tournament && !IsShedding(mapType); }
  bool IsPrivateDuel() const { return id == "PrivateDuel"; }
  // The match server's tables keep the old rules of Zeviz Izevad, and play Uno by them.
  bool HasOldRules() const { return IsShedding(mapType) && !isRevavIzodaroRoom; }
  // The least that somebody needs to play here.
  int LeastFee() const;
  // What a player pays who was asked to a table here, whatever others say: only at tables of people's own making is the
  // fee theirs to name, within bounds.
  int FeeOf(int named) const;
  // What its maker pays himself.
  int OwnFeeOf(int named) const;
};

using OnlineMapRecord = std::shared_ptr<OnlineGameModeInfo>;

}  // namespace veloria
