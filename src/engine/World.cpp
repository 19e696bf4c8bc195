/*
 * Runs the game's frame and owns the scenes in it. `Step` advances the clocks, then calls the
 * registered steps, the components and the scheduler in a fixed order, and leaves destruction and
 * scene changes to the end, when no component list is being walked. Components reach the frame
 * through `Listen`, which files them in lists that `StartNewComponents` and `Tell` work through.
 * Scene loads wait in `loads_` until `MoveLoads` builds or activates them. Much of the code relies
 * on the kept root being the last entry of `scenes_`.
 */
#include "engine/World.h"

#include <chrono>

#include "base/Error.h"
#include "engine/Contain.h"
#include "engine/SceneEnd.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

World* currentWorld = nullptr;
constexpr Vec2 canvas{720, 1280};

std::unique_ptr<Object> MakeScene(const std::string& name) {
  std::unique_ptr<Object> root = Object::Make(name);
  root->SetSize(canvas);
  return root;
}

}  // namespace

struct World::Steps {
  // Indexed by the value of `Phase`: 0 for input, 1 for layout, 2 for drawing. A further phase
  // needs a larger array.
  std::vector<std::function<void()>> of[3];
  bool areForNewScene = false;  // whether the next frame is the first one that draws a scene, so that it shouldn't wait
  void Run(Phase phase) {
    for (const auto& step : of[static_cast<int>(phase)]) log::Guard("Frame", step);
  }
};

World::World() : steps_(std::make_unique<Steps>()) {
  currentWorld = this;
  // Being the first entry, this root also ends up last, because `Activate` inserts each scene in
  // front of the last entry.
  scenes_.push_back(MakeScene("Kept"));
  kept_ = scenes_.back().get();
  kept_->UpdateShown(true);
}

World::~World() {
  // Closes while `currentWorld` is still set, so that components can call `World::Get` in their
  // `OnDestroy`.
  Close();
  currentWorld = nullptr;
}

World& World::Get() {
  if (!currentWorld) throw Error("there is no world yet");
  return *currentWorld;
}

void World::On(Phase phase, std::function<void()> step) {
  steps_->of[static_cast<int>(phase)].push_back(std::move(step));
}

void World::Step(double seconds) {
  ++frame_;
  // `MoveLoads` may have set this at the end of the previous frame. It holds until here, so
  // `IsLoading` also gives true between that frame and this one.
  steps_->areForNewScene = false;
  realNow_ += seconds;
  // Only `realNow_` gets the full time. After 10 seconds away at scale 2, it grows by 10,
  // `unscaledDeltaTime_` is 0.25, and `deltaTime_` and the growth of `now_` are 0.5.
  seconds = std::min(seconds, longestStep);
  unscaledDeltaTime_ = static_cast<float>(seconds);
  deltaTime_ = unscaledDeltaTime_ * scale_;
  now_ += seconds * static_cast<double>(scale_);
  scheduler.BeginFrame(now_);

  steps_->Run(Phase::Input);
  queue.Drain();
  StartNewComponents();
  Tell(Updates);
  scheduler.RunDue();
  Tell(Animations);
  Tell(LateUpdates);
  steps_->Run(Phase::Layout);
  const auto drawnAt = std::chrono::steady_clock::now();
  steps_->Run(Phase::Draw);
  drawingTime_ = std::chrono::duration<double>(std::chrono::steady_clock::now() - drawnAt).count();
  scheduler.RunEndOfFrame();
  // Destruction comes before the loads, so objects that die while `MoveLoads` replaces a scene
  // stay in the list until the next frame.
  DestroyDying();
  MoveLoads();
}

// --- Notifications ---

void World::Listen(Component& component, bool isListening) {
  const Type& type = component.GetType();
  // Has the order of the enum `Hearing`, as have the two arrays in `Tell`; all of them must change
  // together.
  const bool hears[] = {type.hasUpdate, type.hasAnimate, type.hasLateUpdate};
  for (int hearing = 0; hearing < HearingCount; ++hearing) {
    if (!hears[hearing]) continue;
    if (isListening) {
      hearing_[hearing].push_back(&component);
    } else {
      // Leaves a null instead of erasing the entry, because `Tell` may be walking this list by
      // index and would skip a component if the later ones moved up.
      std::replace(hearing_[hearing].begin(), hearing_[hearing].end(), &component, static_cast<Component*>(nullptr));
    }
  }
  if (component.isStarted_) return;
  if (isListening) {
    notStarted_.push_back(&component);
  } else {
    std::replace(notStarted_.begin(), notStarted_.end(), &component, static_cast<Component*>(nullptr));
  }
}

