#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// Offers to go on with an offline game that was interrupted.
class OfflineUIHelper : public Component {
 public:
  static inline Ref<OfflineUIHelper> instance;

  Ref<Object> rejoinPanel;

  // Opens the list of offline maps, and asks whether to go on with an interrupted game, if there is one.
  void CheckRejoin();
  // Asks whether to go on with an interrupted game; false when there is none. A game that can't be read is forgotten.
  bool AsksToRejoin();
  // Called when the player has answered whether to go on with the interrupted game; a no gives that game up.
  void RejoinToOldRoom(bool rejoin);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

// The question whether to go on with an interrupted game. The back key closes it and leaves the game as it was.
class RejoinPanel : public Component, public BackListener {
 public:
  Ref<Object> feeIsLost;  // the word that giving up costs the fee

  void OnBack() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
