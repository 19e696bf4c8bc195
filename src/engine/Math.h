#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace veloria {

// A point or size on the canvas. The canvas has 720 x 1280 units, (0, 0) is its middle, and y points upward.
struct Vec2 {
  float x = 0;
  float y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
  float x = 0;
  float y = 0;
  float z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr Vec2 Xy() const { return {x, y}; }
  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  constexpr bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

// A rotation in space. Euler angles are in degrees, and are applied about z, then x, then y.
struct Quaternion {
  float x = 0;
  float y = 0;
  float z = 0;
  float w = 1;

  static Quaternion FromEuler(Vec3 degrees);
  Vec3 ToEuler() const;
  constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
  Quaternion operator*(const Quaternion& o) const;
  Vec3 operator*(Vec3 point) const;
  constexpr bool operator==(const Quaternion&) const = default;
};

// The rotation between two others, on the shortest way. `part` is 0 for the first one and 1 for the second.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float part);

// A position, rotation and scale in space, stored as three axes and an origin.
struct Matrix {
  Vec3 right{1, 0, 0};
  Vec3 up{0, 1, 0};
  Vec3 forward{0, 0, 1};
  Vec3 origin;

  static Matrix From(Vec3 position, const Quaternion& rotation, Vec3 scale);
  Matrix operator*(const Matrix& inner) const;
  Vec3 operator*(Vec3 point) const { return right * point.x + up * point.y + forward * point.z + origin; }
  constexpr bool operator==(const Matrix&) const = default;
  // The inverse transformation. It is all zeros if this matrix can't be inverted.
  Matrix Inverse() const;
};

struct Color {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  // Makes a colour from a number such as 0xRRGGBB.
  static constexpr Color Hex(std::uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
  }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr bool operator==(const Color&) const = default;
};

// A rectangle, given by its lower left corner and its size.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  constexpr Vec2 Corner() const { return {x, y}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
  constexpr bool operator==(const Rect&) const = default;
};

constexpr float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
constexpr float Lerp(float from, float to, float part) { return from + (to - from) * part; }
constexpr Vec2 Lerp(Vec2 from, Vec2 to, float part) { return from + (to - from) * part; }
constexpr Vec3 Lerp(Vec3 from, Vec3 to, float part) { return from + (to - from) * part; }
constexpr Color Lerp(Color from, Color to, float part) {
  return {Lerp(from.r, to.r, part), Lerp(from.g, to.g, part), Lerp(from.b, to.b, part), Lerp(from.a, to.a, part)};
}

// Moves a value smoothly towards a target, without going beyond it. The target may change between the calls. The caller
// must keep `velocity` from one call to the next.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime);
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float deltaTime);

}  // namespace veloria
