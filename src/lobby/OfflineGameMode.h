#pragma once

#include "lobby/MapCard.h"
#include "maps/OfflineGameModeInfo.h"

namespace veloria {

// The card of one offline map, and the way from a tap to the game.
class OfflineGameMode : public MapCard {
 public:
  // False while a start is on its way; no other card then reacts. Whoever refuses or begins the game sets it again.
  static inline bool CanOpenMap = true;

  OfflineMapRecord info;

  void OfflineInit(OfflineMapRecord map);

  const MapInfo& Map() const override { return *info; }
  int Purse() const override;
  void CheckUserEnter() override;
  // A few words about the map.
  void ShowInfo();
  // The way into the game, also taken by an interrupted one.
  void StartMap();

  void Start() override { CanOpenMap = true; }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  Routine CheckForReward();
  void OpenMap();
};

}  // namespace veloria