void World::StartNewComponents() {
  // A component's `Start` may add further components, which are started in the next frame.
  const std::size_t count = notStarted_.size();
  for (std::size_t i = 0; i < count; ++i) {
    // Empties the place before the call, so that the final erase drops what has been handled and
    // keeps what `Start` has added. With three entries and one added meanwhile, the three go and
    // the fourth moves to the front.
    Component* component = std::exchange(notStarted_[i], nullptr);
    if (!component) continue;
    component->isStarted_ = true;
    Contain(*component, "Start", [&] { component->Start(); });
  }
  std::erase(notStarted_, nullptr);
}

void World::Tell(Hearing hearing) {
  static constexpr const char* names[] = {"Update", "Animate", "LateUpdate"};
  static constexpr void (Component::* methods[])() = {&Component::Update, &Component::Animate, &Component::LateUpdate};
  std::erase(hearing_[hearing], nullptr);
  // The count is taken once, so components that join during the loop are first called in the next
  // frame. Access by index stays valid when such an addition makes the vector reallocate.
  const std::size_t count = hearing_[hearing].size();
  for (std::size_t i = 0; i < count; ++i) {
    Component* component = hearing_[hearing][i];
    // A component that was added after `StartNewComponents` is already in this list, but mustn't
    // be updated before its `Start`.
    if (component && component->isStarted_) {
      Contain(*component, names[hearing], [&] { (component->*methods[hearing])(); });
    }
  }
}

void World::ForEachAwake(const std::function<void(Component&)>& tell) {
  // Gathers the components before the first call, so that a callback that adds or removes scenes
  // or objects doesn't disturb the loops over them.
  std::vector<Component*> awake;
  for (const auto& scene : scenes_) {
    for (Component* component : scene->AllBelow<Component>()) {
      if (component->isAwake_) awake.push_back(component);
    }
  }
  for (Component* component : awake) tell(*component);
}

void World::Pause(bool isPaused) {
  ForEachAwake([&](Component& component) { Contain(component, "OnPause", [&] { component.OnPause(isPaused); }); });
  // Stores the preferences now, because the operating system may end a paused game without any further notice.
  if (isPaused) Preferences::Save();
}

void World::TellLowMemory() {
  ForEachAwake([](Component& component) { Contain(component, "OnLowMemory", [&] { component.OnLowMemory(); }); });
}

void World::Quit() {
  // The flag is set before the calls, so `OnQuit` may itself call `Quit` without starting a second
  // round.
  if (std::exchange(hasQuit_, true)) return;
  ForEachAwake([](Component& component) { Contain(component, "OnQuit", [&] { component.OnQuit(); }); });
}

// --- Destruction ---

void World::Close() {
  // Hides all scenes before the first `OnDestroy`, so that no scene is still shown while another
  // one ends.
  for (const auto& scene : scenes_) scene->UpdateShown(false);
  for (const auto& scene : scenes_) End(*scene);
  scenes_.clear();
}

void World::End(Object& object) {
  object.isDying_ = true;
  object.UpdateShown(false);
  for (Component* component : object.AllBelow<Component>()) {
    if (component->isAwake_) Contain(*component, "OnDestroy", [&] { component->OnDestroy(); });
  }
}

std::unique_ptr<Object> World::Take(Object& object) {
  // The kept root can't be destroyed in this way; `Close` alone frees it.
  if (&object == kept_) return nullptr;
  object.UpdateShown(false);
  if (object.parent_) return object.Detach();
  const auto scene =
      std::find_if(scenes_.begin(), scenes_.end(), [&](const auto& own) { return own.get() == &object; });
  if (scene == scenes_.end()) return nullptr;
  std::unique_ptr<Object> taken = std::move(*scene);
  scenes_.erase(scene);
  return taken;
}

