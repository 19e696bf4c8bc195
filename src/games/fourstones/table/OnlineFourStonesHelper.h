#pragma once

#include "games/fourstones/online/OnlineFourStones.h"
#include "games/table/online/OnlineCardTableHelper.h"

namespace veloria {

class FourStonesTableView;

// Online Four Stones, at the same table as the offline game: shows what the server reports, and sends the player's
// moves.
class OnlineFourStonesHelper : public OnlineCardTableHelper<OnlineFourStones, FourStonesScreen, FourStonesTableView> {
 public:
  // --- What the room tells ---
  void Begin(const FourStonesScreen::Start& start, Turn turn) override;
  void Show(const rules::fourstones::Game& game, const rules::fourstones::Events& events, Turn turn) override;

 private:
  void Offer() override;
  void Withdraw() override;

  Routine ShowAll(rules::fourstones::Game game, rules::fourstones::Events events, Turn turn);
  bool IsMyTurn(rules::fourstones::Phase phase) const;
};

}  // namespace veloria
