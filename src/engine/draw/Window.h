#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/Picture.h"
#include "engine/input/RawInput.h"

union SDL_Event;
struct SDL_TouchFingerEvent;

namespace veloria {

class World;

// The window, its keyboard and pointer, and the drawing into it. It joins the world's frame: input is heard in its
// first step, and what has changed is drawn in its drawing step. It must live as long as that world has frames.
class Window {
 public:
  struct Options {
    int width = 0;  // of one offscreen; the player's is as he left it
    int height = 0;
    bool isOffscreen = false;  // without a display, for tests and scripts
  };

  Window(World& world, Options options);
  ~Window();
  Window(const Window&) = delete;
  // The one there is; null in tests without.
  static Window* Find();

  // Hears all input, the window's and that of Tell.
  std::function<void(const RawInput&)> listener;
  // Takes the place of a player.
  void Tell(const RawInput& input);

  // Runs frames at the screen's pace, at most 60 a second, until the world has quit.
  void Run();

  // Brings it to the front.
  void Raise();
  // Something waits for the player: until they look at the window, it shows so in the desktop's list of windows.
  static void CallPlayer();
  // What the mouse points at.
  enum class Pointer { Arrow, Hand, Text };
  void ShowPointer(Pointer pointer);

  // Draws the present state.
  Picture Screenshot();
  // Writes it as PNG; throws Error when it can't.
  void SaveScreenshot(const std::string& path);

  // A pixel of the window, counted from its upper left corner, on the canvas.
  Vec2 ToCanvas(Vec2 pixel);

  // An input field opens the keyboard and its input method beside its place on the canvas.
  void StartTyping(const Rect& place);
  void StopTyping();

  // Takes in what the desktop tells, as if it came from there: texts can't be put into every SDL's own queue.
  void Hear(const SDL_Event& event);

 private:
  void Listen();
  void ToggleFullScreen();
  void HearFinger(const SDL_TouchFingerEvent& finger);
  void Draw();
  // Gives what is left for the next frame.
  double MakeUp(double seconds);

  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
