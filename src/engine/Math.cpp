/*
 * Computes rotations, transforms and smoothed motion from the values passed in. Euler angles in
 * degrees become quaternions, and a position, quaternion and scale become a matrix whose axes
 * carry both turn and scale. In products of rotations or matrices the right-hand one takes effect
 * first. The rotation formulas count on quaternions of length 1.
 */
#include "engine/Math.h"

#include <numbers>

namespace veloria {

namespace {

constexpr float degree = std::numbers::pi_v<float> / 180;

Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

Quaternion Quaternion::FromEuler(Vec3 degrees) {
  const auto about = [](Vec3 axis, float angle) {
    const float half = angle * degree / 2;
    const float s = std::sin(half);
    return Quaternion{axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
  };
  if (degrees.x == 0 && degrees.y == 0) return about({0, 0, 1}, degrees.z);
  return about({0, 1, 0}, degrees.y) * about({1, 0, 0}, degrees.x) * about({0, 0, 1}, degrees.z);
}

Vec3 Quaternion::ToEuler() const {
  // Rounding can push the sine slightly past 1, where asin would give NaN.
  const float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
  const auto positive = [](float radians) {
    const float degrees = radians / degree;
    // Negative angles become positive, so -90 turns into 270, but a tiny negative left by rounding
    // becomes 0 instead of nearly 360.
    return degrees < -0.0001f ? degrees + 360 : std::max(degrees, 0.0f);
  };
  // With x near 90 or -90 degrees, y and z turn about the same axis and can't be told apart, so y
  // gets the whole turn and z is 0.
  if (std::abs(sinX) > 0.99999f) {
    return {positive(std::asin(sinX)), positive(std::atan2(-2 * (x * z - w * y), 1 - 2 * (y * y + z * z))), 0};
  }
  return {positive(std::asin(sinX)), positive(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))),
          positive(std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)))};
}

Quaternion Quaternion::operator*(const Quaternion& o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
          w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vec3 Quaternion::operator*(Vec3 point) const {
  const Vec3 axis{x, y, z};
  const Vec3 twice = Cross(axis, point) * 2;
  return point + twice * w + Cross(axis, twice);
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float part) {
  part = Clamp01(part);
  float cosine = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
  // q and -q are the same rotation, so flipping the sign for a negative cosine picks the shorter
  // way.
  const float sign = cosine < 0 ? -1.0f : 1.0f;
  cosine *= sign;
  float a = 1 - part;
  float b = part;
  // For almost equal rotations sin(angle) is near 0, so the linear weights stay, and the last step
  // restores length 1.
  if (cosine < 0.9995f) {
    const float angle = std::acos(cosine);
    a = std::sin(a * angle) / std::sin(angle);
    b = std::sin(b * angle) / std::sin(angle);
  }
  b *= sign;
  const Quaternion q{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b};
  const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Matrix Matrix::From(Vec3 position, const Quaternion& rotation, Vec3 scale) {
  if (rotation == Quaternion{}) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
  return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
}

Matrix Matrix::operator*(const Matrix& inner) const {
  const auto turn = [this](Vec3 v) { return right * v.x + up * v.y + forward * v.z; };
  return {turn(inner.right), turn(inner.up), turn(inner.forward), *this * inner.origin};
}

Matrix Matrix::Inverse() const {
  const Vec3 a = Cross(up, forward);
  const Vec3 b = Cross(forward, right);
  const Vec3 c = Cross(right, up);
  const float determinant = Dot(right, a);
  if (determinant == 0) return {{}, {}, {}, {}};
  const float f = 1 / determinant;
  // The cross products divided by the determinant are the rows of the inverse, so each axis takes
  // one component from a, b and c. The origin stays zero here, so `turn * origin` turns without
  // moving.
  const Matrix turn{Vec3{a.x, b.x, c.x} * f, Vec3{a.y, b.y, c.y} * f, Vec3{a.z, b.z, c.z} * f, {}};
  return {turn.right, turn.up, turn.forward, (turn * origin) * -1};
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime) {
  if (deltaTime <= 0) return current;
  const float omega = 2 / std::max(0.0001f, smoothTime);
  const float x = omega * deltaTime;
  // Approximates exp(-x) for a spring that settles without swinging. From 0 to 10 at rest, with
  // smoothTime 1 and deltaTime 0.5, x is 1, decay about 0.368, push -10, and the result about
  // 2.63.
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const float change = current - target;
  const float push = (velocity + omega * change) * deltaTime;
  velocity = (velocity - omega * push) * decay;
  const float result = target + (change + push) * decay;
  // Stops at the target value if the next step would go beyond it.
  if ((target - current > 0) == (result > target)) {
    velocity = 0;
    return target;
  }
  return result;
}

Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float deltaTime) {
  return {SmoothDamp(current.x, target.x, velocity.x, smoothTime, deltaTime),
          SmoothDamp(current.y, target.y, velocity.y, smoothTime, deltaTime)};
}

}  // namespace veloria
