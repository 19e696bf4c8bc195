#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "launch/Game.h"

namespace veloria {

// Plays the game with words in place of fingers: finds a visible object by the end of its path, and touches it as a
// person would. Throws Error when something can't be done.
class ScriptedPlayer {
 public:
  static constexpr double frame = 1.0 / 60;
  static constexpr double patience = 10;  // the seconds in which something that a script waits for has to come

  // `runFrame` runs one frame of the game, and everything that has to happen at the same time.
  ScriptedPlayer(Game& game, std::function<void()> runFrame) : game_(game), runFrame_(std::move(runFrame)) {}

  void Run(double seconds);
  // Runs until the condition holds; false when that doesn't happen in time.
  bool RunUntil(double seconds, const std::function<bool()>& condition);

  // The only visible object whose path ends like this; "settings/close" is a "close" below a "settings".
  Object& Find(const std::string& path) const;
  // Whether such an object is visible. "pref:KEY" asks whether that preference exists.
  bool IsShown(const std::string& path) const;
  // The text on an object or, when it has none, the first one below it.
  std::string TextOf(const std::string& path) const;

  // Taps an object, for which it waits first. If the object lies beyond the edge of a view that scrolls, it is brought
  // into the view.
  void Tap(const std::string& path, double seconds = patience);
  void Touch(Vec2 point);
  // Taps the first reachable object with one of these paths ("a|b"), over and over, until the goal is visible; false
  // when that takes longer.
  bool Play(const std::string& paths, const std::string& goal, double seconds);
  // Taps one of these objects as `Play` does, but for a single frame, while the script of another player runs.
  void PlayAlong(const std::string& paths);
  // Ends a touch that `PlayAlong` has begun.
  void Release();
  void Drag(const std::string& path, Vec2 way);
  void Type(const std::string& path, const std::string& text);
  void Press(const std::string& key);
  // Repeats the last touch or key so many times, as an impatient player would, whatever has changed since.
  void Repeat(int times, double pause);

  // The visible objects with their texts, one in each line; objects without a text are left out unless they contain one
  // that has a text.
  std::string Tree(const Object* below = nullptr) const;
  // All visible objects below this path, with their texts and pictures, but without their places.
  std::string Contents(const std::string& path) const;
  // A picture with several moments of the game side by side. `step` is the time between them.
  Picture Film(int count, double step);

 private:
  void PressAtOnce(const std::string& key);
  void ScrollTo(const Object& object);
  // Drags from a point. At the end the finger rests for this time, so that the view doesn't slide on.
  void DragFrom(Vec2 start, Vec2 way, double rest);
  std::vector<Object*> AllShown(const std::string& path) const;
  std::optional<Vec2> FirstReachable(const std::string& paths) const;
  // A point on the object that a touch reaches; throws when something lies over it.
  Vec2 ReachablePoint(Object& object) const;

  Game& game_;
  const std::function<void()> runFrame_;
  int framesAlong_ = 0;
  std::optional<Vec2> touched_;
  std::function<void()> last_;  // the touch that Repeat repeats
};

}  // namespace veloria
