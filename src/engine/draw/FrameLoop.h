#pragma once

#include <chrono>
#include <functional>

namespace veloria {

class World;

// How soon the game wants its next frame. While it rests, it looks for a change only eight times a second, or as soon
// as the player does something.
enum class Pace { AtOnce, Usual, Half, Resting };

// Calls `runFrame` for each frame until the game ends, with at most 60 frames a second. A browser wants to call the
// game by itself, so there this function returns at once, and the frames follow later.
void RunFrames(World& world, std::function<Pace()> runFrame);

// Whether something else hides the whole window, so that drawing would be lost work: a page shows its own cover until
// the game has something to tap.
bool IsWindowHidden();

// For how long a frame may render new drawings, before it leaves the others to the next frames.
std::chrono::nanoseconds LongestRendering();

}  // namespace veloria
