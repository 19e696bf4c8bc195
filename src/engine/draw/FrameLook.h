#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <vector>

#include "engine/draw/Bounds.h"

namespace veloria {

class Graphic;

// Adds a value to a hash, and returns the new hash.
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

// Tells what has changed on the screen since the last frame.
struct Changes {
  Areas all;
  Areas below;  // the areas of the lowest drawing layer that have changed since the last frame
  // The lowest graphic that has changed since the last frame. If a large graphic has changed, too, the lowest large one
  // is used instead.
  const Graphic* moving = nullptr;

  static Changes Everywhere() { return {Bounds::Everywhere(), Bounds::Everywhere()}; }
  bool IsEmpty() const { return all.IsEmpty() && below.IsEmpty(); }
};

// Remembers how each graphic of a frame was drawn, so that the next frame has to draw only what has changed.
class FrameLook {
 public:
  void Clear() { graphics_.clear(); }
  // Must be called when something solid covers all graphics that were added so far.
  void Cover();
  // Must be called before a graphic draws its rectangles. `isAbove` tells whether the upper drawing layer begins with
  // this graphic.
  void Begin(const Graphic& graphic, bool isAbove);
  // Adds a rectangle that the present graphic draws. `number` is a hash of everything on which the rectangle's look
  // depends.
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
    std::size_t begin;  // the index of the graphic's first rectangle in `quads_`; its last one comes before `end`
    std::size_t end;
  };
  // The lowest of the graphics above the lowest drawing layer. Null if the lowest drawing layer contains no graphics.
  const Graphic* Above() const {
    return below_ > 0 && graphics_[below_].begin > 0 ? graphics_[below_].graphic : nullptr;
  }
  void Compare(const GraphicLook& now, const FrameLook& before, const GraphicLook& old, Areas& changes) const;

  std::vector<GraphicLook> graphics_;  // all graphics of the frame, in the order in which they were drawn
  std::vector<Look> quads_;
  std::size_t below_ = 0;  // how many of the graphics belong to the lowest drawing layer
};

}  // namespace veloria
