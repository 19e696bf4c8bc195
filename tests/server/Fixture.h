#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <thread>

#include "server/Services.h"
#include "tests/server/Client.h"

namespace veloria::server {

inline std::string ReadText(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator<char>(stream), {}};
}

// Services on a free port over a folder of their own, which can be stopped and started again.
class ServicesTest : public testing::Test {
 protected:
  ServicesTest() {
    char pattern[] = "/tmp/veloria-services-XXXXXX";
    options.data = mkdtemp(pattern);
    options.port = 0;
    Restart();
  }
  ~ServicesTest() override {
    services.reset();
    std::filesystem::remove_all(options.data);
  }

  void Restart() {
    services.reset();
    services = std::make_unique<Services>(options);
  }

  Client Api() { return Client(services->Address("api")); }

  // Starts again with this player among the moderators.
  void Appoint(const std::string& player) {
    const std::filesystem::path configuration = options.data / "configuration";
    std::filesystem::copy(options.configuration, configuration, std::filesystem::copy_options::recursive);
    Json application = Json::Parse(ReadText(configuration / "application.json"));
    application.At("data").Set("chat_admins", Json::List{player});
    std::ofstream(configuration / "application.json") << application.Write();
    options.configuration = configuration;
    Restart();
  }

  // Moves the services' clock ahead of the real one.
  void SetClock(std::chrono::seconds offset) { services->Shared().clockOffset = offset; }

  Options options;
  std::unique_ptr<Services> services;
};

}  // namespace veloria::server
