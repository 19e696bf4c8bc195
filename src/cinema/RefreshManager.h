#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class ScrollRect;

// Reads the cinema's feed again when the player pulls the page down far enough. A ring shows how far the page was
// pulled.
class RefreshManager : public Component {
 public:
  Ref<Image> ring;
  float maxValue = 100;  // the pull at which the ring is full
  Ref<ScrollRect> scrollRect;

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Refresh();
  void CheckRefresh();
};

}  // namespace veloria
