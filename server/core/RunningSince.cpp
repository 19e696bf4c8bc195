#include "server/core/RunningSince.h"

#include "base/DateTime.h"

namespace veloria::server {

RunningSince::RunningSince(Database& store) : store_(store) {
  // This database table stores for each player since when the server has been running. The row without a player's id
  // holds that time for all players who have no row of their own.
  store_.Query(
      "CREATE TABLE IF NOT EXISTS running_since (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " since INTEGER NOT NULL)");
  since_ = store_.First("SELECT since FROM running_since WHERE player IS NULL")
               .GetChecked("since", DateTime::Now().Milliseconds());
}

void RunningSince::Begin() { store_.Query("DELETE FROM running_since WHERE player IS NULL"); }

void RunningSince::End(const std::vector<std::string>& seated) {
  store_.Transaction([&] {
    store_.Query("INSERT INTO running_since (since) VALUES (?)", {since_});
    for (const std::string& player : seated) {
      store_.Query("REPLACE INTO running_since (player, since) SELECT id, ? FROM players WHERE id = ?",
                   {DateTime::Now().Milliseconds(), player});
    }
  });
}

std::int64_t RunningSince::For(const std::string& player) const {
  const Json own = store_.First("SELECT since FROM running_since WHERE player = ?", {player});
  return std::max(since_, own.GetChecked("since", since_));
}

}  // namespace veloria::server
