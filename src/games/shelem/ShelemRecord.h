#pragma once

#include <array>
#include <vector>

#include "models/offline/OfflineRoom.h"
#include "rules/shelem/Game.h"

namespace veloria {

// What the record of a game of Shelem contains besides the game itself: the hands after the hakem, who won the bidding,
// had taken the four cards from the table, and the results of the finished hands.
struct ShelemPast {
  std::array<rules::Cards, 4> dealt;
  std::vector<rules::shelem::HandEnded> hands;
};

// Converts a game of Shelem to the record that is saved on the device. Until there is a hakem, the record only holds
// the results of the earlier hands.
models::OfflineRoomRoundData ToRecord(const rules::shelem::Game& game, const ShelemPast& past);

// A game of Shelem that was read from a saved record: repeating the moves after the deal restores the state in which it
// was saved.
struct SavedShelem {
  rules::shelem::Game game;  // the game before the hand is dealt
  ShelemPast past;
  int hakem = 0;      // the seat of the hakem, who gets the first cards
  rules::Cards deck;  // the cards in the order of dealing; empty when the hand hasn't been dealt yet
  std::vector<std::pair<int, rules::shelem::Move>> moves;
};
SavedShelem FromRecord(const models::OfflineRoomRoundData& round, const rules::shelem::Settings& settings);

}  // namespace veloria
