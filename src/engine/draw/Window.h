#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/FrameLoop.h"
#include "engine/draw/Picture.h"
#include "engine/input/RawInput.h"

union SDL_Event;
struct SDL_TouchFingerEvent;

namespace veloria {

class World;

// The game's window: passes on the input from keyboard and pointer, and draws the game. In each frame of `world`, input
// is read in the first step, and what has changed is drawn in the drawing step. The window must exist for as long as
// that world has frames.
class Window {
 public:
  struct Options {
    int width = 0;  // the size of an offscreen window in pixels; a visible one keeps its last size
    int height = 0;
    bool isOffscreen = false;  // whether the window exists only in memory, without a display, for tests and scripts
  };

  Window(World& world, Options options);
  ~Window();
  Window(const Window&) = delete;
  // The window of this program, or null in tests without one.
  static Window* Find();

  // The function that receives all input, both from the player and from calls of `PassOn`.
  std::function<void(const RawInput&)> listener;
  // Passes a press, a typed text or other input to the game, as if it came from the player.
  void PassOn(const RawInput& input);

  // Runs the game until it ends, with at most 60 frames a second.
  void Run();

  // Brings the window to the front.
  void Raise();
  // Lets spare time be used to render the surface of a model that will soon be shown.
  static void DrawAhead(const Picture& surface);
  // Whether a model is shown whose surface isn't rendered yet.
  static bool Awaits(const Picture& surface);
  // Draws the player's attention to the game, which waits for them, by marking its window in the desktop's list of
  // windows. The mark stays until the player looks at the window.
  static void CallPlayer();
  // The shapes of the mouse pointer: an arrow, a hand for things that can be tapped, and a bar for text fields.
  enum class Pointer { Arrow, Hand, Text };
  void ShowPointer(Pointer pointer);

  // Draws the game's present state and returns it as a picture.
  Picture Screenshot();
  // Writes a screenshot as a PNG file. Throws Error if that fails.
  void SaveScreenshot(const std::string& path);

  // Converts a pixel of the window, counted from its upper left corner, to a point on the canvas.
  Vec2 ToCanvas(Vec2 pixel);

  // Opens the keyboard and its input method for an input field at this place on the canvas.
  void StartTyping(const Rect& place);
  void StopTyping();

  // Handles an event from the desktop, such as a pressed key. Tests call this function themselves, because not every
  // version of SDL lets them put texts into its queue.
  void HandleEvent(const SDL_Event& event);

 private:
  void Listen();
  void ToggleFullScreen();
  void HandleFinger(const SDL_TouchFingerEvent& finger);
  void Draw();
  // Runs one frame, and tells how soon the next one is wanted.
  Pace RunFrame();
  // If the desktop has kept the game from drawing for a while, runs the missed frames without drawing them. `seconds`
  // is the time since the last frame; returns the part of it that the next frame must still cover.
  double RunMissedFrames(double seconds);

  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
