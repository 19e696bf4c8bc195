#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <vector>

#include "engine/draw/Bounds.h"

namespace veloria {

class Graphic;

// A number for all that was mixed into it.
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

// Where a frame looks different from the one before.
struct Changes {
  Areas all;
  Areas below;                      // in the lowest layer alone
  const Graphic* moving = nullptr;  // the lowest that has changed, of the large ones if there are any

  static Changes Everywhere() { return {Bounds::Everywhere(), Bounds::Everywhere()}; }
  bool IsEmpty() const { return all.IsEmpty() && below.IsEmpty(); }
};

// Remembers how each graphic of a frame was drawn, so that the next frame need only draw what has changed.
class FrameLook {
 public:
  void Clear() { graphics_.clear(); }
  // The graphics so far are covered by something solid.
  void Cover();
  // What follows belongs to this graphic, which may be the first above the lowest layer.
  void Begin(const Graphic& graphic, bool isAbove);
  // A quad; another look, another number.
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
    std::size_t begin;  // of its quads
    std::size_t end;
  };
  // The first graphic above the lowest layer, unless nothing was drawn there.
  const Graphic* Above() const {
    return below_ > 0 && graphics_[below_].begin > 0 ? graphics_[below_].graphic : nullptr;
  }
  void Compare(const GraphicLook& now, const FrameLook& before, const GraphicLook& old, Areas& changes) const;

  std::vector<GraphicLook> graphics_;  // in the order in which they were drawn
  std::vector<Look> quads_;
  std::size_t below_ = 0;  // so many graphics are in the lowest layer
};

}  // namespace veloria
