#pragma once

#include <string>

#include "engine/draw/Graphic.h"

namespace veloria {

// Hides all parts of this object's children that lie outside its own rectangle.
class Mask : public Visual {
 public:
  Corners radius;
  // How far the children fade out at the edges of the rectangle. Scene files call this `fadeSides`, as in
  // fadeSides="left right".
  EdgeFade fade;

  void Enclose(DrawOrder& order) override;
  static void Describe(Type& type);
};

// Makes an object and everything below it transparent, and can make them ignore touches.
class Opacity : public Visual {
 public:
  float value = 1;
  bool takesTouches = true;

  void Enter(DrawOrder& order) override;
  static void Describe(Type& type);
};

// Lets an object fade out for a moment after it was hidden. For all other code the object is hidden at once.
class FadeOut : public Visual {
 public:
  float duration = 0.16f;
  // Whether the object is a page. When a page is hidden because another one opens, it doesn't fade out, but stays
  // visible below the new page until that covers it.
  bool isPage = false;

  void Enter(DrawOrder& order) override;
  bool Lingers() const override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(Type& type);

 private:
  static inline double newPageAt_ = -1;
  double hiddenAt_ = -1;
};

// Puts an object and everything below it into a drawing order of its own. Higher layers are drawn above lower ones, and
// within a layer higher orders above lower ones. Objects without a layer belong to "Default" with order 0.
class SortingLayer : public Visual {
 public:
  std::string layer = "Default";
  int order = 0;

  void Enter(DrawOrder& order) override;
  static void Describe(Type& type);
};

}  // namespace veloria
