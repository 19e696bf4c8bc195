#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "launch/Game.h"

namespace veloria {

// Plays the game by the commands of a test script. It finds a visible object by the end of its path, and taps it as a
// person would. Throws Error when a command can't be carried out.
class ScriptedPlayer {
 public:
  static constexpr double frame = 1.0 / 60;
  static constexpr double patience = 10;  // how many seconds a script waits for something to appear before it fails

  // `runFrame` runs one frame of the game, and everything else that has to happen at the same time.
  ScriptedPlayer(Game& game, std::function<void()> runFrame) : game_(game), runFrame_(std::move(runFrame)) {}

  void Run(double seconds);
  // Runs the game until the condition holds. Gives false if that takes too long.
  bool RunUntil(double seconds, const std::function<bool()>& condition);

  // Finds the only visible object whose path ends like this: "settings/close" is an object "close" below an object
  // "settings".
  Object& Find(const std::string& path) const;
  // Whether an object with this path is visible. "pref:KEY" asks whether the preference KEY exists.
  bool IsShown(const std::string& path) const;
  // The text on an object or, when it has none, the first one below it.
  std::string TextOf(const std::string& path) const;

  // Waits for an object and taps it. If the object lies beyond the edge of a scroll view, it is first scrolled into
  // view.
  void Tap(const std::string& path, double seconds = patience);
  void Touch(Vec2 point);
  // Taps the first reachable object with one of these paths ("a|b"), over and over, until the object `goal` is visible.
  // Gives false if that takes too long.
  bool Play(const std::string& paths, const std::string& goal, double seconds);
  // Taps one of these objects as `Play` does, but only for a single frame, while the script of another player runs.
  void PlayAlong(const std::string& paths);
  // Ends a touch that `PlayAlong` has begun.
  void Release();
  void Drag(const std::string& path, Vec2 way);
  void Type(const std::string& path, const std::string& text);
  void Press(const std::string& key);
  // Repeats the last tap or key press so many times, as an impatient player would, whatever the screen shows now.
  void Repeat(int times, double pause);

  // Lists the visible objects with their texts, one in each line. Objects without a text are left out unless they
  // contain one that has a text.
  std::string Tree(const Object* below = nullptr) const;
  // Lists all visible objects below this path, with their texts and pictures, but without their positions.
  std::string Contents(const std::string& path) const;
  // A picture with several screenshots of the game side by side. `step` is the time between them.
  Picture Film(int count, double step);

 private:
  void PressAtOnce(const std::string& key);
  void ScrollTo(const Object& object);
  // Drags the finger from a point. At the end the finger rests for this time, so that the view doesn't slide on.
  void DragFrom(Vec2 start, Vec2 way, double rest);
  std::vector<Object*> AllShown(const std::string& path) const;
  std::optional<Vec2> FirstReachable(const std::string& paths) const;
  // A point at which the object can be tapped. Throws Error if something covers the whole object.
  Vec2 ReachablePoint(Object& object) const;

  Game& game_;
  const std::function<void()> runFrame_;
  int framesAlong_ = 0;
  std::optional<Vec2> touched_;
  std::function<void()> last_;  // the last tap or key press, which `Repeat` repeats
};

}  // namespace veloria
