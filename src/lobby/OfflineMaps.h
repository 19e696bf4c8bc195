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

  Ref<Object> offlineGameParent;  // holds the cards
  Ref<Object> enterMapPopUp;      // asks before a game that brings no coins
  Ref<Text> mapsCoin;             // shows the player's coins above the list

  // Makes a card for each map in the catalogue that should have one.
  void SetOfflineGameMode();
  // Updates the cards for the player's coins and level.
  void MapActivate();

  // The routine of a card that waits here while the player is asked whether to enter.
  RoutineHandle waitPopup;
  bool mapAccept = false;
  void AcceptMapEnter() { mapAccept = true; }

  void Awake() override;
  void Start() override { FollowList(); }
  static void Describe(Type& type);

 protected:
  // Whether the list may open at this map. Its fee must be a small part of the player's coins, because the start button
  // takes it without a question.
  bool Suits(const MapCard& card) const override;
};

}  // namespace veloria
