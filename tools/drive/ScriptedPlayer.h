#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/World.h"
#include "engine/draw/Window.h"

namespace veloria {

// Plays the game by the commands of a test script, as a person would: finds visible buttons and other objects by their
// names, and taps them. Throws Error if a command can't be carried out.
class ScriptedPlayer {
 public:
  static constexpr double frame = 1.0 / 60;
  // For how many seconds a command waits for an object to appear before it fails.
  static constexpr double patience = 10;

  // `runFrame` runs one frame of the game. It is called whenever the game must go on.
  ScriptedPlayer(World& world, Window& window, std::function<void()> runFrame)
      : world_(world), window_(window), runFrame_(std::move(runFrame)) {}

  void Run(double seconds);
  // Runs the game until the condition is true. Gives false if that takes longer than `seconds`.
  bool RunUntil(double seconds, const std::function<bool()>& condition);

  // Finds the visible object to which this path leads: "settings/close" is an object "close" inside an object
  // "settings". Throws Error if there is none, or more than one.
  Object& Find(const std::string& path) const;
  // Whether an object with this path is visible. A path such as "pref:KEY" asks instead whether the game has stored a
  // setting with the name KEY.
  bool IsShown(const std::string& path) const;
  // The text on an object. If the object has no text itself, the first text inside it.
  std::string TextOf(const std::string& path) const;

  // The point at which the first of these objects ("a|b") that isn't covered by others can be tapped.
  std::optional<Vec2> FirstReachable(const std::string& paths) const;

  // Waits for an object and taps it. If the object lies beyond the edge of a scroll view, it is first scrolled into
  // view.
  void Tap(const std::string& path, double seconds = patience);
  void Touch(Vec2 point);
  // Taps one of several objects again and again, until the object `goal` is visible. `paths` names them in the form
  // "a|b"; the first one that can be reached is tapped. Gives false if that takes too long.
  bool Play(const std::string& paths, const std::string& goal, double seconds);
  // Called in every frame while the test script controls another player. Taps one of the objects that `paths` names
  // from time to time, so that this player doesn't seem idle.
  void PlayAlong(const std::string& paths);
  // Lifts the simulated finger if `PlayAlong`, which taps buttons from time to time, has left it on the screen.
  void Release();
  void Drag(const std::string& path, Vec2 way);
  // Scrolls a list from its beginning until an object in it is shown.
  void Seek(const std::string& list, const std::string& path);
  void Type(const std::string& path, const std::string& text);
  void Press(const std::string& key);
  // Repeats the last tap or key press so many times, as an impatient player would do, even if the screen has changed.
  void Repeat(int times, double pause);

  // Lists the visible objects with their texts, one in each line. An object is left out if there is no text on it or
  // inside it.
  std::string Tree(const Object* below = nullptr) const;
  // Lists everything that is visible inside this object: the objects with their texts and pictures, but without
  // positions.
  std::string Contents(const std::string& path) const;
  // Takes several screenshots of the game, and puts them side by side in one picture. `step` is the time between them
  // in seconds.
  Picture Film(int count, double step);

 private:
  void PressAtOnce(const std::string& key);
  void ScrollTo(const Object& object);
  // Waits while something else covers the object, such as the sign that a profile is still loading.
  void AwaitFree(const std::string& path, double seconds);
  // Drags a finger from the point `start` by the distance `way`. Before the finger is lifted, it rests for `rest`
  // seconds, so that the list under it doesn't go on scrolling.
  void DragFrom(Vec2 start, Vec2 way, double rest);
  std::vector<Object*> AllShown(const std::string& path) const;
  // Finds a point at which the object can be tapped. Throws Error if other objects cover all of it.
  Vec2 ReachablePoint(Object& object) const;

  World& world_;
  Window& window_;
  const std::function<void()> runFrame_;
  int framesAlong_ = 0;
  std::optional<Vec2> touched_;
  std::function<void()> last_;  // the last tap or key press, which the function `Repeat` does again
};

}  // namespace veloria
