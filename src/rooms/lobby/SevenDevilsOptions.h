#pragma once

#include "engine/Component.h"

namespace veloria {

class Toggle;
struct OnlineGameModeInfo;

// Switches for developers in the online lobby. They change the settings of the maps for the card games Zeviz Izevad and
// Uno, for tests.
class SevenDevilsOptions : public Component {
 public:
  static inline Ref<SevenDevilsOptions> instance;

  Ref<Toggle> isTest;
  Ref<Toggle> vip;
  Ref<Toggle> isRevavIzodaroRoom;
  Ref<Toggle> haveVisitor;
  Ref<Toggle> startRoomManually;

  // Called when a developer taps the switch for the test server. The next connection then goes to the chosen server.
  void OnclickServerCheck();
  // Changes the map's settings as the developer's switches say, if Zeviz Izevad or Uno is played on it.
  void Apply(OnlineGameModeInfo& map) const;

  static void Describe(Type& type);
};

}  // namespace veloria
