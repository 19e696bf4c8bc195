#pragma once

#include "engine/draw/Graphic.h"

namespace veloria {

// A rounded box, circle or ring, with all decorations that the interface uses: gradient, border, gloss, raised lower
// edge and shadow.
class Box : public Graphic {
 public:
  Gradient fill;
  Corners radius;
  // How much smaller the drawn box is than its object on all sides; a negative inset makes the box larger.
  float inset = 0;

  float borderWidth = 0;  // the thickness of the box's border, measured from the box's edge to the inside
  Gradient border;
  float dash = 0;  // the length of the dashes in the box's border; 0 stands for a solid line

  float lip = 0;  // how far a solid edge shows below the box, as on raised buttons
  Color lipColor{0, 0, 0, 1};
  float gloss = 0;  // the strength of the white shine on the upper part of the box, from 0 to 1

  Shadow shadow;
  Shadow glow;

  void Draw(Painter& painter) override;
  static void Describe(Type& type);
};

// A ring of beads around an object's edge. The beads go out one by one, and show the time that a player has left.
class BeadRing : public Graphic {
 public:
  int count = 32;
  float beadSize = 9;
  Fraction fillAmount = 1;
  Color lit = Color::Hex(0xFFE08A);
  // In the ring of beads that shows the time left: the beads' colour when little time is left.
  Color last = Color::Hex(0xF0566C);
  Color unlit = Color::Hex(0x2B4A66);
  // In the ring of beads that shows the time left: whether all lit beads have the colour `last`, however many they are.
  bool isUrgent = false;
  // The bead on which a white light stands, counted clockwise from the top. The light has a tail: the beads behind it
  // glow, too. -1 stands for no light.
  int light = -1;
  static constexpr int tail = 10;  // how many beads the light and its tail take

  void Draw(Painter& painter) override;
  static void Describe(Type& type);
};

}  // namespace veloria
