#pragma once

#include <vector>

#include "engine/Fields.h"

namespace veloria {

// How a value goes from 0 to 1 while time does: a named ease, or keys with smooth ways between them. Scene files write
// "ease-out" or "0:0 0.4:1.2 1:1". Beyond its ends a curve stays at them.
class Curve {
 public:
  enum class Ease { Linear, In, Out, InOut, Overshoot };

  Curve(Ease ease = Ease::InOut) : ease_(ease) {}
  // (time, value) pairs in the order of time.
  explicit Curve(std::vector<Vec2> keys) : keys_(std::move(keys)) {}

  float Evaluate(float time) const;

 private:
  Ease ease_ = Ease::Linear;
  std::vector<Vec2> keys_;
};

void ReadField(const FieldContext& context, const std::string* text, Curve& value);

}  // namespace veloria
