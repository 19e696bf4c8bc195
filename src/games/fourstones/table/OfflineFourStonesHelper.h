/*
 * Runs Four Stones offline by filling in the steps of GameTable, such as dealing, thinking and
 * recording a round, while the player's choice of cards goes to Choose as a TakeCards move.
 */
#pragma once

#include "games/fourstones/rules/ComputerPlayer.h"
#include "games/fourstones/table/FourStonesDeeds.h"
#include "games/table/GameTable.h"

namespace veloria {

class Card;
class FourStonesTableView;

// Four Stones against computer players.
class OfflineFourStonesHelper
    : public GameTable<rules::fourstones::Game, rules::fourstones::Move, FourStonesTableView> {
 public:
  void StartGame() override;
  void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) override;
  void ResetGame() override;

  // Plays a card that the player has chosen by taps.
  bool PlayCardInRoom(Card& card);
  bool TakeCards(const rules::Cards& cards) { return Choose(rules::fourstones::TakeCards{cards}); }

 private:
  // Takes the game by value, since a routine can go on after its caller has returned.
  Routine CatchUp(rules::fourstones::Game saved);

  Routine Deal() override;
  Routine Think(int seat) override;
  Routine LetPlayerChoose() override;
  void Count(const Events& events) override;
  void CountDeeds(const Events& events) override { CountFourStones(events); }
  models::OfflineRoomRoundData Record() const override;
  Routine Show(Events events) override;
};

}  // namespace veloria
