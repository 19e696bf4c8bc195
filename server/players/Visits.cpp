/*
 * Keeps one row for each pair of player and visitor, holding the time of the latest visit, so that
 * a repeated visit moves the visitor up in the list but doesn't count again on the leaderboard.
 */
#include "server/players/Visits.h"

#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"

namespace veloria::server::players {

namespace {

constexpr int shownVisitors = 50;

}  // namespace

void PrepareVisits(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS visits (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " visitor TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, visited_at INTEGER NOT NULL,"
      " PRIMARY KEY (player, visitor))");
  core.database.Query("CREATE INDEX IF NOT EXISTS visits_by_time ON visits (player, visited_at)");
  // The primary key begins with `player`, so it can't find rows by `visitor` alone, as the cascade
  // must when a visitor's account is deleted.
  core.database.Query("CREATE INDEX IF NOT EXISTS visits_of_visitor ON visits (visitor)");
}

void NoteVisit(Core& core, const std::string& player, const std::string& visitor) {
  // Must come before the REPLACE, after which the pair always has a row.
  const Json earlier = core.database.First("SELECT 1 FROM visits WHERE player = ? AND visitor = ?", {player, visitor});
  core.database.Query("REPLACE INTO visits (player, visitor, visited_at) VALUES (?, ?, ?)",
                      {player, visitor, core.Now()});
  if (earlier.IsNull()) leaderboards::Add(core, "visitor", player, 1);
}

Json Visitors(Core& core, const std::string& player) {
  Json visitors = Json::List();
  // Visitors with equal times are ordered by id, which keeps the list stable.
  for (const Json& row : core.database.Query("SELECT id, exposed FROM visits JOIN players ON id = visitor"
                                             " WHERE player = ? ORDER BY visited_at DESC, id LIMIT ?",
                                             {player, shownVisitors})) {
    visitors.Add(PublicProfileOf(core, row));
  }
  return visitors;
}

}  // namespace veloria::server::players
