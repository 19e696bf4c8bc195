#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "launch/Game.h"

namespace veloria {

// Plays the game with words in place of fingers: finds what is shown by the tail of its path and touches it as a person
// would. What can't be done throws Error.
class ScriptedPlayer {
 public:
  static constexpr double frame = 1.0 / 60;
  static constexpr double patience = 10;  // seconds in which what a script waits for has to come

  // `runFrame` runs one frame of the game, and whatever has to happen at the same time.
  ScriptedPlayer(Game& game, std::function<void()> runFrame) : game_(game), runFrame_(std::move(runFrame)) {}

  void Run(double seconds);
  // Runs until the condition holds; false when it doesn't in time.
  bool RunUntil(double seconds, const std::function<bool()>& condition);

  // The one shown object whose path ends so; "settings/close" is a close below a settings.
  Object& Find(const std::string& path) const;
  // "pref:KEY" holds while that preference is there.
  bool IsShown(const std::string& path) const;
  // The text on an object or, when it has none, the first one below.
  std::string TextOf(const std::string& path) const;

  // Waits for the object first. What lies beyond the edge of a view that scrolls is brought into it.
  void Tap(const std::string& path, double seconds = patience);
  void Touch(Vec2 point);
  // Taps the first reachable object with one of these paths ("a|b"), over and over, until the goal is shown; false when
  // that takes longer.
  bool Play(const std::string& paths, const std::string& goal, double seconds);
  // The same without a goal, for a frame that somebody else's line takes.
  void PlayAlong(const std::string& paths);
  // Ends a touch that such a frame has begun.
  void Release();
  void Drag(const std::string& path, Vec2 way);
  void Type(const std::string& path, const std::string& text);
  void Press(const std::string& key);
  // An impatient hand: the last touch or key so often again, whatever has changed since.
  void Repeat(int times, double pause);

  // Shown objects with their texts, one a line; those without a text of their own only when they hold one.
  std::string Tree(const Object* below = nullptr) const;
  // All shown objects below, with their texts and pictures, but not where they are.
  std::string Contents(const std::string& path) const;
  // What was seen at so many moments, side by side.
  Picture Film(int count, double step);

 private:
  void PressAtOnce(const std::string& key);
  void ScrollTo(const Object& object);
  // After a rest at its end the view isn't thrown.
  void DragFrom(Vec2 start, Vec2 way, double rest);
  std::vector<Object*> AllShown(const std::string& path) const;
  std::optional<Vec2> FirstReachable(const std::string& paths) const;
  // A point on the object that a touch reaches; throws when something lies over it.
  Vec2 ReachablePoint(Object& object) const;

  Game& game_;
  const std::function<void()> runFrame_;
  int framesAlong_ = 0;
  std::optional<Vec2> touched_;
  std::function<void()> last_;  // what Repeat does
};

}  // namespace veloria
