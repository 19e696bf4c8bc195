#pragma once

#include "games/online/OnlineTableHelper.h"
#include "online/ludo/OnlineLudo.h"

namespace veloria {

class ClassicLudoManager;

// Online Ludo, at the same table as the offline game: shows what the server reports, and sends the player's moves.
class OnlineClassicLudoHelper : public OnlineTableHelper, public LudoScreen {
 public:
  // Registers the Ludo table for the server's rooms of Ludo. All three arguments are parts of one Online, and outlive
  // its rooms.
  static void Join(OnlineCoreManager& core, OnlineRoomManager& room, const OnlineGameManager& games);

  // Whether the die rolls by itself; every new game begins with this setting.
  static bool OnlineAutoDice();
  // Called when the player taps the switch that lets their die roll by itself.
  void OnClickAutoDice(bool isOn);

  // --- What the room tells ---
  void Begin(const LudoScreen::Start& start, Turn turn) override;
  void Show(const rules::ludo::Game& game, const rules::ludo::Events& events, Turn turn) override;
  void ChangeTurn(int seat, Turn turn) override;
  void OfferAgain(Turn turn) override;
  void SetNotPlayCounterRemaining(const std::vector<int>& turns) override;
  void End(const TableResult& result, Turn turn) override;
  void Clear() override;

  void Awake() override;
  static void Describe(Type& type);

 private:
  ClassicLudoManager& Table() const;
  Routine Open(bool isGoingOn, Turn turn);
  Routine ShowAll(rules::ludo::Game game, rules::ludo::Events events, Turn turn);
  Routine PassDice(int seat, Turn turn);

  // Lets the player roll or move, as the rules allow it now.
  void Offer();
  void Roll();
  // Starts the countdown for the player on this seat: the turn time, then half of it once more as a reserve. The server
  // decides what happens when both have run out.
  void StartTime(int seat);

  OnlineLudo* game_ = nullptr;  // the game's online state; it exists as long as the room
  int turn_ = -1;
  std::vector<int> idleTurns_;
  RoutineHandle showing_;
};

}  // namespace veloria
