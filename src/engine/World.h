#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/MainThreadQueue.h"
#include "base/Random.h"
#include "engine/Component.h"
#include "engine/Scheduler.h"

namespace veloria {

// A scene that is being loaded while the game goes on. A routine can wait for it by `co_await`.
class SceneLoad {
 public:
  std::string name;
  bool isAdditive = false;
  bool allowsActivation = true;  // if false, loading the scene stops at 90 % until this is set to true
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
  // The steps of a frame that other parts of the engine can join through the function `On`.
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
  // Removes a scene at the end of the frame.
  void UnloadScene(const std::string& name);
  bool IsSceneLoaded(const std::string& name) const;
  // The scene to which new objects without a parent belong.
  Object& ActiveScene();
  void SetActiveScene(const std::string& name);
  // Takes an object out of its scene, so that the object continues to exist when other scenes are loaded.
  void Keep(Object& object);
  // The root objects of all scenes in drawing order. The last one holds all objects that were kept when their scene was
  // replaced.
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
  // Tells the components of an object, and of all objects below it, that they are being destroyed.
  static void End(Object& object);
  // Takes an object away from its parent or from the list of scenes. Gives null if the object no longer belongs to this
  // world.
  std::unique_ptr<Object> Take(Object& object);
  void ForEachAwake(const std::function<void(Component&)>& tell);
  std::unique_ptr<Object> BuildScene(const std::string& name);

  struct Steps;
  std::unique_ptr<Steps> steps_;
  std::vector<std::unique_ptr<Object>> scenes_;
  Ref<Object> activeScene_;
  Object* kept_ = nullptr;
  std::vector<std::shared_ptr<SceneLoad>> loads_;
  // the components that get each notification; null stands for one that was removed during the frame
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

// The clocks of the present frame, in seconds.
class Time {
 public:
  static float DeltaTime() { return World::Get().deltaTime_; }  // the game's time since the last frame
  static float UnscaledDeltaTime() { return World::Get().unscaledDeltaTime_; }
  static double Now() { return World::Get().now_; }             // the game's time since the start
  static double SinceStart() { return World::Get().realNow_; }  // the real time since the start, including pauses
  static std::int64_t Frame() { return World::Get().frame_; }
  // Changes the speed of waits, clips, particles and tweens.
  static float Scale() { return World::Get().scale_; }
  static void SetScale(float scale) { World::Get().scale_ = scale; }
};

}  // namespace veloria
