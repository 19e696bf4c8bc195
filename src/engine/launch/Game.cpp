/*
 * Puts the game together, drives it and takes it apart again. The constructor hooks two jobs into
 * the world's phases and loads the first scene last, when input, sound and hooks are in place.
 * After that the window's loop sets the pace.
 */
#include "engine/launch/Game.h"

#include <ctime>
#include <random>

#include "base/Log.h"
#include "engine/platform/OpenedLinks.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "engine/scene/SceneFiles.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/SoundClip.h"

namespace veloria {

namespace {

// Opens the player's saved preferences, which all other parts of the program need, and locks the data folder. The lock
// keeps a second running game from writing to the same files.
std::unique_ptr<FolderLock> Prepare(const Game::Options& options) {
  Application::Start(options.application);
  return std::make_unique<FolderLock>(Application::DataFolder());
}

}  // namespace

// Members are built in the order of their declaration, so Prepare has opened the preferences and
// locked the folder before the world and the window exist.
Game::Game(const Options& options) : lock_(Prepare(options)), window_(world_, options.window), input_(world_) {
  world_.random = Random(options.seed ? *options.seed : std::random_device()());
  input_.Connect(window_);
  if (!options.window.isOffscreen) {
    Reminders::UseTimers(Application::DeviceId(), Application::DataFolder());
    Mixer::Get().Open();
  }
  world_.On(World::Phase::Draw, [] {
    Mixer::Get().Advance(static_cast<double>(Time::UnscaledDeltaTime()));
    Preferences::SaveSoon(Time::SinceStart());
  });
  world_.On(World::Phase::Input, [this] { AskTheMachine(); });
  UseSceneFiles(world_);
  world_.LoadScene(options.scene);
}

void Game::Run() {
  Preferences::SetString(placeKey, Application::ServicesAddress());
  Preferences::Save();
  window_.Run();
}

void Game::AskTheMachine() {
  Reminders::ShowDue(std::time(nullptr));
  // Reminders are checked at every call, the rest at most once a second.
  if (Time::SinceStart() < askedAt_ + 1) return;
  askedAt_ = Time::SinceStart();
  if (OpenedLinks::Take(Application::DataFolder())) window_.Raise();
  constexpr int seldom = 5;
  // Memory is checked at every fifth of these turns. Only a change from enough to short goes on,
  // so a lasting shortage is reported once.
  if (++timesAsked_ % seldom != 0) return;
  const bool wasShort = std::exchange(isMemoryShort_, Application::IsMemoryShort());
  if (wasShort || !isMemoryShort_) return;
  log::Warning("Memory is running short");
  world_.TellLowMemory();
  Sound::ForgetUnused();
}

Game::~Game() {
  // Saving comes after Quit and Close, so that preferences set during them are written too.
  world_.Quit();
  world_.Close();
  Preferences::Save();
  Mixer::Get().Close();
}

}  // namespace veloria
