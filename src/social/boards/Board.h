#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

class Json;

// A player in a ranking. The data were uploaded by the player's device, so any of them may be missing.
struct BoardPlayer {
  std::string clientId;
  std::string name;
  int avatar = -1;
  int border = -1;  // the number of the player's level
  int legendaryBorder = -1;
  bool isKing = false;
  bool vip = false;
  bool vipm = false;
  models::VerificationType verification = models::VerificationType::None;
  std::vector<int> achievements;  // pairs of an achievement and its level
  std::vector<int> cups;          // the cups of the player, the last one won first

  static BoardPlayer Read(const Json& data);
  // Converts the record to the form in which seats show players.
  models::RoomOnlinePlayer Seat() const;
};

struct BoardItem {
  BoardPlayer player;
  int score = 0;
  int rank = 0;  // the place in the ranking, counted from 0
  int coinReward = 0;
  int ticketReward = 0;
};

// A ranking as the back end sends it.
struct Board {
  std::vector<BoardItem> items;  // as many places as there are rewards
  BoardPlayer own;
  std::map<std::string, int> ownScores;  // the player's own scores, by board
  int pos = 0;                           // the player's own place, counted from 0
  int pendingCoins = 0;                  // won on earlier boards and not collected yet
  int pendingTickets = 0;
  int seconds = 0;  // seconds until the board's period ends

  // The place of this device's player in a ranking. Their name and looks are taken from the device, which knows them
  // best.
  BoardItem Own(const std::string& name) const;

  // Reads the back end's answer about a ranking. Throws Error when that is impossible.
  static Board Read(std::string_view reply);
};

}  // namespace veloria
