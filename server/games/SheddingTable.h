#pragma once

#include "games/sevendevils/rules/Game.h"
#include "games/uno/rules/Game.h"
#include "server/games/CardTable.h"

namespace veloria::server {

// The table for the card games Zeviz Izevad and Uno, with six seats.
template <typename Game>
class SheddingTable : public CardTable {
 public:
  using CardTable::CardTable;
  void Keep(Keeper& keeper) override;

 private:
  Properties Create() override;
  void OnStarted() override;
  bool IsOnTurn(int seat) const override { return !game_.LegalMoves(seat).empty(); }
  // The whole game is one round here, so friends may come until as many cards were played as there are players.
  bool IsFirstRound() const override { return static_cast<int>(round.playCards.size()) < SeatCount(); }
  Seconds TimeToThink(int seat) const override;
  void MoveFor(int seat, const models::Text& author) override;
  void OnMove(int seat, const RoomCall& call) override;

  void Make(int seat, const auto& move, const models::Text& author);
  void WriteTable();
  bool IsChoosing() const;

  Game game_;
  std::map<int, int> timesPlayed_;  // how often each card was played, since played cards are shuffled and used again
};

using SevenDevilsTable = SheddingTable<rules::sevendevils::Game>;
using UnoTable = SheddingTable<rules::uno::Game>;

template <>
void SevenDevilsTable::Keep(Keeper& keeper);
template <>
void UnoTable::Keep(Keeper& keeper);

}  // namespace veloria::server
