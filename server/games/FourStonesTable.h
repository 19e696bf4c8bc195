#pragma once

#include "games/fourstones/rules/Game.h"
#include "server/games/CardTable.h"

namespace veloria::server {

class FourStonesTable : public CardTable {
 public:
  using CardTable::CardTable;
  void Keep(Keeper& keeper) override;

 private:
  Properties Create() override;
  void OnStarted() override;
  bool IsOnTurn(int seat) const override;
  // Players get half as much time again for a move as at other card tables, since their games show two countdowns, one
  // after the other.
  Seconds TimeToThink(int seat) const override { return 1.5 * CardTable::TimeToThink(seat); }
  void MoveFor(int seat, const models::Text& author) override;
  void OnMove(int seat, const RoomCall& call) override;
  std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const override;

  // Makes a move and sends it to the clients step by step: the played card, the cards that it captures, and what
  // follows when all hands are empty.
  void Make(int seat, const rules::fourstones::Move& move, const models::Text& author);
  void PushCard(int seat, rules::Card card, const models::Text& author);
  void PushTurn(int seat, const rules::fourstones::Events& events);
  void PushResult(const rules::fourstones::Events& events);
  void DealRound();
  void WriteHands();
  void WriteWon();

  rules::fourstones::Game game_;
  rules::Card lastCard_;
  // The cards that each team has won, as far as the clients know; the game on the server may already be further.
  std::array<rules::fourstones::Won, 2> won_;
};

}  // namespace veloria::server
