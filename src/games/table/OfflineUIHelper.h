#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// Offers to go on with an offline game that was interrupted.
class OfflineUIHelper : public Component {
 public:
  static inline Ref<OfflineUIHelper> instance;

  Ref<Object> rejoinPanel;

  // Opens the offline maps, and asks the question if there is a game to go on with.
  void CheckRejoin();
  // Asks whether to go on, if there is such a game. A game that can't be read is forgotten.
  bool AsksToRejoin();
  // The player has answered; no gives the game up.
  void RejoinToOldRoom(bool rejoin);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

// Lies on the question whether to go on. The back key closes the question and leaves the game as it was.
class RejoinPanel : public Component, public BackListener {
 public:
  Ref<Object> feeIsLost;  // the word that giving up costs the fee

  void OnBack() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
