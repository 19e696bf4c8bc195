#pragma once

#include <vector>

#include "engine/Component.h"
#include "lobby/OfflineGameModeInfo.h"

namespace veloria {

class OfflineGameMode;
class SnapScrollHelper;
class Text;

// The offline maps and their cards, as part of UIManager.
class OfflineMaps {
 public:
  // Every map of the catalogue, by its index.
  std::vector<OfflineMapRecord> offlineGameModeInfo;
  // The maps that have a card, and these cards, in the order of the list.
  std::vector<OfflineMapRecord> currentOfflineGameModeInfo;
  std::vector<Ref<OfflineGameMode>> offlineGameMode;

  Ref<Object> offlineGameParent;  // holds the cards
  Ref<Object> notEnoughMoney;     // says that the player can't pay
  Ref<Object> notEnoughTickets;
  Ref<Object> enterMapPopUp;  // asks before a game that pays no coins
  // The snapping lists of maps: offline, online.
  std::vector<Ref<SnapScrollHelper>> snapScrollHelpers;

  Ref<Text> mapsCoin;  // the player's coins above the list

  void SetOfflineGameMode();
  // Enters the map whose card is in the middle.
  void StartPresentMap();

  static void Describe(Type& type);
};

}  // namespace veloria
