#pragma once

#include <vector>

#include "base/Random.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Picture.h"

namespace veloria {

// Many small things that fly and fade, such as confetti, sparks and glows. A pair of numbers is a range from which each
// particle gets a value of its own. Lengths are in the object's units.
class Particles : public Graphic {
 public:
  struct Particle {
    Vec3 position;
    Vec3 velocity;
    float size = 0;
    float angle = 0;  // the particle's rotation in degrees
    float spin = 0;   // how fast the particle turns, in degrees a second
    Color color;
    int picture = 0;
    float lifetime = 0;   // how long the particle exists, in seconds
    float remaining = 0;  // the seconds until the particle disappears
  };
  static constexpr std::size_t most = 1000;

  float rate = 10;     // how many particles begin each second while the effect plays
  int burst = 0;       // how many particles begin at once when the effect starts
  float duration = 0;  // how many seconds the effect plays; 0 means until it is stopped
  bool playsAtOnce = true;
  Vec2 lifetime{1, 1};
  Vec2 speed{50, 100};
  // the range of directions in which particles fly, in degrees; 0 points to the right, and 90 upward
  Vec2 direction{0, 360};
  Vec2 acceleration;
  Vec2 size{10, 10};
  float endSize = 1;  // the size at the end of a particle's life, as a factor of `size`
  Vec2 spin;
  bool fillsArea = false;         // whether particles begin anywhere in the object's rectangle, and not in its middle
  std::vector<Picture> pictures;  // without pictures the particles are round dots
  std::vector<Color> colors;      // each particle gets one of these colours; without any it is white
  bool mixesColors = false;       // whether a particle gets any colour between the first two
  Gradient overLife;              // tints a particle from its beginning (top) to its end (bottom)

  void Play();
  // Stops making new particles. Particles that already fly go on.
  void Stop() { isPlaying_ = false; }
  void Clear() { particles.clear(); }
  void Emit(int count);
  bool IsPlaying() const { return isPlaying_; }
  // Whether the effect has stopped and all particles are gone.
  bool IsOver() const { return !isPlaying_ && particles.empty(); }

  // The particles that fly now. Other code may read and change them in each frame.
  std::vector<Particle> particles;

  void OnEnable() override;
  void OnDisable() override;
  void Animate() override;
  void Draw(Painter& painter) override;
  // Draws a single particle at this position, in the painter's units.
  void DrawOne(Painter& painter, const Particle& particle, Vec2 place, float scale) const;
  static void Describe(Type& type);

 private:
  float Pick(Vec2 range) { return random_.Range(range.x, range.y); }

  bool isPlaying_ = false;
  float playedFor_ = 0;
  float due_ = 0;     // the fraction of the next particle that is due since the last frame
  Random random_{1};  // a random number generator of its own, so that effects don't influence the games' chance
};

}  // namespace veloria
