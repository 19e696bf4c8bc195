#pragma once

#include "games/hokm/rules/Game.h"
#include "games/match/MatchedGame.h"

namespace veloria::matches {

// The card game Hokm in a room of the match server, with four players or as a duel of two. The players' devices
// exchange these messages:
//
//   "shuffled_card"  the order of the 52 shuffled cards, and the number of the deal
//   "hokm"           the trump suit that was chosen, and the number of the hand
//   "removeCard"     only in the duel: which cards a player discards
//   "chooseCard"     only in the duel: which of two cards a player takes, and the number of this pair
//   "card"           the card that is played, and how many cards were played before it in the whole game
//
// If several messages have the same number, only the first one counts.
class MatchHokm final : public MatchedGame<rules::hokm::Game, rules::hokm::Events> {
 public:
  using MatchedGame::MatchedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  TableResult End(const RoomMoment& now) override;
  void OnMessage(const std::string& key, const Json& value, int speaker) override;
  bool HasScore() const override;

 private:
  bool SayDeal() override;
  void SayMove(int seat, const rules::hokm::Move& move) override;
  rules::hokm::Move ChooseFor(int seat) override;
  int Number() const override;
  float ThinkingTime() const override;
  bool IsTurn() const override { return game_.table.phase == rules::hokm::Phase::Play; }
  bool PlaysItself() const override { return IsTurn() && game_.hands[0].size() == 1; }

  void Deal(const Json& order);
  // Carries out a move that has arrived for this seat, if the rules allow it and its sender may move for this seat.
  void Move(int seat, const rules::hokm::Move& move, int speaker);
  // Returns the seat of the player with this id, or -1 if there is none. Needed because some messages of the duel
  // contain the id of a player instead of the seat.
  int SeatOfPlayer(const std::string& playerId) const;
  int Pair() const { return (42 - static_cast<int>(game_.stock.size())) / 2 + 1; }

  // `deals_` counts how often cards were dealt, `hands_` how often a trump was chosen, and `plays_` how many cards were
  // played.
  int deals_ = 0;
  int hands_ = 0;
  int plays_ = 0;
};

}  // namespace veloria::matches
