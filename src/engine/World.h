#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/MainThreadQueue.h"
#include "base/Random.h"
#include "engine/Component.h"
#include "engine/Scheduler.h"

namespace veloria {

// A scene that is being loaded while the game goes on. Routines can wait for its end by `co_await`.
class SceneLoad {
 public:
  std::string name;
  bool isAdditive = false;
  // Whether the new scene is shown as soon as it is loaded; otherwise it waits until this becomes true.
  bool allowsActivation = true;
  float Progress() const { return progress_; }
  bool IsDone() const { return progress_ >= 1; }

 private:
  friend class World;
  float progress_ = 0;
  std::unique_ptr<Object> root_;
};

// Everything that exists in the game: the scenes, the clock, the routines, and the frame that moves them on. There is
// one world at a time. Tests make a world of their own and step through it.
class World {
 public:
  // The steps of a frame to which other parts of the engine can add functions by calling `On`.
  enum class Phase { Input, Layout, Draw };

  World();
  ~World();
  World(const World&) = delete;
  static World& Get();

  // Runs a frame. `seconds` is the real time since the last one. The order is: input, the main thread's queue, updates,
  // routines that are due, animation, late updates, layout, drawing, routines that wait for the end of the frame,
  // destruction. After a long pause the game continues where it was and doesn't skip ahead.
  static constexpr double longestStep = 0.25;
  void Step(double seconds);
  // The real time that drawing the last frame took, in seconds.
  double DrawingTime() const { return drawingTime_; }
  void On(Phase phase, std::function<void()> step);

  // The part of the canvas's plane that the window shows, in canvas units. It is at least as large as the canvas, which
  // lies in its middle.
  Vec2 view{720, 1280};

  // --- Scenes. `sceneBuilder` builds the objects of a scene below `root`; the reader of scene files sets it. ---
  std::function<void(const std::string& name, Object& root)> sceneBuilder;
  // Loads a scene before the next frame. It replaces all other scenes, unless `isAdditive` is set.
  void LoadScene(const std::string& name, bool isAdditive = false);
  std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& name, bool isAdditive = false);
  // Whether a scene is being loaded, which goes on at the end of each frame.
  bool IsLoading() const;
  // Removes a scene at the end of the frame.
  void UnloadScene(const std::string& name);
  bool IsSceneLoaded(const std::string& name) const;
  // The scene to which new objects without a parent belong.
  Object& ActiveScene();
  void SetActiveScene(const std::string& name);
  // Takes an object out of its scene, so that the object continues to exist when other scenes are loaded.
  void Keep(Object& object);
  // The root objects of all scenes, in the order in which they are drawn. The last root holds the objects that stay
  // when their scene is replaced.
  const std::vector<std::unique_ptr<Object>>& Scenes() const { return scenes_; }
  Object* Find(std::string_view path) const;
  // Finds every component of a class that is shown and enabled.
  template <typename T>
  std::vector<T*> All() const {
    std::vector<T*> all;
    for (const auto& scene : scenes_) {
      for (T* found : scene->AllBelow<T>()) {
        if (dynamic_cast<Component*>(found)->IsActiveAndEnabled()) all.push_back(found);
      }
    }
    return all;
  }

  // --- The application's life ---
  void Pause(bool isPaused);
  void TellLowMemory();
  // Tells every component once that the game ends. The main loop then stops.
  void Quit();
  // Destroys all scenes, while the window, the input and other things that components may need still exist. No frame
  // follows.
  void Close();
  bool HasQuit() const { return hasQuit_; }

  MainThreadQueue queue;
  Random random;  // the random number generator for the whole game
  Scheduler scheduler;

 private:
  friend class Object;
  friend class Component;
  friend class Time;

  enum Hearing { Updates, Animations, LateUpdates, HearingCount };

  void Listen(Component& component, bool isListening);
  void Tell(Hearing hearing);
  void StartNewComponents();
  void Activate(std::unique_ptr<Object> root, bool isAdditive);
  void MoveLoads();
  void DestroyDying();
  // Calls `OnDestroy` for all components of an object and of the objects below it.
  static void End(Object& object);
  // Takes an object away from its parent or from the list of scenes, in order to destroy it. Gives null if it was
  // already taken away.
  std::unique_ptr<Object> Take(Object& object);
  void ForEachAwake(const std::function<void(Component&)>& tell);
  std::unique_ptr<Object> BuildScene(const std::string& name);

  struct Steps;
  std::unique_ptr<Steps> steps_;
  std::vector<std::unique_ptr<Object>> scenes_;
  Ref<Object> activeScene_;
  Object* kept_ = nullptr;
  std::vector<std::shared_ptr<SceneLoad>> loads_;
  // For each function that the engine calls in every frame, such as `Update`, the components that have this function.
  // If a component is removed during the frame, its place in the list is null until the next frame.
  std::vector<Component*> hearing_[HearingCount];
  std::vector<Component*> notStarted_;
  std::vector<Ref<Object>> dyingObjects_;
  bool hasQuit_ = false;

  float deltaTime_ = 0;
  float unscaledDeltaTime_ = 0;
  double now_ = 0;
  double realNow_ = 0;
  double drawingTime_ = 0;
  float scale_ = 1;
  std::int64_t frame_ = 0;
};

// The times of the present frame, in seconds.
class Time {
 public:
  static float DeltaTime() { return World::Get().deltaTime_; }  // the game's time since the last frame, in seconds
  static float UnscaledDeltaTime() { return World::Get().unscaledDeltaTime_; }
  // The first step of a movement that begins in this frame. A still game waits for an eighth of a second between two
  // frames, by which nothing may jump ahead.
  static float FirstStep() { return std::min(DeltaTime(), 1 / 30.0f); }
  // The game's time since the start, in seconds; stands still in pauses.
  static double Now() { return World::Get().now_; }
  static double SinceStart() { return World::Get().realNow_; }  // the real time since the start, including pauses
  static std::int64_t Frame() { return World::Get().frame_; }
  // The speed of the game's time: at 2 animations and waits run twice as fast.
  static float Scale() { return World::Get().scale_; }
  static void SetScale(float scale) { World::Get().scale_ = scale; }
};

}  // namespace veloria
