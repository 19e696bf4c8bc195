#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class Translation;

// A thing that a new level has opened.
class UnlockItem : public Component {
 public:
  Ref<Translation> title;
  Ref<Image> iconImage;
  Ref<Image> frame;
  Ref<Object> target;  // a mark on the map that the panel's button opens

  void Init(const Words& name, const Picture& icon, const Picture& look);
  static void Describe(Type& type);
};

}  // namespace veloria
