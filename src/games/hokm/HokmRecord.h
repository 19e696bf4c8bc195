#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/hokm/OfflineDeal.h"

namespace veloria {

// How a game of Hokm is kept on the device: the score before the hand, how its cards were dealt, and each card played
// since. `deck` is the order in which the hand is dealt.
models::OfflineRoomRoundData ToRecord(const rules::hokm::Game& game, const rules::Cards& deck,
                                      const std::array<rules::hokm::OfflineDealer::Draws, 4>& draws);

// The same, read back: playing the moves brings the game to where it stood.
struct SavedHokm {
  rules::hokm::Game game;  // before the hand is dealt
  rules::Cards deck;       // empty when it is yet to be dealt
  std::optional<rules::Trump> trump;
  std::vector<rules::Play> plays;
};
SavedHokm FromRecord(const models::OfflineRoomRoundData& round, const rules::hokm::Settings& settings);

}  // namespace veloria
