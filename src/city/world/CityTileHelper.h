#pragma once

#include "engine/Component.h"

namespace veloria {

class Animation;
class Image;
class Picture;
class SortingLayer;
class TouchShape;

// How a souvenir in the city looks: its picture, the glow while it is selected, and its touch area.
class CityTileHelper : public Component {
 public:
  Ref<Image> image;
  Ref<Animation> anim;  // the animation that the souvenir plays when it is put down
  Ref<Object> glow;
  Ref<TouchShape> polygonCollider;
  Ref<SortingLayer> sorting;

  void Setup(const Picture& picture);
  void FlipX() { SetFlipX(!IsFlipX()); }
  void SetFlipX(bool isFlipped);
  bool IsFlipX() const;
  void UpdateSortOrder(int order);

  void SetDragAlpha(float alpha);
  void ResetAlpha() { SetDragAlpha(1); }
  void EnableGlowEffect();
  void DisableGlowEffect() { ResetAlpha(); }
  void EnlargeCollider(float scaleFactor);
  void ResetColliderToDefault() { EnlargeCollider(1); }
  void PlayCreateAnimation();
  // Lets the souvenir's picture glide from its old place to the new one. `offset` leads from the new place back to the
  // old one.
  void SlideFrom(Vec2 offset) { away_ = offset; }

  void Animate() override;
  static void Describe(Type& type);

 private:
  Vec2 away_;
  bool isPulsing_ = false;
};

}  // namespace veloria
