#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Opacity;

// Lets a page change between two layouts. The objects on the page have their positions in the second layout. The hidden
// group `early` holds objects of the same names at their positions in the first layout.
class Arrangement : public Component {
 public:
  Ref<Object> early;
  // Objects that are visible in only one of the page's two layouts: the first or the second.
  std::vector<Ref<Opacity>> before;
  std::vector<Ref<Opacity>> after;

  // Shows the page between its two layouts: 0 is the first layout, 1 the second, and values between them are steps of
  // the animation.
  void Show(float part) {
    Place(part);
    Fade(part);
  }
  void Place(float part);
  void Fade(float part);
  static void Describe(Type& type);

 private:
  // An object that moves between the page's two layouts, with its position in the second one, as stored for Persian.
  struct Moved {
    Ref<Object> thing;
    Vec2 place, sizeDelta;
  };
  std::vector<Moved> moved_;
};

}  // namespace veloria
