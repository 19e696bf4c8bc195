/*
 * Plays tweens by moving a time between 0 and the duration, and giving the curve's value there to
 * Apply. The play methods only set the direction and begin the delay anew; Animate does the rest
 * in each frame.
 */
#include "engine/animation/Tween.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/DecorationPace.h"
#include "engine/platform/Motion.h"

namespace veloria {

VELORIA_COMPONENT(TweenScale)
VELORIA_COMPONENT(TweenRotation)

namespace {

template <typename T>
void DescribeEnds(Type& type) {
  Tween::Describe(type);
  VELORIA_FIELDS(T, from, to);
}

}  // namespace

void Tween::Describe(Type& type) {
  VELORIA_FIELDS(Tween, duration, delay, curve, loops, playsOnEnable, lives, finished);
  VELORIA_OPERATIONS(Tween, PlayForward, PlayReverse, Restart);
}

void TweenScale::Describe(Type& type) { DescribeEnds<TweenScale>(type); }
void TweenRotation::Describe(Type& type) { DescribeEnds<TweenRotation>(type); }

void TweenScale::Apply(float part) { GetObject().SetLocalScale(Vec3(Lerp(from, to, part), 1)); }
void TweenRotation::Apply(float part) { GetObject().SetLocalEuler(Lerp(from, to, part)); }

// Keeps the time reached so far, so a tween that was played in reverse halfway turns round from
// there.
void Tween::PlayForward() {
  direction_ = 1;
  waited_ = 0;
}

void Tween::PlayReverse() {
  direction_ = -1;
  waited_ = 0;
}

void Tween::Restart() {
  // The reset must come first, because it sets the direction to 0.
  ResetToBeginning();
  PlayForward();
}

void Tween::ResetToBeginning() {
  direction_ = 0;
  time_ = 0;
  Apply(curve.Evaluate(0));
}

void Tween::OnEnable() {
  if (lives) DecorationPace::Wake();
  if (playsOnEnable || lives) Restart();
}

void Tween::Animate() {
  const float usual = waited_ == 0 ? Time::FirstStep() : Time::DeltaTime();
  const float seconds = lives ? DecorationPace::Step() : usual;
  if (direction_ == 0) return;
  // An ornament rests only where its time is 0, so a round that has begun is played to its end.
  if (lives && (seconds == 0 || (time_ == 0 && DecorationPace::IsAtRest()))) return;
  // The delay is waited for once, not before each round, since looping doesn't reset this sum.
  waited_ += seconds;
  if (waited_ < delay) return;
  time_ += static_cast<float>(direction_) * seconds;
  const bool isAtEnd = direction_ > 0 ? time_ >= duration : time_ <= 0;
  if (isAtEnd && lives) {
    time_ = 0;
  } else if (isAtEnd && loops) {
    // Keeps what goes beyond the end, so that the pace stays even: with a duration of 1, a time of
    // 1.02 becomes 0.02. The lower limit avoids a division by 0.
    time_ = direction_ > 0 ? std::fmod(time_, std::max(duration, 1e-6f)) : duration;
  } else if (isAtEnd) {
    time_ = direction_ > 0 ? duration : 0;
    direction_ = 0;
  }
  // Whoever wants less motion sees the end at once, except of what turns for as long as something lasts.
  const bool isStill = Motion::isReduced && direction_ != 0 && !loops;
  // Only the look jumps to the end; the time runs on, so `finished` comes no earlier.
  Apply(curve.Evaluate(isStill ? (direction_ > 0 ? 1 : 0) : duration > 0 ? time_ / duration : 1));
  // Comes last, so that a listener may start this tween again without its new state being
  // overwritten.
  if (isAtEnd && !loops && !lives) finished.Invoke();
}

}  // namespace veloria
