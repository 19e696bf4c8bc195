#pragma once

#include <memory>

#include "maps/MapInfo.h"

namespace veloria {

// The values from which a player can choose when they make a room of their own.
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

// An online map, and the settings for its rooms.
struct OnlineGameModeInfo : MapInfo {
  models::MapType subMapType = models::MapType::None;  // a variant of the game, or the game of an event

  bool coinFee = false;  // whether the fee is paid in coins and not in tickets
  int tournamentRewardPercent = 0;
  int piggyTicketPercent = 0;
  float loseXpRewardMultiplier = 0;

  bool ignoreVip = false;  // whether the map's rooms are marked as VIP rooms, but are open to everybody
  bool isPrivate = false;  // whether the lobby never shows a card for the map
  bool tournament = false;
  bool exclusive = false;

  bool isRevavIzodaroRoom = false;  // whether the game is played in a room of the real-time service
  bool havePlayerVoice = false;

  int ludoPlayTime = 0;
  bool haveSarasNaras = false;

  // The settings below are only for rooms in which people talk.
  int lifeTime = 0;  // how many minutes a talk room exists
  std::vector<int> donationSteps;
  std::vector<int> extraTimeSteps;
  // The price in tickets for telling other players about the room; -1 if that isn't possible.
  int notificationCost = -1;

  // The settings below are only for maps on which players make tables of their own.
  bool isCustom = false;
  int minFee = 0, maxFee = 0;
  int minRound = 0, maxRound = 0;
  int minXp = 0, maxXp = 0;
  int minCup = 0, maxCup = 0;
  int rewardPercentage = 0;
  std::vector<CustomOnlineGameModeInfo> customOnlineGameModeInfos;

  Color color;

  bool IsGlobalDuel() const { return id == "GlobalDuel" || id == "GlobalDuelV2"; }
  // Whether this map is for duels between clans at a card game. Duels at Ludo are entered and left like any other
  // table.
  bool IsClanDuel() const { return id == "HokmDuel" || id == "FourStonesDuel"; }
  // Whether clans play against each other on this map, at any game.
  bool IsClanWar() const { return mapType == MapType::ClanWars && !isPrivate; }
  // The game that is played on this map; for a clan war, the game in which the clans compete.
  MapType Game() const { return IsLudo() ? MapType::Mench : mapType == MapType::ClanWars ? subMapType : mapType; }
  // Whether the game on this map is Ludo, also if clans compete in it.
  bool IsLudo() const { return mapType == MapType::Mench || subMapType == MapType::MenchClassic; }
  // Whether this map's tables belong to a tournament and pay neither tickets nor experience. Tournaments of Zeviz
  // Izevad and Uno pay like other tables.
  bool IsForCupsAlone() const { return tournament && !IsShedding(mapType); }
  bool IsPrivateDuel() const { return id == "PrivateDuel"; }
  // Whether the game on this map is played by the old rules of Zeviz Izevad. At the match server's tables that is so
  // for Uno as well.
  bool HasOldRules() const { return IsShedding(mapType) && !isRevavIzodaroRoom; }
  // The fewest tickets or coins that a player needs to play on this map.
  int LeastFee() const;
  // The fee for a player who was invited to a table on this map. `named` is the fee in the invitation. It counts only
  // at tables that players have made, and only within the map's limits.
  int FeeOf(int named) const;
  // The fee for the player who makes a table on this map.
  int OwnFeeOf(int named) const;
};

using OnlineMapRecord = std::shared_ptr<OnlineGameModeInfo>;

}  // namespace veloria
