/*
 * Simulates many short-lived pictures or dots and draws them. `Emit` picks the values that a
 * particle keeps for life, `Animate` moves and ages the particles before it adds new ones, and
 * `DrawOne` derives size, tint, sway and picture from a particle's age without changing it. With
 * `lives`, time comes from `DecorationPace` instead of the frame time.
 */
#include "engine/draw/Particles.h"

#include <cmath>
#include <numbers>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/DecorationPace.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Motion.h"

namespace veloria {

VELORIA_COMPONENT(Particles)

namespace {

constexpr float radians = std::numbers::pi_v<float> / 180;

}  // namespace

void Particles::Play() {
  if (Motion::isReduced) return;
  isPlaying_ = true;
  playedFor_ = 0;
  Emit(burst);
}

void Particles::Emit(int count) {
  const Rect area = GetObject().LocalRect();
  // Whatever exceeds `most` is dropped, not made up for later.
  for (int i = 0; i < count && particles.size() < most; ++i) {
    Particle& particle = particles.emplace_back();
    particle.position = area.Center();
    if (fillsArea) {
      particle.position = {Pick({area.x, area.x + area.width}), Pick({area.y, area.y + area.height})};
    }
    const float angle = Pick(direction) * radians;
    particle.velocity = Vec3(std::cos(angle), std::sin(angle)) * Pick(speed);
    particle.size = Pick(size);
    particle.spin = Pick(spin);
    particle.drag = Pick(drag);
    particle.angle = spin == Vec2() ? 0 : Pick({0, 360});
    particle.picture = random_.Range(0, static_cast<int>(pictures.size()));
    particle.cycle = Pick(cycle);
    particle.phase = Pick({0, 1});
    if (mixesColors && colors.size() >= 2) {
      particle.color = Lerp(colors[0], colors[1], Pick({0, 1}));
    } else if (!colors.empty()) {
      particle.color = colors[random_.Range(0, static_cast<int>(colors.size()))];
    }
    particle.lifetime = particle.remaining = Pick(lifetime);
  }
}

void Particles::OnEnable() {
  // Each effect has chances of its own. Otherwise, effects that appear together would twinkle in step.
  static std::uint64_t shown = 0;
  random_ = Random(++shown);
  if (lives) {
    DecorationPace::Wake();
    // Needs the seed set above. The random start keeps ornaments with the same `rate` from making
    // their particles in the same frame.
    due_ = Pick({0, 1});
  }
  if (playsAtOnce) Play();
}

void Particles::OnDisable() {
  Stop();
  Clear();
}

void Particles::Animate() {
  const float seconds = lives ? DecorationPace::Step(isCalm) : Time::DeltaTime();
  if (lives && seconds == 0) return;
  for (Particle& particle : particles) {
    particle.remaining -= seconds;
    // The exponential makes the slowing independent of the frame rate and never reverses a
    // particle. Without acceleration, a drag of 1 leaves about 37% of the speed after a second, in
    // one step or in sixty.
    particle.velocity = (particle.velocity + Vec3(acceleration) * seconds) * std::exp(-particle.drag * seconds);
    particle.position = particle.position + particle.velocity * seconds;
    particle.angle += particle.spin * seconds;
  }
  // Done before `Emit`, so that the freed places count towards `most` and new particles don't age
  // in their first frame.
  std::erase_if(particles, [](const Particle& particle) { return particle.remaining <= 0; });
  if (!isPlaying_) return;
  // At rest, flying particles still move, but `due_` and `playedFor_` stand still. The first step
  // after a rest repeats the burst.
  const bool wasAtRest = std::exchange(isAtRest_, lives && DecorationPace::IsAtRest());
  if (isAtRest_) return;
  if (wasAtRest) Emit(burst);
  due_ += rate * seconds;
  // The fraction is carried over: with a rate of 10, a step of 0.25 seconds and 0.2 left, `due_`
  // is 2.7, so two particles appear and 0.7 remains.
  const auto count = static_cast<int>(due_);
  due_ -= static_cast<float>(count);
  Emit(count);
  playedFor_ += seconds;
  if (duration > 0 && playedFor_ >= duration) Stop();
}

void Particles::Draw(Painter& painter) {
  for (const Particle& particle : particles) DrawOne(painter, particle, particle.position.Xy(), 1);
  // `DrawOne` leaves its matrix set, so whoever calls it has to end it after the last particle.
  painter.Within({});
}

void Particles::DrawOne(Painter& painter, const Particle& particle, Vec2 place, float scale) const {
  const float age = 1 - particle.remaining / std::max(particle.lifetime, 1e-6f);
  const float bloom = blooms ? std::sin(age * std::numbers::pi_v<float>) : 1;
  const float drawnSize = particle.size * Lerp(1, endSize, age) * bloom * scale;
  const Color tint =
      age < 0.5f ? Lerp(overLife.top, overLife.middle, age * 2) : Lerp(overLife.middle, overLife.bottom, age * 2 - 1);
  const float seconds = particle.lifetime - particle.remaining;
  // Periods since the particle's beginning, shifted by its phase: 3 seconds with a period of 2 and
  // a phase of 0.25 give 1.75. Without a period the result is 0.
  const auto turns = [&](float period) { return period > 0 ? seconds / period + particle.phase : 0; };
  constexpr float round = 2 * std::numbers::pi_v<float>;
  const float aside = sway.x * std::sin(turns(sway.y) * round) * scale;
  const float width = tumble > 0 ? std::cos(turns(tumble) * round) : 1;
  painter.Within(Matrix::From(place + Vec2{aside, 0}, Quaternion::FromEuler({0, 0, particle.angle}), {width, 1, 1}));
  const Rect rect{-drawnSize / 2, -drawnSize / 2, drawnSize, drawnSize};
  if (pictures.empty()) {
    painter.DrawShape({.rect = rect, .radius = drawnSize, .fill = particle.color * tint});
  } else {
    // A particle's picture isn't rendered for each of its sizes, only for the largest one and for a half, a quarter and
    // so on of that. If the largest one were drawn much smaller, only a few scattered points of it would be seen.
    const float largest = std::max(size.x, size.y) * std::exp2(std::ceil(std::log2(scale)));
    // Halves the largest size while it still covers the drawn one, at most four times. With a
    // largest size of 20, a particle drawn at 6 uses 10, and one turned edge-on, with no width,
    // uses 1.25.
    const auto rendered = [largest](float drawn) {
      return largest / std::exp2(std::clamp(std::floor(std::log2(largest / drawn)), 0.0f, 4.0f));
    };
    const auto count = static_cast<float>(pictures.size());
    // With four pictures and a cycle of 2 seconds, 1.5 seconds at phase 0 advance by three, so
    // picture 2 becomes picture 1. A cycle of 0 keeps the first choice.
    const int next = static_cast<int>(turns(particle.cycle) * count);
    painter.DrawPicture(pictures[static_cast<std::size_t>(particle.picture + next) % pictures.size()],
                        {.rect = rect,
                         .shownSize = {rendered(drawnSize * std::abs(width)), rendered(drawnSize)},
                         .tint = particle.color * tint});
  }
}

void Particles::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(Particles, rate, burst, duration, playsAtOnce, lives, isCalm, lifetime, speed, direction, acceleration,
                 drag, size, endSize, blooms, spin, sway, tumble, fillsArea, pictures, cycle, colors, mixesColors,
                 overLife);
  VELORIA_OPERATIONS(Particles, Play, Stop, Emit);
}

}  // namespace veloria
