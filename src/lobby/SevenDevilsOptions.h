#pragma once

#include "engine/Component.h"

namespace veloria {

class Toggle;
struct OnlineGameModeInfo;

// Lets developers play Zeviz Izevad and Uno at other tables than the catalogue says.
class SevenDevilsOptions : public Component {
 public:
  static inline Ref<SevenDevilsOptions> Instance;

  Ref<Toggle> isTest;
  Ref<Toggle> vip;
  Ref<Toggle> isRevavIzodaroRoom;
  Ref<Toggle> haveVisitor;
  Ref<Toggle> startRoomManually;

  // The next connection goes to the test server, or no longer.
  void OnclickServerCheck();
  // Its switches take the place of the map's, if it is one of these games.
  void Apply(OnlineGameModeInfo& map) const;

  void Awake() override { Instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
