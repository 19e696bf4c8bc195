#pragma once

#include <cstdint>
#include <string>

#include "engine/Math.h"

namespace veloria {

// One piece of input from the player, or from a script that plays instead. Positions are in canvas units.
struct RawInput {
  enum class Kind {
    PointerDown,  // the mouse's left button, or the first finger, was pressed
    PointerMove,
    PointerUp,
    PointerLost,  // the press was cancelled: a drag ends, and no tap follows
    Wheel,        // the mouse wheel was turned; `delta` holds the notches, y upward
    KeyDown,
    KeyUp,
    Text,         // typed text that is finished
    Composition,  // unfinished text that an input method is still changing
    TouchDown,    // a finger has touched the screen; every finger has its own `id`, including the first one
    TouchMove,
    TouchUp,
  };
  Kind kind;
  Vec2 position;
  Vec2 delta;
  std::int64_t id = 0;
  std::string text;  // the typed text; for keys their name, such as "Escape", "Return", "Left" or "Paste"
};

}  // namespace veloria
