/*
 * Sets up the state that request handlers share, and tells its time, shifted by the clock offset.
 */
#include "server/Core.h"

namespace veloria::server {

namespace {

const std::filesystem::path& Created(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  return folder;
}

}  // namespace

// The members are built in the order of their declaration: the folder exists before it is locked,
// and services.db is looked for before the database opens.
Core::Core(const std::filesystem::path& dataFolder, const std::filesystem::path& configurationFolder,
           std::chrono::seconds offset)
    : clockOffset(offset),
      folder(Created(dataFolder)),
      lock(folder),
      configuration(configurationFolder),
      secrets(folder / "secret.key", !std::filesystem::exists(folder / "services.db")),
      database(folder / "services.db") {}

std::int64_t Core::NowMilliseconds() const {
  const auto now = std::chrono::system_clock::now().time_since_epoch() + clockOffset.load();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

}  // namespace veloria::server
