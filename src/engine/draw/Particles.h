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
    float drag = 0;
    float phase = 0;      // where `sway`, `tumble` and `cycle` begin for this particle, from 0 to 1
    float cycle = 0;      // in how many seconds the particle shows all pictures
    float lifetime = 0;   // how long the particle exists, in seconds
    float remaining = 0;  // the seconds until the particle disappears
  };
  static constexpr std::size_t most = 1000;

  float rate = 10;     // how many new particles appear each second while the effect plays
  int burst = 0;       // how many particles appear at once when the effect starts
  float duration = 0;  // how many seconds the effect plays; 0 means until it is stopped
  bool playsAtOnce = true;
  // Whether the effect adorns a place, and comes to rest while nobody touches the game (`DecorationPace`).
  bool lives = false;
  bool isCalm = false;  // whether an ornament moves so slowly that a third of the frames is enough for it
  Vec2 lifetime{1, 1};
  Vec2 speed{50, 100};
  // The range of directions in which particles fly, in degrees; 0 points to the right, and 90 upward.
  Vec2 direction{0, 360};
  Vec2 acceleration;
  Vec2 drag;  // how much the air slows particles: the part of their speed that they lose in a second
  Vec2 size{10, 10};
  float endSize = 1;    // a particle's size at the end of its life, as a factor of its first size
  bool blooms = false;  // whether particles grow until half of their life, and shrink again, as twinkling stars do
  Vec2 spin;
  Vec2 sway;         // how far particles swing to both sides on their way, and how many seconds they need to come back
  float tumble = 0;  // if above 0, in how many seconds particles turn over, as falling leaves do
  bool fillsArea = false;         // whether particles appear anywhere in the object's rectangle, and not in its middle
  std::vector<Picture> pictures;  // the particles' pictures; without any they are round dots
  // If above 0, each particle shows all pictures one after another, as often as these seconds say, such as the beats of
  // a bird's wings. Otherwise it keeps one of them.
  Vec2 cycle;
  // The colours from which each particle gets one by chance; without any, particles are white.
  std::vector<Color> colors;
  bool mixesColors = false;  // whether each particle gets a random mixture of the first two `colors`
  Gradient overLife;         // a particle's tint from its beginning (top) to its end (bottom)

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
  // Draws a single particle at this place of the object, enlarged by `scale`.
  void DrawOne(Painter& painter, const Particle& particle, Vec2 place, float scale) const;
  static void Describe(Type& type);

 private:
  float Pick(Vec2 range) { return random_.Range(range.x, range.y); }

  bool isPlaying_ = false;
  bool isAtRest_ = false;
  float playedFor_ = 0;
  float due_ = 0;  // grows with the time; whenever it reaches 1, the next particle is made
  Random random_;  // random numbers only for effects, so that these don't change the course of a game
};

}  // namespace veloria
