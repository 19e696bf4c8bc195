#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// Offers to go on with an interrupted game against computer players.
class OfflineUIHelper : public Component {
 public:
  static inline Ref<OfflineUIHelper> instance;

  Ref<Object> rejoinPanel;

  // Opens the offline maps, and the question if there is a game to go on with.
  void CheckRejoin();
  // Asks, if there is such a game. One that can't be read is forgotten.
  bool AsksToRejoin();
  // The player's answer; no gives the game up.
  void RejoinToOldRoom(bool rejoin);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

// Lies on the question. The back key leaves it open, and the game as it is.
class RejoinPanel : public Component, public BackListener {
 public:
  Ref<Object> feeIsLost;  // the word that giving up costs the fee

  void OnBack() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
