#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Opacity;

// Two ways in which a page may stand. Things have the places of the second one; those of the first are written in the
// hidden group `early`, under the same names.
class Arrangement : public Component {
 public:
  Ref<Object> early;
  // What is seen in only one of them.
  std::vector<Ref<Opacity>> before;
  std::vector<Ref<Opacity>> after;

  // From the first, 0, to the second, 1.
  void Show(float part) {
    Place(part);
    Fade(part);
  }
  void Place(float part);
  void Fade(float part);
  static void Describe(Type& type);

 private:
  // A thing, and where it belongs in the end, as Persian reads.
  struct Moved {
    Ref<Object> thing;
    Vec2 place, sizeDelta;
  };
  std::vector<Moved> moved_;
};

}  // namespace veloria
