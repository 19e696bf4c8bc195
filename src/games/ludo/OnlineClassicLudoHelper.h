#pragma once

#include "games/online/OnlineTableHelper.h"
#include "online/ludo/OnlineLudo.h"

namespace veloria {

class ClassicLudoManager;

// Ludo with people, at the same table as at home: shows what the room tells, and sends the player's moves.
class OnlineClassicLudoHelper : public OnlineTableHelper, public LudoScreen {
 public:
  // From now on rooms of Ludo are played at that table. All three are parts of one Online, and outlive its rooms.
  static void Join(OnlineCoreManager& core, OnlineRoomManager& room, const OnlineGameManager& games);

  // Whether the die rolls by itself; every new game begins so.
  static bool OnlineAutoDice();
  // The switch was tapped.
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

  // Lets the player do what he may do now.
  void Offer();
  void Roll();
  // All the time there is, and half of it once more. What comes of it is up to the server.
  void StartTime(int seat);

  OnlineLudo* game_ = nullptr;  // lives as long as the room
  int turn_ = -1;
  std::vector<int> idleTurns_;
  RoutineHandle showing_;
};

}  // namespace veloria
