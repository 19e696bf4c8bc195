/*
 * Moves a row of banners on endlessly. BannerShowMove waits until the last move is over and the
 * row is visible, then starts StartProgressBar, which calls NextMove at its end. That sets the
 * target and the flag with which Update calls Move in each frame until the row arrives.
 */
#include "pictures/SlideShow.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(SlideShow)

void SlideShow::Describe(Type& type) {
  VELORIA_FIELDS(SlideShow, rectTransform, grid, images, progressBar, speed, waitTime);
}

Routine SlideShow::BannerShowMove() {
  while (true) {
    co_await While([this] { return canMoveToNextSlide; });
    co_await Until([this] { return grid->IsShown(); });
    // Counted, since a move may be over within one long frame.
    const int before = moves_;
    StartRoutine(StartProgressBar());
    co_await Until([this, before] { return moves_ != before; });
  }
}

Routine SlideShow::StartProgressBar() {
  const auto whole = static_cast<float>(waitTime);
  progressBar->fillAmount = 1;
  for (float left = whole; left > 0; left -= Time::DeltaTime()) {
    // With a waitTime of 5, the bar stands at 0.2 after one second.
    progressBar->fillAmount = (whole - left) / whole;
    co_await EndOfFrame();
  }
  NextMove();
}

void SlideShow::NextMove() {
  moveTarget = grid->LocalPosition() - Vec3(rectTransform->Size().x, 0);
  canMoveToNextSlide = true;
  ++moves_;
}

void SlideShow::Move() {
  Vec3 place = grid->LocalPosition();
  // At speed 5 a frame of 0.02 s covers a tenth of the remaining way. The clamp keeps a long frame
  // from overshooting.
  place.x = Lerp(place.x, moveTarget.x, Clamp01(Time::DeltaTime() * static_cast<float>(speed)));
  if (std::abs(place.x - moveTarget.x) < 1) {
    canMoveToNextSlide = false;
    // The next banner then stands where this one stood.
    images.at(static_cast<std::size_t>(currentIndex))->GetObject().MoveLast();
    currentIndex = (currentIndex + 1) % static_cast<int>(images.size());
    place.x = 0;
  }
  grid->SetLocalPosition(place);
}

void SlideShow::Update() {
  if (canMoveToNextSlide) Move();
}

}  // namespace veloria