void World::DestroyDying() {
  // Destroying one object may lead to the destruction of others, so this loop runs until none is left to destroy.
  while (!dyingObjects_.empty()) {
    std::vector<std::unique_ptr<Object>> freed;
    // Works on a copy of the list, so that objects destroyed meanwhile go into the next round. An
    // entry is null if its object is already gone, and an object listed twice gives null from the
    // second `Take`.
    for (const Ref<Object>& object : std::exchange(dyingObjects_, {})) {
      if (!object) continue;
      if (auto taken = Take(*object)) freed.push_back(std::move(taken));
    }
    // Memory is freed only after `OnDestroy` has run for the whole batch, so these callbacks can
    // still reach other objects of the batch.
    for (const auto& object : freed) End(*object);
    freed.clear();
  }
}

// --- Scenes ---

std::unique_ptr<Object> World::BuildScene(const std::string& name) {
  std::unique_ptr<Object> root = MakeScene(name);
  if (sceneBuilder) log::Guard("Scene " + name, [&] { sceneBuilder(name, *root); });
  return root;
}

void World::LoadScene(const std::string& name, bool isAdditive) {
  const auto load = LoadSceneAsync(name, isAdditive);
  // With its root already built, the load is activated by the next `MoveLoads`. One from
  // `LoadSceneAsync` needs two passes: the first builds, a later one activates.
  load->root_ = BuildScene(name);
}

std::shared_ptr<SceneLoad> World::LoadSceneAsync(const std::string& name, bool isAdditive) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  load->isAdditive = isAdditive;
  loads_.push_back(load);
  return load;
}

bool World::IsLoading() const {
  // A finished load that is held back by `allowsActivation` doesn't count, as it may wait for any
  // length of time.
  return steps_->areForNewScene || std::ranges::any_of(loads_, [](const auto& load) { return load->allowsActivation; });
}

void World::MoveLoads() {
  // Loads that are requested during this loop join the new list and wait for the next frame,
  // together with those put back here.
  for (const auto& load : std::exchange(loads_, {})) {
    if (!load->root_) {
      load->root_ = BuildScene(load->name);
      load->progress_ = 0.9f;
      loads_.push_back(load);
    } else if (!load->allowsActivation) {
      loads_.push_back(load);
    } else {
      Activate(std::move(load->root_), load->isAdditive);
      load->progress_ = 1;
    }
  }
}

void World::Activate(std::unique_ptr<Object> root, bool isAdditive) {
  if (!isAdditive) {
    if (sceneEnds) log::Guard("End of a scene", sceneEnds);
    std::vector<std::unique_ptr<Object>> old;
    std::erase_if(scenes_, [&](auto& scene) {
      if (scene.get() == kept_) return false;
      old.push_back(std::move(scene));
      return true;
    });
    // Ends the old scene before components of the new scene are called. A component of each scene may store itself in
    // the same static variable `instance`, which must lead to the new one afterwards.
    for (const auto& scene : old) End(*scene);
  }
  Object& scene = *root;
  // Keeps the kept root last: adding B to [A, Kept] gives [A, B, Kept].
  scenes_.insert(scenes_.end() - 1, std::move(root));
  if (!isAdditive || !activeScene_) activeScene_ = &scene;
  // Comes after the scene is listed and, if need be, active, so that components called from here
  // can find it through the world.
  scene.UpdateShown(true);
  steps_->areForNewScene = true;
}

void World::UnloadScene(const std::string& name) {
  for (const auto& scene : scenes_) {
    if (scene->name == name && scene.get() != kept_) scene->Destroy();
  }
}

bool World::IsSceneLoaded(const std::string& name) const {
  // A dying scene stays in `scenes_` until the end of the frame, but no longer counts as loaded.
  return std::any_of(scenes_.begin(), scenes_.end(),
                     [&](const auto& scene) { return scene->name == name && !scene->IsDying(); });
}

// With no active scene, the first root serves, which is the kept one if no other scene exists.
Object& World::ActiveScene() { return activeScene_ ? *activeScene_ : *scenes_.front(); }

void World::SetActiveScene(const std::string& name) {
  for (const auto& scene : scenes_) {
    if (scene->name == name) activeScene_ = scene.get();
  }
}

void World::Keep(Object& object) { object.SetParent(kept_); }

Object* World::Find(std::string_view path) const {
  for (const auto& scene : scenes_) {
    if (Object* found = scene->Find(path)) return found;
  }
  return nullptr;
}

}  // namespace veloria
