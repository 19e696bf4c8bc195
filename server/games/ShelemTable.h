#pragma once

#include "games/shelem/rules/Game.h"
#include "server/games/CardTable.h"

namespace veloria::server {

class ShelemTable : public CardTable {
 public:
  using CardTable::CardTable;
  void Keep(Keeper& keeper) override;

 private:
  Properties Create() override;
  void OnStarted() override;
  bool IsOnTurn(int seat) const override { return !game_.LegalMoves(seat).empty(); }
  void MoveFor(int seat, const models::Text& author) override;
  void OnMove(int seat, const RoomCall& call) override;
  std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const override;

  // Makes a move and writes it into the records that are sent to the clients; `pace` grows by the time that clients
  // need to show the move.
  void Make(int seat, const rules::shelem::Move& move, const models::Text& author, Pace& pace);
  void WriteResult();
  // Sends the clients the moves that were written into the records, and then the phases of the game that follow from
  // those moves.
  void SendMoves(const Pace& pace);
  void PushStage(models::ShelemGameState stage, Pace pace);
  void DealHand(Pace pace);
  void ShowHands();

  rules::shelem::Game game_;
  std::optional<int> winner_;
  // From which strength on each computer player bids boldly in this auction: who bids must mean the same all the time.
  std::array<double, 4> caution_{};
};

}  // namespace veloria::server
