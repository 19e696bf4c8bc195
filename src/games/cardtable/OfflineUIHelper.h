#pragma once

#include "engine/Component.h"

namespace veloria {

// Offers to go on with an interrupted game against computer players.
class OfflineUIHelper : public Component {
 public:
  static inline Ref<OfflineUIHelper> instance;

  Ref<Object> rejoinPanel;

  // Opens the offline maps, and the question if there is a game to go on with. One that can't be read is forgotten.
  void CheckRejoin();
  // The player's answer; no gives the game up.
  void RejoinToOldRoom(bool rejoin);

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  void LongRejoin();
};

}  // namespace veloria
