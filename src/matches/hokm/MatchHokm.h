#pragma once

#include "matches/MatchedGame.h"
#include "rules/hokm/Game.h"

namespace veloria::matches {

// Hokm, and its duel, at a table of the match server. What is said there:
//
//   "shuffled_card"  52 deck positions and the number of the deal; the first deal finds the hakem
//   "hokm"           a suit and the number of the hand
//   "removeCard"     the duel: who puts which cards away
//   "chooseCard"     the duel: which card of a pair somebody takes, and the pair's number
//   "card"           a card and the number of the play in the whole game
//
// Of several words with the same number the first one counts.
class MatchHokm final : public MatchedGame<rules::hokm::Game, rules::hokm::Events> {
 public:
  using MatchedGame::MatchedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  TableResult End(const RoomMoment& now) override;
  void Hear(const std::string& key, const Json& value, int speaker) override;
  bool HasScore() const override;

 private:
  bool SayDeal() override;
  void SayMove(int seat, const rules::hokm::Move& move) override;
  rules::hokm::Move ChooseFor(int seat) override;
  int Number() const override;
  float ThinkingTime() const override;
  bool IsTurn() const override { return game_.table.phase == rules::hokm::Phase::Play; }

  void Deal(const Json& order);
  // Makes a move for this seat, if the player who has sent it is allowed to do so.
  void Move(int seat, const rules::hokm::Move& move, int speaker);
  // The seat of the player with this id, because messages of the duel name players by their ids; -1 if there is none.
  int SeatOfPlayer(const std::string& playerId) const;
  int Pair() const { return (42 - static_cast<int>(game_.stock.size())) / 2 + 1; }

  int deals_ = 0;  // the number of deals that were received; `hands_` and `plays_` count the received trumps and cards
  int hands_ = 0;
  int plays_ = 0;
};

}  // namespace veloria::matches
