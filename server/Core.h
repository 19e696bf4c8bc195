#pragma once

#include <chrono>
#include <ctime>
#include <string>

#include "server/Secrets.h"
#include "server/configuration/Configuration.h"
#include "server/store/Database.h"

namespace veloria::server {

class RealTime;

// What all request handlers share: the store, the configuration, the secrets and the time.
struct Core {
  Core(const std::filesystem::path& dataFolder, const std::filesystem::path& configurationFolder,
       std::chrono::seconds clockOffset);

  // Seconds since 1970, moved by the clock offset so that tests can let days pass.
  std::int64_t Now() const;

  std::chrono::seconds clockOffset;
  std::filesystem::path folder;
  configuration::Configuration configuration;
  Secrets secrets;
  Database database;
  RealTime* realTime = nullptr;  // rooms and chat, while requests are answered
};

}  // namespace veloria::server
