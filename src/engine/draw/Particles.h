#pragma once

#include <vector>

#include "base/Random.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Picture.h"

namespace veloria {

// Many small things that fly and fade: confetti, sparks, glows. Pairs of numbers are ranges from which each particle
// draws its own; the length unit is the object's own.
class Particles : public Graphic {
 public:
  struct Particle {
    Vec3 position;
    Vec3 velocity;
    float size = 0;
    float angle = 0;  // degrees
    float spin = 0;   // degrees a second
    Color color;
    int picture = 0;
    float lifetime = 0;   // seconds in all
    float remaining = 0;  // and those left
  };
  static constexpr std::size_t most = 1000;

  float rate = 10;     // a second, while it plays
  int burst = 0;       // all at once whenever it begins to play
  float duration = 0;  // seconds of playing; 0: until it is stopped
  bool playsAtOnce = true;
  Vec2 lifetime{1, 1};
  Vec2 speed{50, 100};
  Vec2 direction{0, 360};  // degrees from the right, leftward over the top
  Vec2 acceleration;
  Vec2 size{10, 10};
  float endSize = 1;  // at the end of its life, times its size
  Vec2 spin;
  bool fillsArea = false;         // begins anywhere in the object's rectangle, not in its middle
  std::vector<Picture> pictures;  // none: round dots
  std::vector<Color> colors;      // one of them each; none: white
  bool mixesColors = false;       // anything between the first two
  Gradient overLife;              // tints from birth (top) to end (bottom)

  void Play();
  // Those in the air live on.
  void Stop() { isPlaying_ = false; }
  void Clear() { particles.clear(); }
  void Emit(int count);
  bool IsPlaying() const { return isPlaying_; }
  // Neither playing nor with any particle left.
  bool IsOver() const { return !isPlaying_ && particles.empty(); }

  // May be read and changed in each frame.
  std::vector<Particle> particles;

  void OnEnable() override;
  void OnDisable() override;
  void Animate() override;
  void Draw(Painter& painter) override;
  // Draws one as it would be seen at this place, in the painter's units.
  void DrawOne(Painter& painter, const Particle& particle, Vec2 place, float scale) const;
  static void Describe(Type& type);

 private:
  float Pick(Vec2 range) { return random_.Range(range.x, range.y); }

  bool isPlaying_ = false;
  float playedFor_ = 0;
  float due_ = 0;     // parts of the next particle
  Random random_{1};  // its own, so that effects don't disturb a game's course
};

}  // namespace veloria
