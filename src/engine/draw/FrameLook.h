#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <vector>

#include "engine/draw/Bounds.h"

namespace veloria {

class Graphic;

// Mixes a value into a hash. Equal values in equal order give equal hashes.
template <typename T>
std::uint64_t Mix(std::uint64_t look, const T& more) {
  static_assert(sizeof(T) % 8 == 0);
  std::array<std::uint64_t, sizeof(T) / 8> words;
  std::memcpy(words.data(), &more, sizeof(T));
  for (const std::uint64_t word : words) {
    look = (look ^ word) * 0x9E3779B97F4A7C15;
    look ^= look >> 32;
  }
  return look;
}

// The parts of a frame that differ from the one before.
struct Changes {
  Areas all;
  Areas below;                      // the areas that have changed in the lowest drawing layer
  const Graphic* moving = nullptr;  // the lowest graphic that has changed; large graphics are preferred

  static Changes Everywhere() { return {Bounds::Everywhere(), Bounds::Everywhere()}; }
  bool IsEmpty() const { return all.IsEmpty() && below.IsEmpty(); }
};

// Remembers how each graphic of a frame was drawn, so that the next frame has to draw only what has changed.
class FrameLook {
 public:
  void Clear() { graphics_.clear(); }
  // Tells that something solid covers all graphics that were added so far.
  void Cover();
  // Names the graphic to which the following rectangles belong, and tells whether it lies above the lowest layer.
  void Begin(const Graphic& graphic, bool isAbove);
  // Adds a rectangle that the present graphic draws. `number` is a hash of everything that decides on the rectangle's
  // look.
  void Add(std::uint64_t number, const Bounds& area);

  Changes ChangesSince(const FrameLook& before) const;

 private:
  struct Look {
    std::uint64_t number = 0;
    Bounds area;
  };
  struct GraphicLook {
    const Graphic* graphic;
    Look whole;
    std::size_t begin;  // the index of the graphic's first rectangle; the last one lies before `end`
    std::size_t end;
  };
  // The first graphic above the lowest layer. Null if the lowest layer is empty.
  const Graphic* Above() const {
    return below_ > 0 && graphics_[below_].begin > 0 ? graphics_[below_].graphic : nullptr;
  }
  void Compare(const GraphicLook& now, const FrameLook& before, const GraphicLook& old, Areas& changes) const;

  std::vector<GraphicLook> graphics_;  // the frame's graphics, in the order in which they were drawn
  std::vector<Look> quads_;
  std::size_t below_ = 0;  // how many graphics the lowest layer has
};

}  // namespace veloria
