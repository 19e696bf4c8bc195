#pragma once

#include <vector>

#include "lobby/MapList.h"
#include "maps/OfflineGameModeInfo.h"

namespace veloria {

class OfflineGameMode;
class Text;

// The list of offline maps.
class OfflineMaps : public MapList {
 public:
  static inline Ref<OfflineMaps> instance;

  // The maps that have a card, and their cards, in the order of the list.
  std::vector<OfflineMapRecord> currentOfflineGameModeInfo;
  std::vector<Ref<OfflineGameMode>> offlineGameMode;

  Ref<Object> offlineGameParent;  // contains the cards of the offline maps
  Ref<Object> enterMapPopUp;      // asks the player before a game that brings no coins
  Ref<Text> mapsCoin;             // shows the player's coins above the list

  // Makes a card for each map in the catalogue that should have one.
  void SetOfflineGameMode();
  // Updates the cards for the player's coins and level.
  void MapActivate();

  // The routine of a map's card, which waits while the player is asked whether to enter.
  RoutineHandle waitPopup;
  bool mapAccept = false;
  void AcceptMapEnter() { mapAccept = true; }

  void Awake() override;
  void Start() override { FollowList(); }
  static void Describe(Type& type);

 protected:
  // Whether the list may open at this map. The map's fee must be a small part of the player's coins, because the start
  // button takes the fee without a question.
  bool Suits(const MapCard& card) const override;
};

}  // namespace veloria
