/*
 * Controls how a souvenir's picture looks. Most methods set a value at once, while `Animate` works
 * over many frames: it lets the picture pulse until `SetDragAlpha` ends that, and lets it glide
 * until the offset from `SlideFrom` is used up.
 */
#include "city/world/CityTileHelper.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/ui/TouchShape.h"

namespace veloria {

VELORIA_COMPONENT(CityTileHelper)

void CityTileHelper::Describe(Type& type) {
  VELORIA_FIELDS(CityTileHelper, image, anim, glow, polygonCollider, sorting);
}

void CityTileHelper::Setup(const Picture& picture) { image->picture = picture; }
void CityTileHelper::SetFlipX(bool isFlipped) { image->isMirrored = isFlipped; }
bool CityTileHelper::IsFlipX() const { return image->isMirrored; }
void CityTileHelper::UpdateSortOrder(int order) { sorting->order = order; }
void CityTileHelper::EnlargeCollider(float scaleFactor) { polygonCollider->growth = scaleFactor; }
void CityTileHelper::PlayCreateAnimation() { anim->Play(); }

void CityTileHelper::SetDragAlpha(float alpha) {
  // A pulse that went on would overwrite the new alpha in the next `Animate`.
  isPulsing_ = false;
  glow->SetActive(false);  // hides the glow around the dragged souvenir, because it would cover the cells below
  image->color.a = alpha;
}

void CityTileHelper::EnableGlowEffect() {
  isPulsing_ = true;
  glow->SetActive(true);
  anim->Play();
}

void CityTileHelper::Animate() {
  if (isPulsing_) {
    constexpr double half = 0.5;  // half the duration of one pulse of the glow around a selected souvenir, in seconds
    constexpr float faintest = 0.1f;
    const double time = std::fmod(Time::SinceStart(), 2 * half);
    // The factor rises from 0 to 0.5 and falls again, so the alpha goes from 1 to 0.55 after half
    // a second and back to 1.
    image->color.a = Lerp(1, faintest, static_cast<float>(half - std::abs(half - time)));
  }
  if (away_ == Vec2()) return;
  constexpr float quickness = 18;
  // The frame's duration is in the exponent, so the glide takes equally long at different frame
  // rates. At 60 frames per second about 74% of the offset remains after each frame.
  away_ = away_ * std::exp(-quickness * Time::DeltaTime());
  // Shrinking by a factor wouldn't end at zero soon, so a small rest is cut off, and the picture
  // lands exactly on its place.
  if (away_.Length() < 0.5f) away_ = {};
  image->GetObject().SetLocalPosition(away_);
}

}  // namespace veloria
