#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class ScrollRect;

// Whoever pulls the page down far enough gets everything anew. A ring shows how far it is.
class RefreshManager : public Component {
 public:
  Ref<Image> ring;
  float maxValue = 100;  // the pull that fills it
  Ref<ScrollRect> scrollRect;

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Refresh();
  void CheckRefresh();
};

}  // namespace veloria
