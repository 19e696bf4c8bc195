#pragma once

#include "engine/Component.h"
#include "online/ludo/OnlineLudo.h"

namespace veloria {

class ClassicLudoManager;
class OnlineGameManager;

// Ludo with people, at the same table as at home: shows what the room tells, and sends the player's moves.
class OnlineClassicLudoHelper : public Component, public LudoScreen {
 public:
  // From now on rooms of Ludo are played at that table. All three are parts of one Online, and outlive its rooms.
  static void Join(const OnlineCoreManager& core, OnlineRoomManager& room, const OnlineGameManager& games);

  // Whether the die rolls by itself; every new game begins so.
  static bool OnlineAutoDice();
  // The switch was tapped.
  void OnClickAutoDice(bool isOn);

  // --- What the room tells ---
  void Begin(const LudoScreen::Start& start, Turn turn) override;
  void Show(const rules::ludo::Game& game, const rules::ludo::Events& events, Turn turn) override;
  void ChangeTurn(int seat, Turn turn) override;
  void SetNotPlayCounterRemaining(const std::vector<int>& turns) override;
  void End(const TableResult& result, Turn turn) override;
  void Clear() override;

  void Awake() override;
  static void Describe(Type& type);

 private:
  ClassicLudoManager& Table() const;
  void SeatPlayers(const LudoScreen::Start& start);
  Routine Open(Turn turn);
  Routine ShowAll(rules::ludo::Game game, rules::ludo::Events events, Turn turn);
  Routine PassDice(int seat, Turn turn);
  Routine Finish(TableResult result, Turn turn);

  // Lets the player do what he may do now.
  void Offer();
  void Roll();
  // The ring of whoever is on turn empties, and once more in half the time. What comes of it is up to the server.
  Routine RunTime(int seat);
  void StartTime(int seat);
  void StopTime();

  const OnlineCoreManager* core_ = nullptr;
  const OnlineGameManager* games_ = nullptr;
  OnlineRoomManager* room_ = nullptr;
  OnlineLudo* game_ = nullptr;  // lives as long as the room
  int turn_ = -1;
  std::vector<int> idleTurns_;
  RoutineHandle showing_;
  RoutineHandle time_;
};

}  // namespace veloria
