#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class Translation;

// A map or another thing that a new player level has made available.
class UnlockItem : public Component {
 public:
  Ref<Translation> title;
  Ref<Image> iconImage;
  Ref<Image> frame;
  Ref<Object> target;  // a mark on the map to which the button of the window leads, shown if there are several new maps

  void Init(const Words& name, const Picture& icon, const Picture& look);
  static void Describe(Type& type);
};

}  // namespace veloria
