/*
 * Builds the game around one world, whose draw phase also drives the mixer and the saving of
 * preferences.
 */
#include "launch/Game.h"

#include <random>

#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "engine/sound/Mixer.h"

namespace veloria {

namespace {

// The preferences must be open before anything wakes.
Window::Options Prepare(const Game::Options& options) {
  Application::Start(options.application);
  return options.window;
}

}  // namespace

Game::Game(const Options& options) : window_(world_, Prepare(options)), input_(world_) {
  // A seed of 0 counts as given; only an absent one is replaced by a random number.
  world_.random = Random(options.seed ? *options.seed : std::random_device()());
  input_.Connect(window_);
  if (!options.window.isOffscreen) Mixer::Get().Open();
  world_.On(World::Phase::Draw, [] {
    Mixer::Get().Advance(static_cast<double>(Time::UnscaledDeltaTime()));
    Preferences::SaveSoon(Time::SinceStart());
  });
  UseSceneFiles(world_);
  world_.LoadScene(options.scene);
}

Game::~Game() {
  // Quitting comes first, so that preferences changed by it are still saved.
  world_.Quit();
  Preferences::Save();
  Mixer::Get().Close();
}

}  // namespace veloria
