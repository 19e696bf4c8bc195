#pragma once

#include <cstdint>
#include <string>

#include "engine/Math.h"

namespace veloria {

// One piece of input from the player, or from a script in their place. Places are in canvas units.
struct RawInput {
  enum class Kind {
    PointerDown,  // the mouse's left button, or the first finger
    PointerMove,
    PointerUp,
    PointerLost,  // ends whatever the pointer holds, without a tap
    Wheel,        // `delta` holds the notches, y upward
    KeyDown,
    KeyUp,
    Text,         // typed text that is finished
    Composition,  // text that an input method still changes
    TouchDown,    // every finger by its `id`, including the first one
    TouchMove,
    TouchUp,
  };
  Kind kind;
  Vec2 position;
  Vec2 delta;
  std::int64_t id = 0;
  std::string text;  // the text; for keys their name, such as "Escape", "Return", "Left" or "Paste"
};

}  // namespace veloria
