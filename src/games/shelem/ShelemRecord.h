#pragma once

#include <array>
#include <vector>

#include "models/offline/OfflineRoom.h"
#include "rules/shelem/Game.h"

namespace veloria {

// What the record of a game of Shelem keeps beside the game itself: the hands as they were when the hakem had taken the
// table cards, and how the finished hands ended.
struct ShelemPast {
  std::array<rules::Cards, 4> dealt;
  std::vector<rules::shelem::HandEnded> hands;
};

// Turns a game of Shelem into the record that the device keeps. Until there is a hakem, the record only holds the
// result of the hands before.
models::OfflineRoomRoundData ToRecord(const rules::shelem::Game& game, const ShelemPast& past);

// A game of Shelem that was read from a saved record: repeating the moves after the deal brings it to where it stood.
struct SavedShelem {
  rules::shelem::Game game;  // the game before the hand is dealt
  ShelemPast past;
  int hakem = 0;      // the seat that is dealt to first
  rules::Cards deck;  // empty when the hand is yet to be dealt
  std::vector<std::pair<int, rules::shelem::Move>> moves;
};
SavedShelem FromRecord(const models::OfflineRoomRoundData& round, const rules::shelem::Settings& settings);

}  // namespace veloria
