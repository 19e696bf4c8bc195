#pragma once

#include "matches/MatchedGame.h"
#include "rules/sevendevils/OldGame.h"

namespace veloria::matches {

// Zeviz Izevad, and Uno by its rules, at a table of the match server. What is said there:
//
//   "shuffled_card"  52 deck positions and the number of the deal
//   "card"           a card and the number of the play in the whole game
//   "takeCard"       who draws how many cards, in which step
//   "cplayer"        the seat that the player of a 2 has chosen
//   "chokm"          the step, and the suit that the player of a Jack has named
//
// Of several words for the same step the first one counts.
class MatchDevils final : public MatchedGame<rules::sevendevils::OldGame, rules::sevendevils::Events> {
 public:
  using MatchedGame::MatchedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  TableResult End(const RoomMoment& now) override;
  void Hear(const std::string& key, const Json& value, int speaker) override;
  bool HasScore() const override { return game_.table.phase == rules::shedding::Phase::Over; }

 private:
  bool SayDeal() override;
  void SayMove(int seat, const rules::sevendevils::Move& move) override;
  rules::sevendevils::Move ChooseFor(int seat) override;
  int Number() const override { return plays_ + game_.steps; }
  float TimeFor(int seat) const override;
  // Whether the player on turn has to choose a card that nobody else can choose for them.
  bool IsTurn() const override { return game_.table.phase == rules::shedding::Phase::Play && !game_.DueDraw(); }
  // Whether a player can make a move now. They can't while somebody still has to draw cards, which happens
  // automatically.
  bool IsOn() const override { return MatchedGame::IsOn() && !game_.owed; }

  // Whether the cards that a player has to draw are the penalty for a 7 to which they had no answer.
  bool IsPenalty() const { return game_.owed && game_.table.played.back().value == 7; }
  void Deal(const Json& order);
  // Makes a move for the player on turn, if the player who has sent it is allowed to do so.
  bool Move(const rules::sevendevils::Move& move, int speaker);

  int plays_ = 0;
};

}  // namespace veloria::matches
