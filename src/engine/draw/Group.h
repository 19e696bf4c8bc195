#pragma once

#include <string>

#include "engine/draw/Graphic.h"

namespace veloria {

// Hides all of its children that lies outside this object's rectangle.
class Mask : public Visual {
 public:
  Corners radius;
  EdgeFade fade;  // `fadeSides="left right"` in scene files

  void Enclose(DrawOrder& order) override;
  static void Describe(Type& type);
};

// Fades an object with all that is below it, and can keep touches from it.
class Opacity : public Visual {
 public:
  float value = 1;
  bool takesTouches = true;

  void Enter(DrawOrder& order) override;
  static void Describe(Type& type);
};

// Lets an object that has been hidden fade for a moment. For everybody else it is gone at once.
class FadeOut : public Visual {
 public:
  float duration = 0.16f;
  // When another page comes in the same moment, it stays whole below that one instead, until it is covered.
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

// Takes an object with all that is below it out of the tree's order: higher layers are drawn above lower ones, then
// higher orders; all that has no layer is in "Default" with order 0.
class SortingLayer : public Visual {
 public:
  std::string layer = "Default";
  int order = 0;

  void Enter(DrawOrder& order) override;
  static void Describe(Type& type);
};

}  // namespace veloria
