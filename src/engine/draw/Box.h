#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// A rounded box, circle or ring with all that the interface puts on one: gradient, border, gloss, lip and shadow.
class Box : public Graphic {
 public:
  Gradient fill;
  Corners radius;
  float inset = 0;  // smaller than the object on all sides; negative: larger

  float borderWidth = 0;  // inwards from the edge
  Gradient border;
  float dash = 0;  // length of the border's dashes; 0: one line

  float lip = 0;  // how far a solid edge shows below, as on raised buttons
  Color lipColor{0, 0, 0, 1};
  float gloss = 0;  // strength of the white shine on the upper part: 0 to 1

  Shadow shadow;
  Shadow glow;

  void Draw(Painter& painter) override;
  static void Describe(Type& type);
};

// A ring of beads around the object's edge that go out one by one: the clock of a seat.
class BeadRing : public Graphic {
 public:
  int count = 32;
  float beadSize = 9;
  Fraction fillAmount = 1;
  Color lit = Color::Hex(0xFFE08A);
  Color last = Color::Hex(0xF0566C);  // when few are left
  Color unlit = Color::Hex(0x2B4A66);
  bool isUrgent = false;  // however many are left

  void Draw(Painter& painter) override;
  static void Describe(Type& type);
};

}  // namespace veloria
