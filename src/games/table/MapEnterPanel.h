#pragma once

#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class Image;
class TweenScale;

// The picture of the chosen map, which grows on the screen while the menu changes to the game table.
class MapEnterPanel : public Component {
 public:
  static inline Ref<MapEnterPanel> instance;

  Ref<Image> mapImage;
  Ref<TweenScale> tweenScale;

  void EnterAnimation(const MapInfo& map);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
