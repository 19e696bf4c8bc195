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
  Ref<Object> target;  // marks the one of the new maps to which the panel's button leads

  void Init(const Words& name, const Picture& icon, const Picture& look);
  static void Describe(Type& type);
};

}  // namespace veloria
