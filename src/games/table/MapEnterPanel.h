#pragma once

#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class Image;
class TweenScale;

// The map's picture, which grows over the change from the menus to its table.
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
