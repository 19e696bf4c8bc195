#pragma once

#include "games/match/MatchedGame.h"
#include "games/sevendevils/rules/OldGame.h"

namespace veloria::matches {

// The card games Zeviz Izevad and Uno in a room of the match server, both by the old rules of Zeviz Izevad. The
// players' devices exchange these messages:
//
//   "shuffled_card"  the order of the 52 shuffled cards, and the number of the deal
//   "card"           the card that is played, and how many cards were played before it in the whole game
//   "takeCard"       who draws how many cards, and the number of the move
//   "cplayer"        the seat of the player whom somebody has chosen after playing a 2
//   "chokm"          the suit that somebody has chosen after playing a Jack, and the number of the move
//
// If there are several messages for the same move, only the first one counts.
class MatchDevils final : public MatchedGame<rules::sevendevils::OldGame, rules::sevendevils::Events> {
 public:
  using MatchedGame::MatchedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  TableResult End(const RoomMoment& now) override;
  void OnMessage(const std::string& key, const Json& value, int speaker) override;
  bool HasScore() const override { return game_.table.phase == rules::shedding::Phase::Over; }

 private:
  bool SayDeal() override;
  void SayMove(int seat, const rules::sevendevils::Move& move) override;
  rules::sevendevils::Move ChooseFor(int seat) override;
  int Number() const override { return plays_ + game_.steps; }
  float TimeFor(int seat) const override;
  // Whether the player has to play a card now. Only then does it count against them if they let their time run out.
  bool IsTurn() const override { return game_.table.phase == rules::shedding::Phase::Play && !game_.DueDraw(); }
  // Whether a player can make a move now. They can't while somebody still has to draw cards, which happens
  // automatically.
  bool IsOn() const override { return MatchedGame::IsOn() && !game_.owed; }

  // Whether a player must draw cards because somebody has played a 7.
  bool IsPenalty() const { return game_.owed && game_.table.played.back().value == 7; }
  void Deal(const Json& order);
  // Carries out a move that has arrived for the player whose turn it is, if the rules allow it and its sender may move
  // for this player.
  bool Move(const rules::sevendevils::Move& move, int speaker);

  int plays_ = 0;
};

}  // namespace veloria::matches
