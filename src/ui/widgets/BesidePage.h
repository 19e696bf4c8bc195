#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// Holds what a wide window shows at both sides of the page. In a window that shows nothing but the page, all of this is
// left out, so that its pictures take no memory there.
class BesidePage : public Visual {
 public:
  // Whether the pictures cover the ground below them. Then they appear much faster than their page does: most pages
  // have the same pictures, and a slow change between two of these would look like a flicker.
  bool covers = false;

  // Whether the window is so wide that one sees more than the page.
  static bool IsSeen();

  void Enclose(DrawOrder& order) override;
  static void Describe(Type& type);
};

}  // namespace veloria
