#pragma once

#include <vector>

#include "engine/Fields.h"

namespace veloria {

// Tells how a value changes while time goes from 0 to 1. A curve is a named ease, or has keys with smooth lines between
// them. Scene files write "ease-out" or "0:0 0.4:1.2 1:1". Before its beginning and after its end a curve keeps its
// outermost value.
class Curve {
 public:
  enum class Ease { Linear, In, Out, InOut, Overshoot };

  Curve(Ease ease = Ease::InOut) : ease_(ease) {}
  // Makes a curve from keys. Each key is a pair of time and value; they are given in the order of time.
  explicit Curve(std::vector<Vec2> keys) : keys_(std::move(keys)) {}

  float Evaluate(float time) const;

 private:
  Ease ease_ = Ease::Linear;
  std::vector<Vec2> keys_;
};

void ReadField(const FieldContext& context, const std::string* text, Curve& value);

}  // namespace veloria
