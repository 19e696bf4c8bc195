#pragma once

#include "lobby/MapCard.h"
#include "maps/OfflineGameModeInfo.h"

namespace veloria {

// The card of an offline map. It leads from a tap to the game.
class OfflineGameMode : public MapCard {
 public:
  // False while a game is being started, so that other cards don't react. Whoever refuses or begins the game sets it to
  // true again.
  static inline bool CanOpenMap = true;

  OfflineMapRecord info;

  void OfflineInit(OfflineMapRecord map);

  const MapInfo& Map() const override { return *info; }
  int Purse() const override;
  void CheckUserEnter() override;
  // Shows a few words about the map.
  void ShowInfo();
  // Starts the game. An interrupted game is continued in the same way.
  void StartMap();

  void Start() override { CanOpenMap = true; }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  Routine CheckForReward();
  void OpenMap();
};

}  // namespace veloria
