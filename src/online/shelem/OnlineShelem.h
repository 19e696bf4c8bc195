#pragma once

#include "online/room/OnlineRoomManager.h"
#include "online/room/OnlineSeats.h"
#include "rules/shelem/Game.h"

namespace veloria {

using ShelemScreen = TableScreen<rules::shelem::Game, rules::shelem::Events>;

// Shelem with people. The server plays the game; this plays it again, move by move as the room's records tell of them,
// so that the table gets the very events that it gets at home. What the records say must be possible in the game; else
// the hand is taken up anew from them.
class OnlineShelem : public OnlineTable {
 public:
  OnlineShelem(OnlineRoomManager& room, ShelemScreen& screen) : room_(room), screen_(screen) {}
  ~OnlineShelem() override { screen_.Clear(); }

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // What the player may do now. Nothing while the table hasn't shown how it came to this, and while the server has yet
  // to answer his last move.
  std::vector<rules::shelem::Move> LegalMoves() const;
  // Sends a move, if it is one of those. The table shows it when the server says so.
  bool Play(const rules::shelem::Move& move);

  // The game as of the last records; the table may be behind. The player has seat 0.
  const rules::shelem::Game& GetGame() const { return game_; }
  // The hands before the one that is being played.
  const std::vector<rules::shelem::HandEnded>& Hands() const { return hands_; }

 private:
  bool IsNewDeal(const rules::Cards& deck, const models::RoomRoundData& round) const;
  void DealHand(const rules::Cards& deck, const models::RoomRoundData& round);
  void FollowHand(const models::RoomRoundData& round);
  // Applies the cards of a list that are new.
  template <typename MoveOfCard>
  void ApplyNew(const models::List<models::PlayCard>& cards, std::size_t& known);
  void Apply(int seat, const rules::shelem::Move& move);
  void Show(const char* kind, rules::shelem::Events events);

  OnlineRoomManager& room_;
  ShelemScreen& screen_;
  OnlineSeats seats_;
  rules::shelem::Game game_;
  std::vector<rules::shelem::HandEnded> hands_;
  rules::Cards deck_;                                // of the hand that is being played; empty before the first
  int round_ = 0;                                    // its place in the game
  std::size_t bids_ = 0, removed_ = 0, played_ = 0;  // what the game knows of it
  bool isWaiting_ = false;                           // for the answer to a move
};

}  // namespace veloria
