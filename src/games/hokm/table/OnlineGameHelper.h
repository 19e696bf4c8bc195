#pragma once

#include "games/hokm/online/OnlineHokm.h"
#include "games/table/online/OnlineCardTableHelper.h"

namespace veloria {

class Card;
class HokmTableView;

// Online Hokm for two or more players, at the same table as the offline game: shows what the server reports, and sends
// the player's moves.
class OnlineGameHelper
    : public OnlineCardTableHelper<FollowedGame<rules::hokm::Game, rules::hokm::Events>, HokmScreen, HokmTableView> {
 public:
  // --- What the room tells ---
  void Begin(const HokmScreen::Start& start, Turn turn) override;
  void ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) override;
  void Show(const rules::hokm::Game& game, const rules::hokm::Events& events, Turn turn) override;

 private:
  void Offer() override;
  void Withdraw() override;

  Routine Open(std::vector<rules::Play> draws, Turn turn);
  Routine ShowAll(rules::hokm::Game game, rules::hokm::Events events, Turn turn);
  // Shows what the player or others have to do next, such as choosing the trump.
  void ShowNext(const rules::hokm::Game& game);

  bool PlayCardInRoom(const Card& card);

  bool isVisitor_ = false;
};

}  // namespace veloria
