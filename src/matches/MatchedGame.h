#pragma once

#include "engine/World.h"
#include "matches/MatchGame.h"
#include "matches/MatchRoom.h"
#include "online/room/FollowedGame.h"

namespace veloria::matches {

// A game that every client plays for itself, from what is said at a table of the match server (see MatchRoom). This
// class says what has to be said in time: the deal, the moves of computer players, and those of the player when they
// are late. Seats are counted from the local player on, as in every game that is shown; those of the room are
// translated.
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
  // Does nothing: at the match server's tables the room's records tell nothing of the game.
  void Follow(const RoomMoment&) override {}

  void Speak(float seconds) final {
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
  // Whether the player is warned or has to leave is only decided once their last move has taken effect, since that move
  // still counts.
  bool TakeWarning() final { return !isWaiting_ && std::exchange(warns_, false); }
  bool HasToGo() const final { return lateTurns_ >= mostLateTurns && !isWaiting_; }
  bool IsLate() const final {
    constexpr float tolerance = 2;  // others may have seen the last move earlier
    const float patience = static_cast<float>(match_.Settings().turnTime) + match_.PatienceWithLate() - tolerance;
    return since_ >= patience && !game_.LegalMoves(0).empty();
  }

 protected:
  using Base::game_, Base::isWaiting_, Base::room_, Base::seats_;

  // --- The game ---
  // Sends the deck for the next hand, if it is time to deal.
  virtual bool SayDeal() = 0;
  virtual void SayMove(int seat, const Move& move) = 0;
  // Chooses the move for a computer player, or for a player who is late.
  virtual Move ChooseFor(int seat) = 0;
  // A number that, together with the phase of the game, tells the present move apart from the one before; when it
  // changes, the time for a move begins anew.
  virtual int Number() const = 0;
  // How long a computer player thinks.
  virtual float ThinkingTime() const { return Chance().Range(1.0f, 3.0f); }
  // The seconds after which a move is made for this seat if its player makes none.
  virtual float TimeFor(int seat) const {
    return seat == 0 ? static_cast<float>(match_.Settings().turnTime) : ThinkingTime();
  }
  // Whether the others can't go on playing if the player on turn lets their time run out.
  virtual bool IsTurn() const { return true; }

  bool IsOn() const override { return match_.IsLinked(); }
  bool Send(const Move& move) override {
    lateTurns_ = 0;
    SayMove(0, move);
    return true;
  }

  // --- Functions for the derived games ---
  // Sends a message of the game, such as a move. The player makes no other move until it has taken effect, or is
  // refused.
  void Say(const std::string& key, const Json& value) {
    isWaiting_ = true;
    match_.Say(key, value, [this] { isWaiting_ = false; });
  }
  // Reads the deck of the deal with this number from a message; nothing unless the deck holds each card once.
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
  // Turns a seat of the room into one that is counted from the local player on; -1 when there is none.
  int SeatOf(int roomSeat) const {
    const int count = match_.SeatCount();
    return roomSeat < 0 || roomSeat >= count ? -1 : (roomSeat - seats_.place + count) % count;
  }
  int RoomSeat(int seat) const { return (seat + seats_.place) % match_.SeatCount(); }
  // Whether a player may make a move for this seat: everybody may for computer players, otherwise only the player who
  // sits there.
  bool MaySpeakFor(int seat, int speaker) const {
    return speaker == RoomSeat(seat) || match_.IsComputer(RoomSeat(seat));
  }
  static Random& Chance() { return World::Get().random; }

  MatchRoom& match_;

 private:
  static constexpr int mostLateTurns = 3;  // the number of late turns in a row with which a player has to go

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
  float since_ = 0;            // seconds
  std::map<int, float> left_;  // how many seconds are left until each seat's move is made
  int lateTurns_ = 0;
  bool warns_ = false;
};

}  // namespace veloria::matches
