#pragma once

#include "engine/Component.h"
#include "games/maps/MapInfo.h"

namespace veloria {

class Image;
class TweenScale;

// The picture of the place, such as "Tehran", at whose table the player has chosen to play. It grows on the screen
// while the menu changes to the table.
class MapEnterPanel : public Component {
 public:
  static inline Ref<MapEnterPanel> instance;

  Ref<Image> mapImage;
  Ref<TweenScale> tweenScale;

  void EnterAnimation(const MapInfo& map);

  static void Describe(Type& type);
};

}  // namespace veloria
