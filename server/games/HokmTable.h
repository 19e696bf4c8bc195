#pragma once

#include "games/hokm/rules/Game.h"
#include "server/games/CardTable.h"

namespace veloria::server {

// The table for the card game Hokm with four or three players, and the base class of the table for two.
class HokmTable : public CardTable {
 public:
  using CardTable::CardTable;
  void Keep(Keeper& keeper) override;

 protected:
  Properties Create() override;
  void OnPreparing() override;
  void OnStarted() override;
  bool IsOnTurn(int seat) const override { return !game_.LegalMoves(seat).empty(); }
  Seconds ComputerThinks() const override;
  void MoveFor(int seat, const models::Text& author) override;
  void OnMove(int seat, const RoomCall& call) override;
  std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const override;

  virtual int MostSeats() const { return 4; }

 private:
  // Makes a move and writes it into the records that are sent to the clients; `pace` grows by the time that clients
  // need to show the move.
  void Make(int seat, const rules::hokm::Move& move, const models::Text& author, Pace& pace);
  // Sends the clients the moves that were written into the records, and then whatever follows from those moves.
  void SendMoves(const Pace& pace);
  void DealHand();
  // Lets each player see their hand, and what a duel offers them.
  void ShowCards();
  void WriteScore();
  bool IsDuel() const { return MostSeats() == 2; }

  rules::hokm::Game game_;
};

class DuelTable : public HokmTable {
 public:
  using HokmTable::HokmTable;

 private:
  int MostSeats() const override { return 2; }
};

}  // namespace veloria::server
