#pragma once

#include <bit>

#include "games/ludo/rules/Game.h"
#include "models/room/Ludo.h"
#include "server/games/Table.h"

namespace veloria::server {

class LudoTable : public Table {
 public:
  using Table::Table;
  void Keep(Keeper& keeper) override;
  void OnReturned(const std::string& player) override;

 private:
  Properties Create() override;
  void OnStarted() override;
  bool IsOnTurn(int seat) const override;
  // Players get half as much time again for a move as at other tables, since their games show two countdowns, one after
  // the other.
  Seconds TimeToThink(int seat) const override { return 1.5 * Table::TimeToThink(seat); }
  // Computer players roll at once, since a roll decides nothing; the others would only wait.
  Seconds ComputerThinks() const override { return Seconds(0.3); }
  void MoveFor(int seat, const models::Text& author) override;
  void OnMove(int seat, const RoomCall& call) override;
  int SideCount() const override { return IsFriendly() ? 2 : meta.playersCount; }
  std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const override;
  std::uint8_t RoundNumber() const override { return board.round; }
  bool IsFirstRound() const override { return std::popcount(thrown_) < SeatCount(); }
  Properties Reseat(const std::string& former, const std::string& newcomer) override;
  std::array<int, 2> Points() const override { return {game_.WinNutCount(0), game_.WinNutCount(1)}; }

  void Roll(int seat);
  void MoveNut(int seat, int nut);
  void PushTurn(Pace pace);
  // Resets the number of turns that the player at this seat may miss to what it was at the beginning of the game.
  void RestoreLights(int seat) { board.notPlayCounterRemaining[PlayerAt(seat)] = meta.notPlayCounter; }
  void Finish(int side);
  void WriteNuts();
  bool IsFriendly() const { return meta.ludoGameType == models::LudoGameType::Friendly; }

  models::ludo::RoomDynamicData board;
  rules::ludo::Game game_;
  unsigned thrown_ = 0;  // has a bit for each seat whose player has thrown the die
};

}  // namespace veloria::server
