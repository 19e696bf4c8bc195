#pragma once

#include <array>
#include <vector>

#include "games/shelem/rules/Game.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// Earlier events that are saved together with a game of Shelem: the cards that each player had after the winner of the
// bidding took the four cards from the table, and the results of the finished hands.
struct ShelemPast {
  std::array<rules::Cards, 4> dealt;
  std::vector<rules::shelem::HandEnded> hands;
};

// Converts a game of Shelem to the record that is saved on the device. As long as the players are bidding, the record
// only holds the results of the earlier hands.
models::OfflineRoomRoundData ToRecord(const rules::shelem::Game& game, const ShelemPast& past);

// A game of Shelem that was read from a saved record. To restore it, the cards of `deck` are dealt again, and then all
// `moves` are repeated.
struct SavedShelem {
  rules::shelem::Game game;  // the state of the game before the cards of the present hand are dealt
  ShelemPast past;
  int hakem = 0;      // the seat of the hakem, the winner of the bidding, who gets the first cards
  rules::Cards deck;  // the cards in the order of dealing; empty when the hand hasn't been dealt yet
  std::vector<std::pair<int, rules::shelem::Move>> moves;
};
SavedShelem FromRecord(const models::OfflineRoomRoundData& round, const rules::shelem::Settings& settings);

}  // namespace veloria
