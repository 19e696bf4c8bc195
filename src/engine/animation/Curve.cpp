/*
 * Works out the value of a curve at a given time, and reads curves from text. If a curve has keys,
 * they alone decide and the ease is ignored. Reading tries the names of eases first, and takes any
 * other text as a list of keys.
 */
#include "engine/animation/Curve.h"

#include <sstream>

namespace veloria {

namespace {

// The slope of the curve at one of its keys, the points through which it goes. The slope makes the curve smooth, and is
// 0 at peaks and valleys, so that the curve doesn't go beyond them.
float Slope(const std::vector<Vec2>& keys, std::size_t i) {
  if (i == 0 || i + 1 == keys.size()) return 0;
  const float before = keys[i].y - keys[i - 1].y;
  const float after = keys[i + 1].y - keys[i].y;
  // For the values 0.9, 1.03 and 1 the product is 0.13 * -0.03, so the middle key is a peak. A
  // level stretch beside the key gives 0 as well.
  if (before * after <= 0) return 0;
  return (keys[i + 1].y - keys[i - 1].y) / (keys[i + 1].x - keys[i - 1].x);
}

}  // namespace

float Curve::Evaluate(float time) const {
  if (!keys_.empty()) {
    if (time <= keys_.front().x) return keys_.front().y;
    for (std::size_t i = 1; i < keys_.size(); ++i) {
      // Skips to the first key that lies after the time, so the time falls between it and the key
      // before.
      if (time >= keys_[i].x) continue;
      const float width = keys_[i].x - keys_[i - 1].x;
      const float t = (time - keys_[i - 1].x) / width;
      const float t2 = t * t;
      const float t3 = t2 * t;
      // This is a cubic Hermite curve. The slopes are multiplied by the width because t runs from
      // 0 to 1 between any two keys. With keys 0:0 and 1:1 both slopes are 0, and t = 0.25 gives
      // 0.15625.
      return (2 * t3 - 3 * t2 + 1) * keys_[i - 1].y + (t3 - 2 * t2 + t) * width * Slope(keys_, i - 1) +
             (3 * t2 - 2 * t3) * keys_[i].y + (t3 - t2) * width * Slope(keys_, i);
    }
    return keys_.back().y;
  }
  const float t = Clamp01(time);
  const float left = 1 - t;
  switch (ease_) {
    case Ease::Linear:
      return t;
    case Ease::In:
      return t * t;
    case Ease::Out:
      return 1 - left * left;
    case Ease::InOut:
      return t * t * (3 - 2 * t);
    case Ease::Overshoot:
      // Passes 1 once left is below 1.7 / 2.7: at t = 0.6 the result is about 1.1, and at t = 1 it
      // is 1 again.
      return 1 - left * left * (2.7f * left - 1.7f);
  }
  return t;
}

void ReadField(const FieldContext& context, const std::string* text, Curve& value) {
  if (!text) return;
  static const std::pair<const char*, Curve::Ease> names[] = {{"linear", Curve::Ease::Linear},
                                                              {"ease-in", Curve::Ease::In},
                                                              {"ease-out", Curve::Ease::Out},
                                                              {"ease-in-out", Curve::Ease::InOut},
                                                              {"overshoot", Curve::Ease::Overshoot}};
  for (const auto& [name, ease] : names) {
    if (*text == name) {
      value = ease;
      return;
    }
  }
  std::vector<Vec2> keys;
  std::istringstream stream(*text);
  for (std::string key; stream >> key;) {
    const std::size_t colon = key.find(':');
    if (colon == std::string::npos) context.Fail("\"" + *text + "\" should be an ease or keys such as 0:0 1:1");
    const std::string time = key.substr(0, colon);
    const std::string number = key.substr(colon + 1);
    Vec2& made = keys.emplace_back();
    ReadField(context, &time, made.x);
    ReadField(context, &number, made.y);
    // Evaluate divides by the time between two keys, so equal times must not get through.
    if (keys.size() > 1 && made.x <= keys[keys.size() - 2].x) context.Fail("the keys of a curve must rise in time");
  }
  if (keys.empty()) context.Fail("a curve needs keys");
  value = Curve(std::move(keys));
}

}  // namespace veloria
