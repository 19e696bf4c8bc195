#pragma once

#include "games/online/room/Decks.h"
#include "games/online/room/FollowedGame.h"
#include "games/sevendevils/rules/Game.h"
#include "games/uno/rules/Game.h"

namespace veloria {

// The screen of an online table of the card game Zeviz Izevad or Uno. If `Show` is called without any events, the
// screen must show the whole table anew from the game's state.
template <typename Game>
using SheddingScreen = TableScreen<Game, decltype(std::declval<Game&>().Deal({}, 0, {}))>;
template <typename Game>
using SheddingFollowed = FollowedGame<Game, decltype(std::declval<Game&>().Deal({}, 0, {}))>;

// Online Zeviz Izevad or Uno, at a table for six. Only the server knows which cards will be drawn, so the client can't
// compute the game itself. It compares the hands before and after a move, and tells the screen what has changed by the
// same events as an offline game. If these events don't lead to the recorded state, the table is set up anew from the
// records.
template <typename Game>
class OnlineShedding : public SheddingFollowed<Game> {
  using Base = SheddingFollowed<Game>;

 public:
  using Base::Base;
  using typename Base::Events, typename Base::Move;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

 private:
  using Card = typename Game::Cards::value_type;
  using Base::game_, Base::isWaiting_, Base::room_, Base::seats_;

  bool IsOn() const override;
  bool Send(const Move& move) override;
  // The state of the game in the server's records, without the draw pile. All cards that this player may not see are
  // the same card there.
  Game Read(const RoomMoment& now) const;
  // Finds the events that explain how the server's records have changed; nothing when they can't be explained.
  std::optional<Events> News(const models::RoomRoundData& round, const Game& next) const;

  std::optional<models::RoomRoundData> known_;  // the server's latest data about the round that contained cards
};

}  // namespace veloria
