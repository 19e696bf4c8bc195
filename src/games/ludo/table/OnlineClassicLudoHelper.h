#pragma once

#include "games/ludo/online/OnlineLudo.h"
#include "games/table/online/OnlineTableHelper.h"

namespace veloria {

class ClassicLudoManager;

// Online Ludo, at the same table as the offline game: shows what the server reports, and sends the player's moves.
class OnlineClassicLudoHelper : public OnlineTableHelper, public LudoScreen {
 public:
  // Makes all online rooms for Ludo use this table. Called once at the start of the program. The objects that are
  // passed must exist as long as there are online rooms.
  static void Join(OnlineCoreManager& core, OnlineRoomManager& room, const OnlineGameManager& games);

  // Whether the player has switched on that their die rolls automatically. The setting also holds for later games.
  static bool OnlineAutoDice();
  // Called when the player taps the switch that lets their die roll by itself.
  void OnClickAutoDice(bool isOn);

  // --- What the room tells ---
  void Begin(const LudoScreen::Start& start, Turn turn) override;
  void ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) override;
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

  // Lets the player roll the die or move a piece, whichever the rules allow now.
  void Offer();
  void Roll();
  // Starts the countdown for the player whose turn it is. If the time runs out, the player gets half of it again as a
  // reserve. When that is over, too, the server decides what happens.
  void StartTime(int seat);

  OnlineLudo* game_ = nullptr;  // the state of the online game, which is deleted together with its room
  int turn_ = -1;
  std::vector<int> idleTurns_;
  RoutineHandle showing_;
};

}  // namespace veloria
