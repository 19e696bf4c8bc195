#pragma once

#include "online/room/OnlineRoomManager.h"
#include "rules/hokm/Game.h"

namespace veloria {

using HokmScreen = TableScreen<rules::hokm::Game, rules::hokm::Events>;

// Hokm with people: four seats, three with a computer player, or the duel of two. The server plays the game; this plays
// it again, move by move as the room's records tell of them, so that the table gets the very events that it gets at
// home. Whatever the records say must be possible in the game; else the hand is taken up anew from them.
class OnlineHokm : public OnlineTable {
 public:
  OnlineHokm(OnlineRoomManager& room, HokmScreen& screen) : room_(room), screen_(screen) {}
  ~OnlineHokm() override { screen_.Clear(); }

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // What the player may do now. Nothing while the table hasn't shown how it came to this, and while the server has yet
  // to answer his last move.
  std::vector<rules::hokm::Move> LegalMoves() const;
  // Sends a move, if it is one of those. The table shows it when the server says so.
  bool Play(const rules::hokm::Move& move);

  // The game as of the last records; the table may be behind. The player has seat 0.
  const rules::hokm::Game& GetGame() const { return game_; }

 private:
  void DealHand(const RoomMoment& now, const models::RoomRoundData& round);
  void FollowHand(const models::RoomRoundData& round);
  // Applies the cards of a list that are new.
  template <typename ToMove>
  void ApplyNew(const models::List<models::PlayCard>& cards, std::size_t& known, bool isOwnWordCounted, ToMove toMove);
  void Apply(int seat, const rules::hokm::Move& move);
  void Show(const char* kind, rules::hokm::Events events);
  std::vector<rules::Play> DrawHakem(const models::RoomMetaData& meta) const;
  std::array<int, 2> Points(const models::RoomRoundData& round) const;
  // Counted from the local player on. Throws Error for who has no seat.
  int SeatOf(const std::string& playerId) const;

  OnlineRoomManager& room_;
  HokmScreen& screen_;
  std::string roomId_;
  std::string me_;
  std::vector<std::string> seats_;  // the players by seat
  bool isVisitor_ = false;
  bool isSwapped_ = false;  // the player's team is the room's second
  rules::hokm::Game game_;
  int round_ = 0;                                      // the hand that is being played; 0 before the first
  std::size_t removed_ = 0, chosen_ = 0, played_ = 0;  // cards of the hand that the game knows
  bool isWaiting_ = false;                             // for the answer to a move
};

}  // namespace veloria
