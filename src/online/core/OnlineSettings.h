#pragma once

#include <string>
#include <vector>

#include "base/Json.h"

namespace veloria {

// What the server tunes about online play. The defaults stand in for settings that are missing or can't be read.
struct OnlineSettings {
  int playerTtl = 60;         // seconds for which a dropped player's seat is kept
  int duelPlayerTtl = 60;     // the same in duels
  int roomTtl = 10;           // seconds for which an empty room is kept
  int visitorCount = 10;      // spectators in a room
  int playerLockHand = 500;   // the ping in milliseconds up to which one may play
  int turnTime = 5;           // seconds
  int ludoTurnTime = 15;      // seconds
  int ludoPlayTime = 3;       // minutes
  int onlineMaxLevelAi = 10;  // up to this level a player gets tables with computer players
  int visitorPredictFactor = 10;
  int visitorReactionDelay = 1000;                     // milliseconds between a spectator's reactions
  int countersPause = 30;                              // seconds between two looks at how many play where
  int networkVersion = 1;                              // the protocol that the servers speak
  std::string onlineVersion = "3";                     // the lowest version that may play online
  std::vector<int> donateAmounts{5, 10, 20, 50, 100};  // tickets that spectators may give a table
  std::vector<std::string> donateClients;              // who may give them ...
  bool canAllPlayerDonate = false;                     // ... unless all may
  // Of the match server, at whose tables every game plays for itself.
  std::string velorNetServer = "127.0.0.1";
  std::uint16_t velorNetPort = 20000;
  bool firstFee = true;         // paid when the game starts, else with its first score
  float minTimeToSpawnBot = 3;  // seconds before computer players come
  float minCap = 0.8f;          // how evenly decks are shuffled there, see FillShuffleDeck
  float maxCap = 3;

  OnlineSettings() = default;
  // From the settings of the app configuration.
  explicit OnlineSettings(const Json& appData);
};

}  // namespace veloria
