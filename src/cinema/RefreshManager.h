#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class ScrollRect;

// Loads the cinema's content again when the player pulls the cinema's page down far enough. A ring shows how far the
// page was pulled.
class RefreshManager : public Component {
 public:
  Ref<Image> ring;
  // How far the player must pull the page down to fill the ring and load the cinema's content again.
  float maxValue = 100;
  Ref<ScrollRect> scrollRect;

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Refresh();
  void CheckRefresh();
};

}  // namespace veloria
