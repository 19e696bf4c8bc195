#include "ui/pictures/SlideShow.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Motion.h"

namespace veloria {

VELORIA_COMPONENT(SlideShow)

void SlideShow::Describe(Type& type) {
  VELORIA_FIELDS(SlideShow, rectTransform, grid, images, progressBar, speed, waitTime);
}

void SlideShow::Show(std::vector<Ref<LoadBanner>> banners) {
  images = std::move(banners);
  currentIndex_ = 0;
  shownFor_ = 0;
  isMoving_ = false;
  for (const Ref<LoadBanner>& banner : images) banner->GetObject().MoveLast();
  grid->SetLocalPosition({0, grid->LocalPosition().y});
  progressBar->GetObject().SetActive(images.size() > 1);
}

void SlideShow::Update() {
  if (images.size() < 2 || !grid->IsShown()) return;
  if (isMoving_) return Move();
  shownFor_ += Time::DeltaTime();
  const auto whole = static_cast<float>(waitTime);
  isMoving_ = shownFor_ >= whole;
  progressBar->fillAmount = isMoving_ ? 1 : shownFor_ / whole;
}

void SlideShow::Move() {
  Vec3 place = grid->LocalPosition();
  const float end = -rectTransform->Size().x;
  place.x = Motion::isReduced ? end : Lerp(place.x, end, Clamp01(Time::DeltaTime() * static_cast<float>(speed)));
  if (std::abs(place.x - end) < 1) {
    isMoving_ = false;
    shownFor_ = 0;
    // Moves the banner that has left the view to the end of the row, and the row back to its first position. The
    // visible banner stays where it is.
    images[currentIndex_]->GetObject().MoveLast();
    currentIndex_ = (currentIndex_ + 1) % images.size();
    place.x = 0;
  }
  grid->SetLocalPosition(place);
}

}  // namespace veloria
