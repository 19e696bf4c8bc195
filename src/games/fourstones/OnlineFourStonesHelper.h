#pragma once

#include "games/online/OnlineTableHelper.h"
#include "online/fourstones/OnlineFourStones.h"

namespace veloria {

class FourStonesTableView;

// Four Stones with people, at the same table as at home: shows what the room tells, and sends the player's moves.
class OnlineFourStonesHelper : public OnlineTableHelper, public FourStonesScreen {
 public:
  // --- What the room tells ---
  void Begin(const FourStonesScreen::Start& start, Turn turn) override;
  void Show(const rules::fourstones::Game& game, const rules::fourstones::Events& events, Turn turn) override;
  void End(const TableResult& result, Turn turn) override;
  void Clear() override;

  // Offers the player his move as soon as he has one.
  void Update() override;

  static void Describe(Type&) {}

 private:
  static void Join(Online& online);
  static const bool isRegistered;

  FourStonesTableView& Table() const;
  Routine ShowAll(rules::fourstones::Game game, rules::fourstones::Events events, Turn turn);
  bool IsMyTurn(rules::fourstones::Phase phase) const;

  OnlineFourStones* game_ = nullptr;  // lives as long as the room
  bool isOffered_ = false;
  RoutineHandle showing_;
};

}  // namespace veloria
