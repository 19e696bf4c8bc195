#include "server/core/RunningSince.h"

#include <cstdlib>
#include <map>

#include "base/DateTime.h"

namespace veloria::server {

RunningSince::RunningSince(Database& store) : store_(store) {
  // This database table stores for each player since when the server has been running. The row without a player's id
  // holds that time for all players who have no row of their own. It is negative while the server runs, so after a
  // crash it still is.
  store_.Query(
      "CREATE TABLE IF NOT EXISTS running_since (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " since INTEGER NOT NULL)");
  since_ = store_.First("SELECT since FROM running_since WHERE player IS NULL")
               .GetChecked("since", -DateTime::Now().Milliseconds());
  hasCrashed_ = since_ < 0;
  since_ = std::abs(since_);
}

void RunningSince::Begin(const std::vector<std::string>& goOn, const std::vector<std::string>& haveLost) {
  store_.Transaction([&] {
    if (hasCrashed_) {
      std::map<std::string, std::int64_t> former;
      for (const std::string& player : goOn) former[player] = For(player);
      store_.Query("DELETE FROM running_since");
      for (const auto& [player, since] : former) Note(player, since);
      since_ = DateTime::Now().Milliseconds();
    }
    NoteLoss(haveLost);
    store_.Query("DELETE FROM running_since WHERE player IS NULL");
    store_.Query("INSERT INTO running_since (since) VALUES (?)", {-since_});
  });
}

void RunningSince::End(const std::vector<std::string>& haveLost) {
  store_.Transaction([&] {
    NoteLoss(haveLost);
    store_.Query("UPDATE running_since SET since = ? WHERE player IS NULL", {since_});
  });
}

void RunningSince::NoteLoss(const std::vector<std::string>& players) {
  for (const std::string& player : players) Note(player, DateTime::Now().Milliseconds());
}

void RunningSince::Note(const std::string& player, std::int64_t since) {
  store_.Query("REPLACE INTO running_since (player, since) SELECT id, ? FROM players WHERE id = ?", {since, player});
}

std::int64_t RunningSince::For(const std::string& player) const {
  return store_.First("SELECT since FROM running_since WHERE player = ?", {player}).GetChecked("since", since_);
}

}  // namespace veloria::server
