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
  int ludoPlayTime = 3;       // how many turns a player of Ludo may miss before they are removed
  int onlineMaxLevelAi = 10;  // players up to this level get tables with computer players
  int visitorPredictFactor = 10;
  // How many milliseconds a spectator must wait before they can send another reaction, such as an emoji.
  int visitorReactionDelay = 1000;
  // The game asks the server again and again how many people play on each map. This is the pause between two requests,
  // in seconds.
  int countersPause = 30;
  int networkVersion = 1;  // the version of the network protocol that the servers speak
  // Players with an older version of the game than this can't play online.
  std::string onlineVersion = "3";
  // Spectators can give tickets to the players of a table; these are the amounts from which they can choose.
  std::vector<int> donateAmounts{5, 10, 20, 50, 100};
  std::vector<std::string> donateClients;  // the ids of the people who may give tickets to the players of a table
  // Whether everybody may give tickets to the players of a table, and not only those in `donateClients`.
  bool canAllPlayerDonate = false;
  // The address of the match server. This server only passes on messages, and the device of each player runs the game
  // by itself.
  std::string velorNetServer = "127.0.0.1";
  std::uint16_t velorNetPort = 20000;
  // Whether players pay the entry fee when the game starts; otherwise they pay it when somebody gets the first points.
  bool firstFee = true;
  // How many seconds a free seat waits for a person, at the least, before a computer player takes it.
  float minTimeToSpawnBot = 3;
  // How evenly the cards are shuffled in rooms of the match server. The two numbers limit how many cards of one suit a
  // hand gets at a time.
  float minCap = 0.8f;
  float maxCap = 3;

  OnlineSettings() = default;
  // Reads the settings of online play from the app configuration.
  explicit OnlineSettings(const Json& appData);
};

}  // namespace veloria
