#pragma once

#include "games/online/OnlineTableHelper.h"
#include "online/shelem/OnlineShelem.h"

namespace veloria {

class Card;
class ShelemTableView;

// Shelem with people, at the same table as at home: shows what the room tells, and sends the player's moves.
class OnlineShelemHelper : public OnlineTableHelper, public ShelemScreen {
 public:
  // --- What the room tells ---
  void Begin(const ShelemScreen::Start& start, Turn turn) override;
  void Show(const rules::shelem::Game& game, const rules::shelem::Events& events, Turn turn) override;
  void End(const TableResult& result, Turn turn) override;
  void Clear() override;

  // Offers the player his move as soon as he has one.
  void Update() override;

  static void Describe(Type&) {}

 private:
  static void Join(Online& online);
  static const bool isRegistered;

  ShelemTableView& Table() const;
  Routine Open(Turn turn);
  Routine ShowAll(rules::shelem::Game game, rules::shelem::Events events, Turn turn);
  void Offer();
  void Withdraw();
  bool PlayCardInRoom(const Card& card);

  OnlineShelem* game_ = nullptr;  // lives as long as the room
  bool isOffered_ = false;
  RoutineHandle showing_;
};

}  // namespace veloria
