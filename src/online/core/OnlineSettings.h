#pragma once

#include <string>
#include <vector>

#include "base/Json.h"

namespace veloria {

// The settings of online play that the server can change. Settings that are missing or can't be read keep these default
// values.
struct OnlineSettings {
  int playerTtl = 60;         // seconds for which the seat of a disconnected player is kept
  int duelPlayerTtl = 60;     // seconds for which a disconnected player's seat is kept in a duel
  int roomTtl = 10;           // seconds for which a room without players is kept
  int visitorCount = 10;      // the greatest number of spectators in a room
  int playerLockHand = 500;   // the highest ping, in milliseconds, at which cards can be played
  int turnTime = 5;           // seconds that a player has for a turn in card games
  int ludoTurnTime = 15;      // seconds that a player has for a turn of Ludo
  int ludoPlayTime = 3;       // turns that an idle player of Ludo may miss
  int onlineMaxLevelAi = 10;  // players up to this level get tables with computer players
  int visitorPredictFactor = 10;
  // The least time between two reactions of a spectator, in milliseconds.
  int visitorReactionDelay = 1000;
  // Seconds between two requests for the number of players on each map.
  int countersPause = 30;
  int networkVersion = 1;                              // the version of the network protocol that the servers speak
  std::string onlineVersion = "3";                     // the lowest version of the game that may play online
  std::vector<int> donateAmounts{5, 10, 20, 50, 100};  // the amounts of tickets that spectators can give to a table
  std::vector<std::string> donateClients;              // the ids of the players who may give tickets to a table
  bool canAllPlayerDonate = false;                     // whether all players may give tickets to a table
  // The address of the match server. At its tables each player's device computes the game itself.
  std::string velorNetServer = "127.0.0.1";
  std::uint16_t velorNetPort = 20000;
  bool firstFee = true;         // whether the entry fee is paid when the game starts, and not with its first score
  float minTimeToSpawnBot = 3;  // seconds before computer players take free seats
  float minCap = 0.8f;          // how evenly decks are shuffled at the match server's tables, see FillShuffleDeck
  float maxCap = 3;

  OnlineSettings() = default;
  // Reads the settings of online play from the app configuration.
  explicit OnlineSettings(const Json& appData);
};

}  // namespace veloria
