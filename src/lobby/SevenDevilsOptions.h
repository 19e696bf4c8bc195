#pragma once

#include "engine/Component.h"

namespace veloria {

class Toggle;
struct OnlineGameModeInfo;

// Settings for developers, by which they can play Zeviz Izevad and Uno at other tables than the catalogue of maps says.
class SevenDevilsOptions : public Component {
 public:
  static inline Ref<SevenDevilsOptions> Instance;

  Ref<Toggle> isTest;
  Ref<Toggle> vip;
  Ref<Toggle> isRevavIzodaroRoom;
  Ref<Toggle> haveVisitor;
  Ref<Toggle> startRoomManually;

  // Decides whether the next connection goes to the test server.
  void OnclickServerCheck();
  // Changes a map's settings as the switches say, if it is a map of one of these games.
  void Apply(OnlineGameModeInfo& map) const;

  void Awake() override { Instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
