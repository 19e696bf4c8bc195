#pragma once

#include <string>

#include "engine/Fields.h"
#include "engine/Math.h"

namespace veloria {

// A colour gradient from top to bottom, with three colours.
struct Gradient {
  Color top;
  Color middle;
  Color bottom;

  constexpr Gradient() = default;
  constexpr Gradient(Color color) : top(color), middle(color), bottom(color) {}
  constexpr Gradient(Color top, Color bottom) : top(top), middle(Lerp(top, bottom, 0.5f)), bottom(bottom) {}
  constexpr Gradient(Color top, Color middle, Color bottom) : top(top), middle(middle), bottom(bottom) {}
  constexpr bool operator==(const Gradient&) const = default;
};

// The radius of each corner. A radius that is too large becomes half of the shorter side, so 999 makes a pill or a
// circle.
struct Corners {
  float topLeft = 0;
  float topRight = 0;
  float bottomRight = 0;
  float bottomLeft = 0;

  constexpr Corners() = default;
  constexpr Corners(float radius) : Corners(radius, radius, radius, radius) {}
  constexpr Corners(float topLeft, float topRight, float bottomRight, float bottomLeft)
      : topLeft(topLeft), topRight(topRight), bottomRight(bottomRight), bottomLeft(bottomLeft) {}
  constexpr bool operator==(const Corners&) const = default;
};

// Lets the content of a list or picture fade out towards two opposite edges: left and right, or bottom and top.
struct EdgeFade {
  float low = 0;  // the length over which a list or picture fades out at its left or lower edge
  float high = 0;
  bool isUpright = true;
};

// A blurred copy of a shape that is drawn below it. If the copy is dark and lower, it is a shadow, and if it is bright,
// a glow. A transparent colour means that there is none.
struct Shadow {
  Color color{0, 0, 0, 0};
  Vec2 offset;
  float blur = 0;
  float spread = 0;  // how much larger than the shape its shadow or glow is
};

// A number that is always kept between 0 and 1.
class Fraction {
 public:
  constexpr Fraction(float value) : value_(Clamp01(value)) {}
  constexpr operator float() const { return value_; }
  constexpr Fraction& operator+=(float change) { return *this = value_ + change; }
  constexpr Fraction& operator-=(float change) { return *this = value_ - change; }

 private:
  float value_;
};

// These functions read values from scene files. A gradient is written as one to three colours: "#FFF3BF > #F8CB52 >
// #D98A1F". Rounded corners are written as one or four radii: "26 26 8 26". A shadow is written as "#00000080 0 7 blur
// 12 spread 2", where the first two numbers point right and down, and only the colour is required.
void ReadField(const FieldContext& context, const std::string* text, Gradient& value);
void ReadField(const FieldContext& context, const std::string* text, Corners& value);
void ReadField(const FieldContext& context, const std::string* text, Shadow& value);
void ReadField(const FieldContext& context, const std::string* text, Fraction& value);

}  // namespace veloria
