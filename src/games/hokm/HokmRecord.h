#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/hokm/OfflineDeal.h"

namespace veloria {

// Converts a game of Hokm to the record that is saved on the device: the score before the hand, how the cards were
// dealt, and each card played since. `deck` is the order in which the hand was dealt.
models::OfflineRoomRoundData ToRecord(const rules::hokm::Game& game, const rules::Cards& deck,
                                      const std::array<rules::hokm::OfflineDealer::Draws, 4>& draws);

// A game of Hokm that was read from a saved record: repeating `moves` restores the state in which it was saved.
struct SavedHokm {
  rules::hokm::Game game;  // the game before the hand is dealt
  rules::Cards deck;       // the cards in the order of dealing; empty when the hand hasn't been dealt yet
  std::optional<rules::Trump> trump;
  std::vector<rules::Play> plays;
};
SavedHokm FromRecord(const models::OfflineRoomRoundData& round, const rules::hokm::Settings& settings);

}  // namespace veloria
