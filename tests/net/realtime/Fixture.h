#pragma once

#include <filesystem>
#include <thread>

#include "base/Random.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "net/realtime/chat/RevavIzodaroChat.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"
#include "services/http/VelorHttpClient.h"
#include "tests/engine/Fixture.h"
#include "tests/server/LinkToken.h"

namespace veloria {

// Base class for tests with a real game server on this machine. The server can be killed and started again on the same
// ports.
class RealTimeTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    folder = testing::TempDir() + "realtime-" + NewRandomId();
    Application::Start({.dataFolder = folder});
    VelorHttpClient::RegisterBridge();  // starts the HTTP client, which the whole game would start by itself
    options.data = folder + "/services";
    Random random(static_cast<std::uint64_t>(getpid()));
    for (int tries = 0; !services && tries < 50; ++tries) {
      options.port = random.Range(20'000, 30'000);
      log::Guard("Ports", [&] { services = std::make_unique<server::Services>(options); });
    }
    ASSERT_TRUE(services);
  }
  void TearDown() override {
    services.reset();
    WorldTest::TearDown();
    std::filesystem::remove_all(folder);
  }

  RealTimeSettings Settings() {
    return {.appToken = services->Shared().configuration.ProductToken(),
            .appVersion = 1,
            .useLoadBalancer = true,
            .loadBalancerAddress = "http://127.0.0.1:" + std::to_string(options.port) + "/balancer",
            .logType = net::LogType::None};
  }
  void SignIn(const std::string& player) { Credentials::Set("jwt_token", server::LinkTokenOf(*services, player)); }
  void Connect(RealTimeService& service, const std::string& player) {
    service.settings = Settings();
    SignIn(player);
    service.Connect(player);
    StepUntil([&] { return service.IsConnected(); });
  }

  template <typename Condition>
  void StepUntil(Condition isDone) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!isDone()) {
      ASSERT_LT(std::chrono::steady_clock::now(), end) << "nothing happened for 20 s";
      world.Step(0.001);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  server::Options options;
  std::string folder;
  std::unique_ptr<server::Services> services;
};

// The events that a test's player has received, written down as short texts.
struct Heard {
  std::vector<std::string> lines;

  void Add(std::string line) { lines.push_back(std::move(line)); }
  // Looks for an event in the list. If it is there, removes it and all events before it.
  bool Take(const std::string& line) {
    const auto found = std::find(lines.begin(), lines.end(), line);
    if (found == lines.end()) return false;
    lines.erase(lines.begin(), found + 1);
    return true;
  }
};

}  // namespace veloria
