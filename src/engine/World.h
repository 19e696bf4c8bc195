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

// Loads that go on while the game runs; `co_await` it in a routine.
class SceneLoad {
 public:
  std::string name;
  bool isAdditive = false;
  bool allowsActivation = true;  // false holds the load at 0.9 until it is set true
  float Progress() const { return progress_; }
  bool IsDone() const { return progress_ >= 1; }

 private:
  friend class World;
  float progress_ = 0;
  std::unique_ptr<Object> root_;
};

// Everything that lives: the scenes, the clock, the routines, and the frame that moves them on. There is one at a time;
// tests make their own and step it.
class World {
 public:
  // The order of a frame. Other parts of the engine join one of these steps with `On`.
  enum class Phase { Input, Layout, Draw };

  World();
  ~World();
  World(const World&) = delete;
  static World& Get();

  // Runs one frame of this real length: input; main-thread queue; updates; due routines; animation; late updates;
  // layout; drawing; end-of-frame waits; destruction. After a standstill the game goes on, it doesn't leap.
  static constexpr double longestStep = 0.25;
  void Step(double seconds);
  // How long the last frame was drawn, in real seconds.
  double DrawingTime() const { return drawingTime_; }
  void On(Phase phase, std::function<void()> step);

  // What the window shows, in canvas units: at least the canvas, which is in its middle.
  Vec2 view{720, 1280};

  // --- Scenes ---
  // Builds the objects of a named scene below the given root; set by whoever can read scene files.
  std::function<void(const std::string& name, Object& root)> sceneBuilder;
  // Replaces all scenes, or adds one, before the next frame goes on.
  void LoadScene(const std::string& name, bool isAdditive = false);
  std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& name, bool isAdditive = false);
  // At the end of the frame, as all destruction.
  void UnloadScene(const std::string& name);
  bool IsSceneLoaded(const std::string& name) const;
  // Where new objects without a parent go.
  Object& ActiveScene();
  void SetActiveScene(const std::string& name);
  // Takes an object out of its scene, so that it survives loads.
  void Keep(Object& object);
  // The roots of all scenes, in drawing order, the kept objects last.
  const std::vector<std::unique_ptr<Object>>& Scenes() const { return scenes_; }
  Object* Find(std::string_view path) const;
  // Every shown and enabled component of a class.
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
  // Tells every component once; the loop then ends.
  void Quit();
  // Destroys everything, while the window, the input and whatever else components may still ask are there. No frame
  // follows.
  void Close();
  bool HasQuit() const { return hasQuit_; }

  MainThreadQueue queue;
  Random random;  // the one that the game shares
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
  // Tells the components of an object and of all below it that they are destroyed.
  static void End(Object& object);
  // The object, out of its parent or the list of scenes; null for one that is no longer part of this world.
  std::unique_ptr<Object> Take(Object& object);
  void ForEachAwake(const std::function<void(Component&)>& tell);
  std::unique_ptr<Object> BuildScene(const std::string& name);

  struct Steps;
  std::unique_ptr<Steps> steps_;
  std::vector<std::unique_ptr<Object>> scenes_;
  Ref<Object> activeScene_;
  Object* kept_ = nullptr;
  std::vector<std::shared_ptr<SceneLoad>> loads_;
  std::vector<Component*> hearing_[HearingCount];  // a null stands for one that left during the frame
  std::vector<Component*> notStarted_;
  std::vector<Ref<Object>> dyingObjects_;
  std::vector<Ref<Component>> dyingComponents_;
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
  static float DeltaTime() { return World::Get().deltaTime_; }  // scaled
  static float UnscaledDeltaTime() { return World::Get().unscaledDeltaTime_; }
  static double Now() { return World::Get().now_; }             // scaled, since the start
  static double SinceStart() { return World::Get().realNow_; }  // real, standstills too
  static std::int64_t Frame() { return World::Get().frame_; }
  // Scales waits, clips, particles and tweens alike.
  static float Scale() { return World::Get().scale_; }
  static void SetScale(float scale) { World::Get().scale_ = scale; }
};

}  // namespace veloria
