#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

class Json;

// A player as a board shows him: what his device has uploaded, so anything in it may be missing.
struct BoardPlayer {
  std::string clientId;
  std::string name;
  int avatar = -1;
  int border = -1;  // the level
  int legendaryBorder = -1;
  bool isKing = false;
  bool vip = false;
  bool vipm = false;
  models::VerificationType verification = models::VerificationType::None;
  std::vector<int> achievements;  // pairs: achievement and level
  std::vector<int> cups;          // the last one won first

  static BoardPlayer Read(const Json& data);
  // As he sits on the board.
  models::RoomOnlinePlayer Seat() const;
};

struct BoardItem {
  BoardPlayer player;
  int score = 0;
  int rank = 0;  // from 0 on
  int coinReward = 0;
  int ticketReward = 0;
};

// A ranking as the back end sends it.
struct Board {
  std::vector<BoardItem> items;  // as many as there are rewards
  BoardPlayer own;
  std::map<std::string, int> ownScores;  // by board
  int pos = 0;                           // the player's own place, from 0 on
  int pendingCoins = 0;                  // won on earlier boards and not collected yet
  int pendingTickets = 0;
  int seconds = 0;  // until its period ends

  // The player's own place on the board of this name; how he looks, his device knows best.
  BoardItem Own(const std::string& name) const;

  // Throws Error when the reply is no board.
  static Board Read(std::string_view reply);
};

}  // namespace veloria
