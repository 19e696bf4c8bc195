#pragma once

#include <string>
#include <vector>

#include "base/Json.h"

namespace veloria {

// The settings of online play that the server decides. The defaults stand in for settings that are missing or can't be
// read.
struct OnlineSettings {
  int playerTtl = 60;         // seconds for which a dropped player's seat is kept
  int duelPlayerTtl = 60;     // the same in duels, in seconds
  int roomTtl = 10;           // seconds for which an empty room is kept
  int visitorCount = 10;      // spectators that a room takes
  int playerLockHand = 500;   // the ping in milliseconds up to which a player may play
  int turnTime = 5;           // seconds
  int ludoTurnTime = 15;      // seconds
  int ludoPlayTime = 3;       // minutes
  int onlineMaxLevelAi = 10;  // up to this level players get tables with computer players
  int visitorPredictFactor = 10;
  int visitorReactionDelay = 1000;                     // milliseconds between a spectator's reactions
  int countersPause = 30;                              // seconds between two questions how many people play where
  int networkVersion = 1;                              // the version of the protocol that the servers speak
  std::string onlineVersion = "3";                     // the lowest version of the game that may play online
  std::vector<int> donateAmounts{5, 10, 20, 50, 100};  // tickets that spectators may give a table
  std::vector<std::string> donateClients;              // the players who may give them ...
  bool canAllPlayerDonate = false;                     // ... unless all players may
  // The address of the match server, at whose tables every game plays for itself.
  std::string velorNetServer = "127.0.0.1";
  std::uint16_t velorNetPort = 20000;
  bool firstFee = true;         // whether the fee is paid when the game starts, and not with its first score
  float minTimeToSpawnBot = 3;  // seconds before computer players take seats
  float minCap = 0.8f;          // how evenly decks are shuffled at the match server's tables, see FillShuffleDeck
  float maxCap = 3;

  OnlineSettings() = default;
  // Reads the settings of online play from the app configuration.
  explicit OnlineSettings(const Json& appData);
};

}  // namespace veloria
