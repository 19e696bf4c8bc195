#pragma once

#include "engine/Component.h"

namespace veloria {

// The star that marks the open page in the bar at the bottom. Each page has a star of its own. When a page opens, its
// star slides to its place from that of the last page's star. The component belongs to what slides, which covers its
// parent object; this one stays in place.
class SlidingStar : public Component {
 public:
  void OnEnable() override;
  void Animate() override;

 private:
  static inline Ref<Object> last_;  // the place of the star that was shown last
  float away_ = 0;
  float part_ = 1;  // how much of its way the star has done, from 0 to 1
};

}  // namespace veloria
