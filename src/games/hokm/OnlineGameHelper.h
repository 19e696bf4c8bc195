#pragma once

#include "games/online/OnlineTableHelper.h"
#include "online/hokm/OnlineHokm.h"

namespace veloria {

class Card;
class HokmTableView;

// Hokm and its duel with people, at the same table as at home: shows what the room tells, and sends the player's moves.
class OnlineGameHelper : public OnlineTableHelper, public HokmScreen {
 public:
  // --- What the room tells ---
  void Begin(const HokmScreen::Start& start, Turn turn) override;
  void Show(const rules::hokm::Game& game, const rules::hokm::Events& events, Turn turn) override;
  void End(const TableResult& result, Turn turn) override;
  void Clear() override;

  // Offers the player his move as soon as he has one.
  void Update() override;

  static void Describe(Type&) {}

 private:
  static void Join(Online& online);
  static const bool isRegistered;

  HokmTableView& Table() const;
  Routine Open(std::vector<rules::Play> draws, Turn turn);
  Routine ShowAll(rules::hokm::Game game, rules::hokm::Events events, Turn turn);
  // What the table asks for after that.
  void ShowNext(const rules::hokm::Game& game);

  void Offer();
  void Withdraw();
  bool PlayCardInRoom(const Card& card);

  OnlineHokm* game_ = nullptr;  // lives as long as the room
  bool isVisitor_ = false;
  bool isOffered_ = false;
  RoutineHandle showing_;
};

}  // namespace veloria
