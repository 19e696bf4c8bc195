#pragma once

#include "games/hokm/rules/OfflineDeal.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// Converts a game of Hokm to the record that is saved on the device: the score before the hand, how the cards were
// dealt, and each card played since. `deck` is the order in which the hand was dealt.
models::OfflineRoomRoundData ToRecord(const rules::hokm::Game& game, const rules::Cards& deck,
                                      const std::array<rules::hokm::OfflineDealer::Draws, 4>& draws);

// A game of Hokm that was read from a saved record. To restore it, the cards of `deck` are dealt again, and then the
// choice of the trump and all played cards are repeated.
struct SavedHokm {
  rules::hokm::Game game;  // the state of the game before the cards of the present hand are dealt
  // The shuffled cards of the present hand, in the order of dealing; empty when the hand hasn't been dealt yet.
  rules::Cards deck;
  std::optional<rules::Trump> trump;
  std::vector<rules::Play> plays;
};
SavedHokm FromRecord(const models::OfflineRoomRoundData& round, const rules::hokm::Settings& settings);

}  // namespace veloria
