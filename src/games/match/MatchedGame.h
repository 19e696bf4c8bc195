#pragma once

#include "engine/World.h"
#include "games/match/MatchGame.h"
#include "games/match/MatchRoom.h"
#include "games/online/room/Decks.h"
#include "games/online/room/FollowedGame.h"

namespace veloria::matches {

// A game in a room of the match server, where the device of each player runs the game by itself (see MatchRoom). This
// class sends messages when they are due: to deal the cards, to move for computer players, and to move for the local
// player if they are late. Here the local player always has seat 0, so the seat numbers of the room are converted.
template <typename Game, typename GameEvents>
class MatchedGame : public FollowedGame<Game, GameEvents>, public MatchGame {
  using Base = FollowedGame<Game, GameEvents>;

 public:
  using typename Base::Move;

  MatchedGame(MatchRoom& room, TableScreen<Game, GameEvents>& screen) : Base(room, screen), match_(room) {
    match_.game = this;
  }
  ~MatchedGame() override { match_.game = nullptr; }

  void Begin(const RoomMoment& now, bool) override { seats_ = OnlineSeats(RoomView(now)); }
  // Does nothing here. In games on other servers, this function takes over the state of the game from the server, but
  // the match server doesn't know that state.
  void Follow(const RoomMoment&) override {}

  void Step(float seconds) final {
    if (const auto now = std::pair(static_cast<int>(game_.table.phase), Number()); now != moment_) {
      moment_ = now;
      since_ = 0;
      left_.clear();
      match_.ForgetVotes();
    }
    since_ += seconds;
    if (isWaiting_ || !match_.IsLinked() || !room_.queue.IsEmpty() || room_.queue.IsBusy() || SayDeal()) return;
    for (int seat = 0; seat < match_.SeatCount() && !isWaiting_; ++seat) SpeakFor(seat, seconds);
  }
  // If the player's last move was just sent, waits until it has taken effect before the player is warned or removed for
  // being late.
  bool TakeWarning() final { return !isWaiting_ && std::exchange(warns_, false); }
  bool HasToGo() const final { return lateTurns_ >= mostLateTurns && !isWaiting_; }
  bool IsLate() const final {
    // The devices of the players don't receive a move at exactly the same time. This many seconds of difference are
    // allowed.
    constexpr float tolerance = 2;
    const float patience = static_cast<float>(match_.Settings().turnTime) + match_.PatienceWithLate() - tolerance;
    return since_ >= patience && !game_.LegalMoves(0).empty();
  }

 protected:
  using Base::game_, Base::isWaiting_, Base::room_, Base::seats_;

  // --- The game ---
  // Sends the shuffled deck for the next hand, if it is time to deal.
  virtual bool SayDeal() = 0;
  virtual void SayMove(int seat, const Move& move) = 0;
  // Chooses the move for a computer player, or for a player who is late.
  virtual Move ChooseFor(int seat) = 0;
  // A number that changes with each move. When this number or the phase of the game changes, the time for the next move
  // begins.
  virtual int Number() const = 0;
  // How many seconds a computer player waits before its move.
  virtual float ThinkingTime() const { return Chance().Range(1.0f, 3.0f); }
  // How many seconds a player has for a move. After that, a move is made for them.
  virtual float TimeFor(int seat) const {
    return seat == 0 ? static_cast<float>(match_.Settings().turnTime) : ThinkingTime();
  }
  // Whether it counts against the player if they let their time run out now. It doesn't in phases in which a move for
  // them is normal.
  virtual bool IsTurn() const { return true; }
  // Whether the table makes the player's present move for them, so that the move doesn't show that they are there.
  virtual bool PlaysItself() const { return false; }

  bool IsOn() const override { return match_.IsLinked(); }
  bool Send(const Move& move) override {
    if (!PlaysItself()) lateTurns_ = 0;
    SayMove(0, move);
    return true;
  }

  // --- Functions for the derived games ---
  // Sends a message of the game, such as a move. The player can't make another move until this one has taken effect or
  // was refused.
  void SendToAll(const std::string& key, const Json& value) {
    isWaiting_ = true;
    match_.SendToAll(key, value, [this] { isWaiting_ = false; });
  }
  // Reads the shuffled deck from a message. Gives nothing unless it is the deck for the deal with this number, and
  // contains each card once.
  static std::optional<rules::Cards> ReadDeck(const Json& order, int deal) {
    if (order.Entries().size() != rules::deckSize + 1 || order[rules::deckSize].As<int>() != deal) return {};
    rules::Cards deck;
    for (std::size_t i = 0; i < rules::deckSize; ++i) deck.push_back(CardOf(order[i].As<int>()));
    return rules::IsWholeDeck(deck) ? std::optional(deck) : std::nullopt;
  }
  static Json WriteDeck(const rules::Cards& deck, int deal) {
    Json order = Json::List();
    for (const rules::Card card : deck) order.Add(card.Index());
    order.Add(deal);
    return order;
  }
  // Converts a seat number of the room to one that is counted from the local player. Gives -1 if there is no such seat.
  int SeatOf(int roomSeat) const {
    const int count = match_.SeatCount();
    return roomSeat < 0 || roomSeat >= count ? -1 : (roomSeat - seats_.place + count) % count;
  }
  int RoomSeat(int seat) const { return (seat + seats_.place) % match_.SeatCount(); }
  // Whether a player may send a move for this seat. Everybody may do so for computer players; for a person's seat only
  // that person may.
  bool MaySpeakFor(int seat, int speaker) const {
    return speaker == RoomSeat(seat) || match_.IsComputer(RoomSeat(seat));
  }
  static Random& Chance() { return World::Get().random; }

  MatchRoom& match_;

 private:
  static constexpr int mostLateTurns = 3;  // a player who is late this many times in a row must leave the game

  void SpeakFor(int seat, float seconds) {
    const bool isOwn = seat == 0;
    if (game_.LegalMoves(seat).empty() || (!isOwn && !match_.IsComputer(RoomSeat(seat)))) return;
    const auto [left, isNew] = left_.try_emplace(seat, 0.0f);
    if (isNew) left->second = TimeFor(seat);
    if ((left->second -= seconds) > 0) return;
    if (isOwn && IsTurn()) warns_ = ++lateTurns_ == mostLateTurns - 1;
    SayMove(seat, ChooseFor(seat));
  }

  std::pair<int, int> moment_{-1, 0};
  float since_ = 0;  // how many seconds ago the present move began
  // By seat: how many seconds remain until the game makes a move for a player who has to move.
  std::map<int, float> left_;
  int lateTurns_ = 0;
  bool warns_ = false;
};

}  // namespace veloria::matches
