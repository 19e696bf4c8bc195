/*
 * Builds what the request handlers share and refuses to start when the key and the database don't
 * belong together. The members are set up in the order in which the header declares them, so the
 * folder exists and is locked before anything in it is opened. CheckKey runs last, since it needs
 * both the key and the database.
 */
#include "server/core/Core.h"

namespace veloria::server {

namespace {

constexpr const char* keyFile = "secret.key";

const std::filesystem::path& Created(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  return folder;
}

// Checks that the server's secret key belongs to this database: with another key every device would get a new, empty
// account.
void CheckKey(Core& core) {
  const Json fingerprint = core.secrets.Fingerprint("the store's own key");
  core.database.Query("CREATE TABLE IF NOT EXISTS own_key (fingerprint TEXT NOT NULL)");
  const Json kept = core.database.First("SELECT fingerprint FROM own_key");
  if (kept.IsNull()) {
    // A new database takes on the key of its first start.
    core.database.Query("INSERT INTO own_key (fingerprint) VALUES (?)", {fingerprint});
  } else if (kept["fingerprint"] != fingerprint) {
    throw Error("The key file " + (core.folder / keyFile).string() +
                " is not the one by which the accounts in this folder are kept: put back a copy of that one, or empty "
                "the folder to begin anew");
  }
}

}  // namespace

// `secrets` must stay before `database`: it is told whether services.db is missing, which must be
// found out before the database is opened there.
Core::Core(const std::filesystem::path& dataFolder, const std::filesystem::path& configurationFolder,
           std::chrono::seconds offset, bool isLivedIn, const std::filesystem::path& ofOwner)
    : clockOffset(offset),
      folder(Created(dataFolder)),
      lock(folder),
      configuration(configurationFolder, isLivedIn, ofOwner),
      secrets(folder / keyFile, !std::filesystem::exists(folder / "services.db")),
      database(folder / "services.db") {
  CheckKey(*this);
}

std::int64_t Core::NowMilliseconds() const {
  const auto now = std::chrono::system_clock::now().time_since_epoch() + clockOffset.load();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

}  // namespace veloria::server
