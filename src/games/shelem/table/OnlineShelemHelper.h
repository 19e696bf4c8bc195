#pragma once

#include "games/shelem/online/OnlineShelem.h"
#include "games/table/online/OnlineCardTableHelper.h"

namespace veloria {

class Card;
class ShelemTableView;

// Online Shelem, at the same table as the offline game: shows what the server reports, and sends the player's moves.
class OnlineShelemHelper : public OnlineCardTableHelper<OnlineShelem, ShelemScreen, ShelemTableView> {
 public:
  // --- What the room tells ---
  void Begin(const ShelemScreen::Start& start, Turn turn) override;
  void Show(const rules::shelem::Game& game, const rules::shelem::Events& events, Turn turn) override;

 private:
  void Offer() override;
  void Withdraw() override;

  Routine Open(Turn turn);
  Routine ShowAll(rules::shelem::Game game, rules::shelem::Events events, Turn turn);
  bool PlayCardInRoom(const Card& card);
};

}  // namespace veloria
