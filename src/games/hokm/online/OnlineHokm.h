#pragma once

#include "games/hokm/rules/Game.h"
#include "games/online/room/RepeatedGame.h"

namespace veloria {

using HokmScreen = TableScreen<rules::hokm::Game, rules::hokm::Events>;

// Online Hokm: for four players, for three and a computer player, or as a duel of two.
class OnlineHokm : public RepeatedGame<rules::hokm::Game, rules::hokm::Events> {
 public:
  using RepeatedGame::RepeatedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

 private:
  bool IsOn() const override { return round_ != 0 && room_.CanPlay(); }
  bool Send(const rules::hokm::Move& move) override;
  void PlayHand(const rules::Cards& deck, const models::RoomRoundData& round);
  std::vector<rules::Play> DrawHakem(const models::RoomMetaData& meta) const;
  std::array<int, 2> Points(const models::RoomRoundData& round) const;

  // The number of the present hand, which lasts from one deal to the next; 0 before the first deal.
  int round_ = 0;
  int deck_ = 0;  // which of an older host's decks was dealt for this hand
};

}  // namespace veloria
