#pragma once

#include "online/room/FollowedGame.h"
#include "rules/sevendevils/Game.h"
#include "rules/uno/Game.h"

namespace veloria {

// A table of Zeviz Izevad or Uno. To show a game without any event means to set the table up as that game stands.
template <typename Game>
using SheddingScreen = TableScreen<Game, decltype(std::declval<Game&>().Deal({}, 0, {}))>;
template <typename Game>
using SheddingFollowed = FollowedGame<Game, decltype(std::declval<Game&>().Deal({}, 0, {}))>;

// Zeviz Izevad or Uno with people, round a table of six. Which cards are drawn only the server knows, so this doesn't
// play the game again: it finds out what has happened from the hands before and after, and tells it as the rules would
// have done. Where that leads elsewhere than the records, the table is set up anew from them.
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
  // The game that the records describe, but for the draw pile.
  Game Read(const models::RoomRoundData& round) const;
  // What led from the last records to these; nothing when it can't be told.
  std::optional<Events> News(const models::RoomRoundData& round, const Game& next) const;

  std::optional<models::RoomRoundData> known_;  // the last records with cards in them
};

}  // namespace veloria
