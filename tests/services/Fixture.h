/*
 * Gives each test its own data folder and freshly loaded service settings, then lets it point
 * those settings at a scripted local server and step the world until an awaited result shows up.
 * Serve has to follow SetUp, which replaces the settings and with them the URL.
 */
#pragma once

#include <filesystem>
#include <functional>

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Social.h"
#include "services/backend/VelorServices.h"
#include "tests/engine/Fixture.h"
#include "tests/net/http/ScriptedServer.h"

namespace veloria {

// Base class for tests of requests to the game's server. Each test decides what the server answers.
class ServicesTest : public WorldTest {
 protected:
  using Received = ScriptedServer::Received;
  using Line = ScriptedServer::Line;

  void SetUp() override {
    WorldTest::SetUp();
    folder = testing::TempDir() + "services-" + NewRandomId();
    Application::Start({.dataFolder = folder});
    Application::SetReachable(true);
    VelorServices::Setting() = VelorServicesSetting::Load();
  }
  // The folder is deleted last, so anything written there during world teardown or the save goes
  // too.
  void TearDown() override {
    WorldTest::TearDown();
    Preferences::Save();
    std::filesystem::remove_all(folder);
  }

  void Serve(std::function<void(const Received&, Line&)> script) {
    server = std::make_unique<ScriptedServer>(std::move(script));
    VelorServices::Setting().onlineUrl = server->Url("/");
  }
  template <typename Condition>
  void StepUntil(Condition isDone) {
    // The limit is real time, not world time, so a reply that never comes fails the test instead
    // of hanging it.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isDone()) {
      // A fatal assertion returns only from StepUntil; the calling test runs on unless it checks
      // for the failure.
      ASSERT_LT(std::chrono::steady_clock::now(), end) << "nothing happened for 10 s";
      world.Step(0.001);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  std::string folder;
  // Outlives TearDown, since the fixture's members are destroyed after it; a second Serve call
  // replaces it.
  std::unique_ptr<ScriptedServer> server;
};

}  // namespace veloria
