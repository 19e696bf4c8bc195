#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class Translation;

// One entry of the window that shows what the player's new level has made available, such as new maps.
class UnlockItem : public Component {
 public:
  Ref<Translation> title;
  Ref<Image> iconImage;
  Ref<Image> frame;
  Ref<Image> gameSign;
  Ref<Object> target;  // if the window has several entries, marks the one to which the window's button leads

  void Init(const Words& name, const Picture& icon, const Picture& look, const Picture& game);
  static void Describe(Type& type);
};

}  // namespace veloria
