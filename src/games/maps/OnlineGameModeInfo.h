#pragma once

#include <memory>

#include "games/maps/MapInfo.h"

namespace veloria {

// Limits for a table that a player makes themselves, such as its lowest and highest fee.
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

// A game map for online games: a kind of table with its own fee, prizes and rules.
struct OnlineGameModeInfo : MapInfo {
  // The variant of the game that is played on this game map; for competitions between clans, the game itself, such as
  // Hokm.
  models::MapType subMapType = models::MapType::None;

  bool coinFee = false;  // whether players pay the entry fee in coins and not in tickets
  int tournamentRewardPercent = 0;
  int piggyTicketPercent = 0;
  float loseXpRewardMultiplier = 0;

  // Whether players without a VIP membership may enter this game map, even if it is marked as a VIP map.
  bool ignoreVip = false;
  bool isPrivate = false;  // whether the lobby hides this game map
  bool tournament = false;
  bool exclusive = false;

  // Whether the game runs on the real-time server; otherwise it runs on the match server.
  bool isRevavIzodaroRoom = false;
  bool havePlayerVoice = false;

  int ludoPlayTime = 0;
  bool haveSarasNaras = false;

  // The settings below are only for talk rooms, in which people talk instead of playing.
  int lifeTime = 0;  // for how many minutes a talk room stays open
  std::vector<int> donationSteps;
  std::vector<int> extraTimeSteps;
  // How many tickets it costs to tell other players about a room; -1 if that isn't possible.
  int notificationCost = -1;

  // The settings below are only for game maps on which players make their own tables and choose the rules.
  bool isCustom = false;
  int minFee = 0, maxFee = 0;
  int minRound = 0, maxRound = 0;
  int minXp = 0, maxXp = 0;
  int minCup = 0, maxCup = 0;
  int rewardPercentage = 0;
  std::vector<CustomOnlineGameModeInfo> customOnlineGameModeInfos;

  Color color;

  bool IsGlobalDuel() const { return id == "GlobalDuel" || id == "GlobalDuelV2"; }
  // Whether clans play duels at a card game on this map. Duels at Ludo don't count here, because they work like any
  // other Ludo table.
  bool IsClanDuel() const { return id == "HokmDuel" || id == "FourStonesDuel"; }
  // Whether the players on this game map compete for their clans.
  bool IsClanWar() const { return mapType == MapType::ClanWars && !isPrivate; }
  // The game that is played on this map. For duels between clans, it is the game in which they compete.
  MapType Game() const { return IsLudo() ? MapType::Mench : mapType == MapType::ClanWars ? subMapType : mapType; }
  // Whether the game on this map is Ludo, also if clans compete in it.
  bool IsLudo() const { return mapType == MapType::Mench || subMapType == MapType::MenchClassic; }
  // Whether the players of this map win only cups for a tournament, and neither tickets nor experience. Tournaments of
  // Zeviz Izevad and Uno aren't included, because they pay all prizes.
  bool IsForCupsAlone() const { return tournament && !IsShedding(mapType); }
  bool IsPrivateDuel() const { return id == "PrivateDuel"; }
  // Whether the game on this map is played by the old rules of Zeviz Izevad. On the match server, these rules hold for
  // Zeviz Izevad and for Uno.
  bool HasOldRules() const { return IsShedding(mapType) && !isRevavIzodaroRoom; }
  // The fewest tickets or coins that a player needs to play on this map.
  int LeastFee() const;
  // The fee that an invited player must pay at a table on this map. `named` is the fee that the invitation states; it
  // is used only for tables that players have made, and kept within the map's limits.
  int FeeOf(int named) const;
  // The fee for the player who makes a table on this map.
  int OwnFeeOf(int named) const;
};

using OnlineMapRecord = std::shared_ptr<OnlineGameModeInfo>;

}  // namespace veloria
