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
  // What is seen in only one of the two arrangements: the first or the second.
  std::vector<Ref<Opacity>> before;
  std::vector<Ref<Opacity>> after;

  // Shows the page somewhere between its two arrangements: 0 is the first, 1 the second.
  void Show(float part) {
    Place(part);
    Fade(part);
  }
  void Place(float part);
  void Fade(float part);
  static void Describe(Type& type);

 private:
  // An object that moves between the two arrangements, with its place in the second one, as it is in Persian.
  struct Moved {
    Ref<Object> thing;
    Vec2 place, sizeDelta;
  };
  std::vector<Moved> moved_;
};

}  // namespace veloria
