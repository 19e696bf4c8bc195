#pragma once

#include <cstdint>
#include <string>

#include "engine/Math.h"

namespace veloria {

// One thing that the window, or a script in its place, heard from the player. Places are canvas units.
struct RawInput {
  enum class Kind {
    PointerDown,  // the mouse's left button, or the first finger
    PointerMove,
    PointerUp,
    PointerLost,  // whatever it holds ends, and nothing is tapped
    Wheel,        // `delta`: notches, y upward
    KeyDown,
    KeyUp,
    Text,         // typed text, ready
    Composition,  // text that an input method still changes
    TouchDown,    // every finger by `id`, the first one too
    TouchMove,
    TouchUp,
  };
  Kind kind;
  Vec2 position;
  Vec2 delta;
  std::int64_t id = 0;
  std::string text;  // Text, Composition; for keys their name: "Escape", "Return", "Left", "Paste" ...
};

}  // namespace veloria
