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

// Replaces a text in a file, as an operator could.
inline void ChangeFile(const std::filesystem::path& file, const std::string& text, const std::string& replacement) {
  std::string content = ReadText(file);
  content.replace(content.find(text), text.size(), replacement);
  std::ofstream(file) << content;
}

// Services on a free port with a folder of their own, which can be stopped and started again.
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

  // A copy of the services' configuration for this test alone. Changes in this folder take effect at the next start.
  const std::filesystem::path& OwnData() {
    const std::filesystem::path own = options.data / "configuration";
    if (options.configuration != own) {
      std::filesystem::copy(options.configuration, own, std::filesystem::copy_options::recursive);
      options.configuration = own;
    }
    return options.configuration;
  }

  // Starts the services again with this player among the moderators.
  void Appoint(const std::string& player) {
    ChangeFile(OwnData() / "application.json", "\"chat_admins\": [", "\"chat_admins\": [\"" + player + "\"");
    Restart();
  }

  // Puts the services' clock ahead of the real one.
  void SetClock(std::chrono::seconds offset) { services->Shared().clockOffset = offset; }

  Options options;
  std::unique_ptr<Services> services;
};

}  // namespace veloria::server
