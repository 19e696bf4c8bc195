#pragma once

#include "rules/fourstones/Game.h"
#include "server/games/CardTable.h"

namespace veloria::server {

class FourStonesTable : public CardTable {
 public:
  using CardTable::CardTable;

 private:
  Properties Create() override;
  void OnStarted() override;
  bool IsOnTurn(int seat) const override;
  // Gives people half as much time again as at other card tables: the clients run two countdowns for them, one after
  // the other.
  Seconds TimeToThink(int seat) const override { return 1.5 * CardTable::TimeToThink(seat); }
  void MoveFor(int seat, const models::Text& author) override;
  void OnMove(int seat, const RoomCall& call) override;
  std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const override;

  // Makes a move and tells the clients of it step by step: the card, what it takes, and what follows when all hands are
  // empty.
  void Make(int seat, const rules::fourstones::Move& move, const models::Text& author);
  void PushCard(int seat, rules::Card card, const models::Text& author);
  void PushTurn(int seat, const rules::fourstones::Events& events);
  void PushResult(const rules::fourstones::Events& events);
  void DealRound();
  void WriteHands();
  void WriteWon();

  rules::fourstones::Game game_;
  rules::Card lastCard_;
  // The cards that each team has won, as far as clients have been told; the game on the server is ahead of them.
  std::array<rules::fourstones::Won, 2> won_;
};

}  // namespace veloria::server
