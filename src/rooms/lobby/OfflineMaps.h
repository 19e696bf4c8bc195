#pragma once

#include <vector>

#include "games/maps/OfflineGameModeInfo.h"
#include "rooms/lobby/MapList.h"

namespace veloria {

class OfflineGameMode;

// The list of the game maps for offline games.
class OfflineMaps : public MapList {
 public:
  static inline Ref<OfflineMaps> instance;

  // The maps that the list shows, and the cards on which it shows them, in the same order.
  std::vector<OfflineMapRecord> currentOfflineGameModeInfo;
  std::vector<Ref<OfflineGameMode>> offlineGameMode;

  Ref<Object> offlineGameParent;  // contains the cards of the offline maps
  // The popup that asks whether the player really wants to play a game that brings no coins.
  Ref<Object> enterMapPopUp;

  // Makes a card for each offline map that the configuration doesn't hide.
  void SetOfflineGameMode();
  // Updates the maps' cards in the list after the player's coins or level have changed.
  void MapActivate();

  // The routine that runs when the player taps a map's card. It may first ask whether they really want to play, and
  // wait for the answer.
  RoutineHandle waitPopup;
  bool mapAccept = false;
  void AcceptMapEnter() { mapAccept = true; }

  void Awake() override;
  void Start() override { FollowList(); }
  static void Describe(Type& type);
};

}  // namespace veloria
