#include "engine/draw/Program.h"

namespace veloria {

// What a drawing processor does better needs colours in the order blue, green, red, which browsers don't have.
bool IsProcessorDrawing() { return false; }

// A browser clears the page's picture after each frame.
bool IsLastFrameKept() { return false; }

}  // namespace veloria
