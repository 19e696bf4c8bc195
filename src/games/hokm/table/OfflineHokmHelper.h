#pragma once

#include "games/hokm/rules/ComputerPlayer.h"
#include "games/hokm/rules/OfflineDeal.h"
#include "games/hokm/table/HokmDeeds.h"
#include "games/table/GameTable.h"

namespace veloria {

class Card;
class HokmTableView;
struct SavedHokm;

// Hokm against computer players.
class OfflineHokmHelper : public GameTable<rules::hokm::Game, rules::hokm::Move, HokmTableView> {
 public:
  int SeatCount(const OfflineGameModeInfo&) const override { return 4; }
  void StartGame() override;
  void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) override;
  void ResetGame() override;

  // Plays a card that the player has chosen by taps.
  bool PlayHokmCard(Card& card);
  void ChoiceHokm(rules::Trump trump);

 private:
  Routine NewGame(std::vector<rules::Play> draws);
  Routine CatchUp(SavedHokm saved);

  Routine Deal() override;
  Routine Think(int seat) override;
  Routine LetPlayerChoose() override;
  void Prepare(int seat, rules::hokm::Move& move) override;
  void Count(const Events& events) override;
  void CountDeeds(const Events& events) override { CountHokm(game_.table, events); }
  models::OfflineRoomRoundData Record() const override;
  Routine Show(Events events) override;

  rules::Cards NewDeck();
  rules::hokm::Favour GetFavour() const;

  rules::Cards deck_;  // the order in which the cards of this hand are dealt
  rules::hokm::OfflineDealer dealer_;
};

}  // namespace veloria
