#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <thread>

#include "base/Log.h"
#include "server/Services.h"
#include "tests/server/Client.h"

namespace veloria::server {

inline std::string ReadText(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator<char>(stream), {}};
}

// Replaces a text in a configuration file, as somebody who runs the server could do.
inline void ChangeFile(const std::filesystem::path& file, const std::string& text, const std::string& replacement) {
  std::string content = ReadText(file);
  content.replace(content.find(text), text.size(), replacement);
  std::ofstream(file) << content;
}

// Base class for tests with a real server on this machine. Each test has a server with its own port and data, and can
// stop it and start it again.
class ServicesTest : public testing::Test {
 protected:
  ServicesTest() {
    char pattern[] = "/tmp/veloria-services-XXXXXX";
    options.data = mkdtemp(pattern);
    options.port = 0;
    // The services survive a mistake that lets all tables wait, and write it into their log.
    log::SetListener([](log::Level, std::string_view line) {
      if (line.find("Many players wait") != line.npos) ADD_FAILURE() << line;
    });
    Restart();
  }
  ~ServicesTest() override {
    services.reset();
    log::SetListener({});
    std::filesystem::remove_all(options.data);
  }

  void Restart() {
    services.reset();
    services = std::make_unique<Services>(options);
  }

  Client Api() { return Client(services->Address("api")); }

  // The folder with this test's own copy of the server's configuration. The server reads changes when it is started
  // again.
  const std::filesystem::path& OwnData() {
    const std::filesystem::path own = options.data / "configuration";
    if (options.configuration != own) {
      std::filesystem::copy(options.configuration, own, std::filesystem::copy_options::recursive);
      options.configuration = own;
    }
    return options.configuration;
  }

  // Makes a player a moderator of the chat, and starts the server again so that it knows this.
  void Appoint(const std::string& player) {
    ChangeFile(OwnData() / "application.json", "\"chat_admins\": [", "\"chat_admins\": [\"" + player + "\"");
    Restart();
  }

  // Sets the server's clock ahead of the real time.
  void SetClock(std::chrono::seconds offset) { services->Shared().clockOffset = offset; }

  Options options;
  std::unique_ptr<Services> services;
};

}  // namespace veloria::server
