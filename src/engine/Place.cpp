// This file has those functions of the class Object that calculate positions and rectangles.

#include "engine/Object.h"

namespace veloria {

// The point of the parent from which the object's position is measured, relative to the parent's pivot.
Vec2 Object::AnchorPoint() const {
  if (!parent_) return {};
  const Vec2 part = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
  // Saves asking for the parent's size, which may lead up through several ancestors.
  if (part == parent_->pivot_) return {};
  // With both anchors at (1, 1), a parent pivot of (0.5, 0.5) and a parent size of 200 by 100,
  // this is (100, 50).
  return (part - parent_->pivot_) * parent_->Size();
}

Vec3 Object::LocalPosition() const { return Vec3(AnchorPoint()) + position_; }
void Object::SetLocalPosition(Vec3 position) { position_ = position - Vec3(AnchorPoint()); }

Matrix Object::WorldMatrix() const { return parent_ ? parent_->WorldMatrix() * LocalMatrix() : LocalMatrix(); }

void Object::SetPosition(Vec3 position) {
  SetLocalPosition(parent_ ? parent_->WorldMatrix().Inverse() * position : position);
}

Quaternion Object::Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }

void Object::SetRotation(const Quaternion& rotation) {
  rotation_ = parent_ ? parent_->Rotation().Inverse() * rotation : rotation;
}

Vec2 Object::Size() const {
  // Between differing anchors the object stretches: anchors 0 and 1, a parent 200 wide and a delta
  // of -20 give 180.
  if (anchorMin_ == anchorMax_ || !parent_) return sizeDelta_;
  return sizeDelta_ + (anchorMax_ - anchorMin_) * parent_->Size();
}

// Adds only the difference, which also suits stretched objects: going from 180 to 150 turns a
// delta of -20 into -50.
void Object::SetSize(Vec2 size) { sizeDelta_ += size - Size(); }

void Object::SetAnchors(Vec2 min, Vec2 max) {
  // The stored position and size delta stay the same, so the object may move or change its size.
  anchorMin_ = min;
  anchorMax_ = max;
}

Rect Object::LocalRect() const {
  const Vec2 size = Size();
  return {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
}

Rect Object::WorldRect() const {
  const Rect rect = LocalRect();
  const Matrix matrix = WorldMatrix();
  Vec2 low{1e30f, 1e30f};
  Vec2 high{-1e30f, -1e30f};
  // Takes all four corners, because after a rotation any of them may be the outermost.
  for (const float x : {rect.x, rect.x + rect.width}) {
    for (const float y : {rect.y, rect.y + rect.height}) {
      const Vec3 corner = matrix * Vec3(x, y);
      low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
      high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace veloria
