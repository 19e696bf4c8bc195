#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Opacity;

// Two arrangements of the same page. The objects on the page have the places of the second one; their places in the
// first are written in the hidden group `early`, under the same names.
class Arrangement : public Component {
 public:
  Ref<Object> early;
  // What is seen in only one of the two.
  std::vector<Ref<Opacity>> before;
  std::vector<Ref<Opacity>> after;

  // Shows the page between the first arrangement, 0, and the second, 1.
  void Show(float part) {
    Place(part);
    Fade(part);
  }
  void Place(float part);
  void Fade(float part);
  static void Describe(Type& type);

 private:
  // An object, and the place where it belongs in the end, as it is in Persian.
  struct Moved {
    Ref<Object> thing;
    Vec2 place, sizeDelta;
  };
  std::vector<Moved> moved_;
};

}  // namespace veloria
