#pragma once

#include "games/maps/OfflineGameModeInfo.h"
#include "rooms/lobby/MapCard.h"

namespace veloria {

// The card of a map for offline games. When the player taps it, a game begins on this map.
class OfflineGameMode : public MapCard {
 public:
  // Whether the player can start a game by tapping a card. This is false while a game is already being started.
  static inline bool CanOpenMap = true;

  OfflineMapRecord info;

  void OfflineInit(OfflineMapRecord map);

  const MapInfo& Map() const override { return *info; }
  int Balance() const override;
  void CheckUserEnter() override;
  // Shows a short description of this game map, or says that it is closed.
  void ShowInfo();
  // Starts an offline game on this map, or continues one that was interrupted.
  void StartMap();

  void Start() override { CanOpenMap = true; }
  static void Describe(Type& type);

 private:
  Routine CheckForReward();
  void OpenMap();
};

}  // namespace veloria
