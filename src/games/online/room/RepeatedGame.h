#pragma once

#include "games/online/core/DebugUtil.h"
#include "games/online/room/Decks.h"
#include "games/online/room/FollowedGame.h"

namespace veloria {

// The base class of games with tricks. The player's game plays them again, move by move, so that the table gets the
// same events as in an offline game. At every event of the room it repeats the whole hand from the room's records,
// because the player may see more of its cards by now, and shows the steps that are new.
template <typename Game, typename GameEvents>
class RepeatedGame : public FollowedGame<Game, GameEvents> {
  using Base = FollowedGame<Game, GameEvents>;

 public:
  using Base::Base;
  using typename Base::Events, typename Base::Move;

 protected:
  using Base::game_, Base::room_, Base::seats_;

  // Begins another hand. `start` is the game before its cards are dealt.
  void StartHand(Game start) {
    start_ = std::move(start);
    shown_ = 0;
  }
  // Plays the hand again by `play`, which calls the functions below. If the records have fewer steps than were shown,
  // something was taken back, and the table shows the whole hand anew.
  void Repeat(const SeenCards& cards, const std::function<void()>& play) {
    cards_ = cards;
    const auto repeat = [&] {
      game_ = start_;
      steps_ = 0;
      play();
    };
    repeat();
    if (steps_ >= shown_) return;
    DebugUtil::LogError("RepeatedGame", "Repeat", "moves were taken back");
    shown_ = 0;
    repeat();
  }

  void Step(const char* kind, const Events& events) {
    if (steps_++ < shown_) return;
    shown_ = steps_;
    this->Show(kind, events);
  }
  void Apply(int seat, const Move& move) {
    const Events events = game_.Apply(seat, move);
    Correct();
    Step("Cards", events);
  }
  // Makes a move with each card of a list. If the server has played several new cards at once for an idle player, they
  // count as one missed move.
  void ApplyAll(const models::List<models::PlayCard>& cards, auto toMove) {
    for (const models::PlayCard& played : cards) {
      const bool isNew = steps_ >= shown_;
      if (isNew && room_.queue.HasToGo()) return;
      if (isNew && !seats_.CountMove(room_.queue, played.playedAs, played.playedBy)) return;
      const int seat = seats_.SeatOf(played.playedAs);
      const Move move = toMove(cards_.At(played.cardIndex));
      if (const auto* const play = std::get_if<rules::PlayCard>(&move)) {
        Uncover(game_.hands[static_cast<std::size_t>(seat)], play->card);
      }
      Apply(seat, move);
    }
  }
  // Called after each move, for what can't be computed from the cards that this player sees.
  virtual void Correct() {}

 private:
  // Puts a card that was just laid open into the hand from which it comes, in place of a covered one.
  static void Uncover(rules::Cards& hand, rules::Card card) {
    if (std::ranges::find(hand, card) != hand.end()) return;
    const auto covered = std::ranges::find_if(hand, [](rules::Card held) { return IsCovered(held); });
    if (covered != hand.end()) *covered = card;
  }

  Game start_;
  SeenCards cards_;
  int steps_ = 0;  // how many steps of the present hand were repeated
  int shown_ = 0;  // how many of them the table has been shown
};

}  // namespace veloria
