#pragma once

#include "games/shelem/rules/ComputerPlayer.h"
#include "games/shelem/table/ShelemDeeds.h"
#include "games/shelem/table/ShelemRecord.h"
#include "games/table/GameTable.h"

namespace veloria {

class Card;
class ShelemTableView;

// Shelem against computer players.
class OfflineShelemHelper : public GameTable<rules::shelem::Game, rules::shelem::Move, ShelemTableView> {
 public:
  int SeatCount(const OfflineGameModeInfo&) const override { return 4; }
  void StartGame() override;
  void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) override;
  void ResetGame() override;

  // Makes the bid that the player has chosen.
  void SetObligation(int value) { Choose(rules::shelem::Obligate{value}); }
  bool PlayCard(Card& card);

 private:
  Routine NewGame();
  Routine CatchUp(SavedShelem saved);
  Routine BidOn();

  Routine Deal() override;
  Routine Think(int seat) override;
  Routine LetPlayerChoose() override;
  void Count(const Events& events) override;
  void CountDeeds(const Events& events) override { CountShelem(game_.table, events); }
  models::OfflineRoomRoundData Record() const override;
  void ComeBack(const models::OfflineRoomMetaData& meta) override;
  Routine Show(Events events) override;

  ShelemPast past_;
  Events bids_;  // all bids that the players have made in the present hand
};

}  // namespace veloria
