#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <string>

#include "base/FolderLock.h"
#include "server/configuration/Configuration.h"
#include "server/core/Allowances.h"
#include "server/core/KeptRooms.h"
#include "server/core/LastAnswer.h"
#include "server/core/Presence.h"
#include "server/core/RunningSince.h"
#include "server/core/Secrets.h"
#include "server/store/Database.h"

namespace veloria::server {

class Connected;

// What all request handlers share: the database, the configuration, the secrets and the time.
struct Core {
  Core(const std::filesystem::path& dataFolder, const std::filesystem::path& configurationFolder,
       std::chrono::seconds clockOffset, bool isLivedIn = false, const std::filesystem::path& ofOwner = {});

  // The server's clock for everything that lasts for days: seconds since 1970 in UTC. Tests can put it ahead by
  // `clockOffset`, so that days pass; any thread may change that offset.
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
  Presence presence;
  LastAnswer application;  // the stored answer to the request for the app's configuration, which every game sends
  // The servers to which players stay connected; null before they have started. `RealTime::Of` gives all of them.
  Connected* connected = nullptr;
  // Tells whether a room of the match server waits for one more player; empty when there is no match server.
  std::function<bool(const std::string& room)> hasMatchPlace;
  // The last member, since what it still writes at the end uses the others.
  KeptRooms keptRooms{folder, database, [this] { return Now(); }};
};

}  // namespace veloria::server
