#pragma once

#include <memory>

#include "maps/MapInfo.h"

namespace veloria {

// A set of values from which the maker of a custom room can choose.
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

  bool ignoreVip = false;  // whether its rooms have the kind VIP, but are open to everybody
  bool isPrivate = false;  // whether the map has no card, whatever its other settings say
  bool tournament = false;
  bool exclusive = false;

  bool isRevavIzodaroRoom = false;  // whether the game is played in a room of the real-time service
  bool havePlayerVoice = false;

  int ludoPlayTime = 0;
  bool haveSarasNaras = false;

  // The settings below are only for rooms in which people talk.
  int lifeTime = 0;  // in minutes
  std::vector<int> donationSteps;
  std::vector<int> extraTimeSteps;
  int notificationCost = -1;  // the tickets for telling other players about the room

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
  // Whether clans duel at cards here. A duel at Ludo is entered and left like any other table.
  bool IsClanDuel() const { return id == "HokmDuel" || id == "FourStonesDuel"; }
  // Whether clans play against each other here, at any game.
  bool IsClanWar() const { return mapType == MapType::ClanWars && !isPrivate; }
  // The game that is played on this map; for a clan war, the game in which the clans compete.
  MapType Game() const { return IsLudo() ? MapType::Mench : mapType == MapType::ClanWars ? subMapType : mapType; }
  // Whether the game is Ludo, also as the game of a clan war.
  bool IsLudo() const { return mapType == MapType::Mench || subMapType == MapType::MenchClassic; }
  // Whether this is a tournament's table, which pays neither tickets nor experience. Tournaments of Zeviz Izevad and
  // Uno pay like other tables.
  bool IsForCupsAlone() const { return tournament && !IsShedding(mapType); }
  bool IsPrivateDuel() const { return id == "PrivateDuel"; }
  // Whether the game is played by the old rules of Zeviz Izevad. That is so at the match server's tables, for Uno as
  // well.
  bool HasOldRules() const { return IsShedding(mapType) && !isRevavIzodaroRoom; }
  // The fewest tickets or coins that somebody needs to play here.
  int LeastFee() const;
  // The fee for a player who was invited to a table on this map. `named` is the fee in the invitation. It counts only
  // at tables that players have made, and only within the map's limits.
  int FeeOf(int named) const;
  // The fee that the maker of the table pays.
  int OwnFeeOf(int named) const;
};

using OnlineMapRecord = std::shared_ptr<OnlineGameModeInfo>;

}  // namespace veloria
