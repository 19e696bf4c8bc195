#pragma once

#include <atomic>
#include <chrono>
#include <string>

#include "base/FolderLock.h"
#include "server/Allowances.h"
#include "server/LastAnswer.h"
#include "server/RunningSince.h"
#include "server/Secrets.h"
#include "server/configuration/Configuration.h"
#include "server/store/Database.h"

namespace veloria::server {

class MatchServer;
class RealTime;

// What all request handlers share: the store, the configuration, the secrets and the time.
struct Core {
  Core(const std::filesystem::path& dataFolder, const std::filesystem::path& configurationFolder,
       std::chrono::seconds clockOffset, bool isLivedIn = false);

  // The one clock of everything that has days in it: seconds since 1970 in UTC, ahead by the clock offset, so that
  // tests can let days pass. Any thread may move it.
  std::int64_t Now() const { return NowMilliseconds() / 1000; }
  std::int64_t NowMilliseconds() const;

  std::atomic<std::chrono::seconds> clockOffset;
  std::filesystem::path folder;
  FolderLock lock;
  configuration::Configuration configuration;
  Secrets secrets;
  Database database;
  RunningSince runningSince{database};
  Allowances allowances;
  LastAnswer application;          // the app configuration
  RealTime* realTime = nullptr;    // rooms and chat, while requests are answered
  MatchServer* matches = nullptr;  // where there is one
};

}  // namespace veloria::server
