#pragma once

#include <vector>

#include "lobby/MapList.h"
#include "maps/OfflineGameModeInfo.h"

namespace veloria {

class OfflineGameMode;
class Text;

// The list of the offline maps' cards.
class OfflineMaps : public MapList {
 public:
  static inline Ref<OfflineMaps> instance;

  // The maps that have a card, and these cards, in the order of the list.
  std::vector<OfflineMapRecord> currentOfflineGameModeInfo;
  std::vector<Ref<OfflineGameMode>> offlineGameMode;

  Ref<Object> offlineGameParent;  // holds the cards
  Ref<Object> enterMapPopUp;      // asks before a game that pays no coins
  Ref<Text> mapsCoin;             // the player's coins above the list

  // Makes a card for every map of the catalogue that has one.
  void SetOfflineGameMode();
  // Brings the cards in line with the player's coins and level: fees that are too high are red, locks open.
  void MapActivate();

  // The way from a map's card to its game waits here, for as long as the player is asked whether to enter.
  RoutineHandle waitPopup;
  bool mapAccept = false;
  void AcceptMapEnter() { mapAccept = true; }

  void Awake() override;
  void Start() override { FollowList(); }
  static void Describe(Type& type);

 protected:
  // At home the start key takes the fee without a question. So it is a small part of what the player has.
  bool Suits(const MapCard& card) const override;
};

}  // namespace veloria
