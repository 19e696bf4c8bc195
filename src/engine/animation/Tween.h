#pragma once

#include "engine/Component.h"
#include "engine/animation/Curve.h"
#include "engine/ui/Event.h"

namespace veloria {

// An animation that moves or changes an object between two values, forward or back. Derived classes decide what is
// changed, such as the position or the size.
class Tween : public Component {
 public:
  float duration = 0.3f;
  float delay = 0;
  Curve curve;
  bool loops = false;
  bool playsOnEnable = false;
  // Whether the tween adorns a place: it plays again and again, and comes to rest at its beginning while nobody touches
  // the game (`DecorationPace`). Such tweens end with the look with which they begin.
  bool lives = false;
  Event<> finished;

  void PlayForward();
  void PlayReverse();
  void Restart();  // plays the tween forward from its beginning
  void Stop() { direction_ = 0; }
  // Gives the object the animation's first value, and stops the animation.
  void ResetToBeginning();
  bool IsPlaying() const { return direction_ != 0; }

  void OnEnable() override;
  void Animate() override;
  static void Describe(Type& type);

 protected:
  // Makes the object look as it does at one point of the animation: 0 is the beginning, and 1 the end. Some animations
  // go a little beyond these two points.
  virtual void Apply(float part) = 0;

 private:
  float time_ = 0;
  float waited_ = 0;
  int direction_ = 0;
};

class TweenScale : public Tween {
 public:
  Vec2 from{0, 0};
  Vec2 to{1, 1};
  static void Describe(Type& type);

 protected:
  void Apply(float part) override;
};

// Turns its object between two rotations. The angles are in degrees and may exceed 360.
class TweenRotation : public Tween {
 public:
  Vec3 from;
  Vec3 to;
  static void Describe(Type& type);

 protected:
  void Apply(float part) override;
};

}  // namespace veloria
