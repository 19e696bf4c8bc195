#pragma once

#include "online/room/OnlineRoomManager.h"
#include "online/room/OnlineSeats.h"
#include "rules/sevendevils/Game.h"
#include "rules/uno/Game.h"

namespace veloria {

// A table of Zeviz Izevad or Uno. To show a game without any event means to set the table up as that game stands.
template <typename Game>
using SheddingScreen = TableScreen<Game, decltype(std::declval<Game&>().Deal({}, 0, {}))>;

// Zeviz Izevad or Uno with people, round a table of six. Which cards are drawn only the server knows, so this doesn't
// play the game again: it finds out what has happened from the hands before and after, and tells it as the rules would
// have done. Where that leads elsewhere than the records, the table is set up anew from them.
template <typename Game>
class OnlineShedding : public OnlineTable {
 public:
  using Screen = SheddingScreen<Game>;
  using Moves = decltype(std::declval<const Game&>().LegalMoves(0));
  using Move = typename Moves::value_type;
  using Events = decltype(std::declval<Game&>().Deal({}, 0, {}));

  OnlineShedding(OnlineRoomManager& room, Screen& screen) : room_(room), screen_(screen) {}
  ~OnlineShedding() override { screen_.Clear(); }

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // What the player may do now. Nothing while the table hasn't shown how it came to this, while the server has yet to
  // answer his last move, and when no card fits: the server then draws for him.
  Moves LegalMoves() const;
  // Sends a move, if it is one of those. The table shows it when the server says so.
  bool Play(const Move& move);

  // The game as of the last records, but for the draw pile; the table may be behind. The player has seat 0.
  const Game& GetGame() const { return game_; }

 private:
  using Card = typename Game::Cards::value_type;

  // The game that the records describe.
  Game Read(const models::RoomRoundData& round) const;
  // What led from the last records to these; nothing when it can't be told.
  std::optional<Events> News(const models::RoomRoundData& round, const Game& next) const;

  OnlineRoomManager& room_;
  Screen& screen_;
  OnlineSeats seats_;
  Game game_{{.online = true}};
  std::optional<models::RoomRoundData> known_;  // the last records with cards in them
  bool isWaiting_ = false;                      // for the answer to a move
};

using OnlineSevenDevils = OnlineShedding<rules::sevendevils::Game>;
using OnlineUno = OnlineShedding<rules::uno::Game>;

}  // namespace veloria
