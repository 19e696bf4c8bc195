#pragma once

#include <array>
#include <vector>

#include "models/offline/OfflineRoom.h"
#include "rules/shelem/Game.h"

namespace veloria {

// What is kept of a game of Shelem beside the game itself: the hands as they were when the hakem had taken the table
// cards, and how the finished hands ended.
struct ShelemPast {
  std::array<rules::Cards, 4> dealt;
  std::vector<rules::shelem::HandEnded> hands;
};

// How a game of Shelem is kept on the device. Until somebody is hakem, only what the hands before have brought.
models::OfflineRoomRoundData ToRecord(const rules::shelem::Game& game, const ShelemPast& past);

// The same, read back: repeating the moves after the deal brings the game to where it stood.
struct SavedShelem {
  rules::shelem::Game game;  // before the hand is dealt
  ShelemPast past;
  int hakem = 0;      // he is dealt to first
  rules::Cards deck;  // empty when the hand is yet to be dealt
  std::vector<std::pair<int, rules::shelem::Move>> moves;
};
SavedShelem FromRecord(const models::OfflineRoomRoundData& round, const rules::shelem::Settings& settings);

}  // namespace veloria
