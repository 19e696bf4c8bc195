#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

class Json;

// A player in a ranking. The data were uploaded by that player's device, so any of them may be missing.
struct BoardPlayer {
  std::string clientId;
  std::string name;
  int avatar = -1;
  int border = -1;  // the number of the frame around the player's profile picture, which depends on their level
  int legendaryBorder = -1;
  bool isKing = false;
  bool vip = false;
  bool vipm = false;
  models::VerificationType verification = models::VerificationType::None;
  std::vector<int> achievements;  // the player's achievements, as pairs of an achievement's number and its level
  std::vector<int> cups;          // the player's tournament cups, the last one won first

  static BoardPlayer Read(const Json& data);
  // Converts the data to the type with which the game shows a player's picture and name.
  models::RoomOnlinePlayer Seat() const;
};

struct BoardItem {
  BoardPlayer player;
  int score = 0;
  int rank = 0;  // the player's place in the ranking, counted from 0
  int coinReward = 0;
  int ticketReward = 0;
};

// A ranking as the server sends it.
struct Board {
  std::vector<BoardItem> items;  // the best players in the ranking, as many as there are rewards
  BoardPlayer own;
  std::map<std::string, int> ownScores;  // the scores of the player who uses this device, by the name of the ranking
  int pos = 0;                           // the place in the ranking of the player who uses this device, counted from 0
  int pendingCoins = 0;                  // coins that the player has won in earlier rankings and not collected yet
  int pendingTickets = 0;
  int seconds = 0;  // how many seconds this ranking still lasts, for example until the end of the day

  // The local player's entry in a ranking. Their name and looks are taken from the device, since the server's data may
  // be older.
  BoardItem Own(const std::string& name) const;

  // Reads the server's answer about a ranking. Throws Error if the answer is invalid.
  static Board Read(std::string_view reply);
};

}  // namespace veloria
