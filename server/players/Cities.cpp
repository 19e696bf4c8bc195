/*
 * Stores players' cities with their likes and visits, and builds the replies that show them.
 * Settings and map are kept as JSON text in the city's row, and both are rebuilt member by member
 * before they are written. The functions that change or show one city take its row, as CityRow
 * returns it. That row is a copy from the time of the query, so after a change it has to be read
 * again before ShowCity can show the new state.
 */
#include "server/players/Cities.h"

#include <map>

#include "server/configuration/ShownName.h"
#include "server/configuration/Steps.h"
#include "server/core/Refusal.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Profile.h"
#include "server/players/Souvenirs.h"

namespace veloria::server::players {

namespace {

constexpr std::size_t mostSouvenirs = 100;  // how many souvenirs fit into a player's city, one on each cell of its lawn

// The number of cities that a player can have. It is at least one, since the first city is free.
std::size_t Slots(const Core& core) {
  const Json* const record = core.configuration.FindGameData("souvenir_city_config");
  const Json* const costs = record ? configuration::FindStep(*record, "unlock_cost") : nullptr;
  // The list of win conditions has one entry per city, so its length is the number of slots.
  // Without the record or the step, one slot remains.
  return costs ? std::max<std::size_t>((*costs)["win_conditions"].Size(), 1) : 1;
}

// Used for new cities and for new names alike, so both obey the same rules. Rudeness is tested
// first, so a rude name that also breaks the other rule is refused as rude.
void CheckName(const Core& core, const std::string& name) {
  if (core.configuration.IsRude(name)) throw Refusal(400, "is_profanity");
  if (!configuration::IsShownName(name, limits::cityName)) throw Refusal(400, "invalid_input");
}

// Builds the complete settings, with a default for each member that wasn't sent. The result
// replaces the old settings as a whole, so a member left out of a change goes back to its default
// instead of keeping its value.
std::string Settings(const Json& sent) {
  return Json(Json::Record{{"background_id", sent.GetChecked("background_id", 0)},
                           {"music_id", sent.GetChecked("music_id", -1)},
                           {"comments_enabled", sent.GetChecked("comments_enabled", true)}})
      .Write();
}

// Counts how many copies of each souvenir stand on a city's map.
std::map<int, int> Standing(const Json& tiles) {
  std::map<int, int> standing;
  // A new entry in the map starts at 0, so the first copy counts as 1.
  for (const Json& tile : tiles.Entries()) ++standing[tile["souvenir_id"].As<int>()];
  return standing;
}

// Prepares a city's map for the database: keeps only the members that the game reads, and refuses souvenirs that the
// city's owner doesn't have.
std::string Map(Core& core, const std::string& owner, const Json& sent) {
  Json tiles = Json::List();
  for (const Json& tile : sent["tiles"].Entries()) {
    const Json& place = tile["geo"];
    tiles.Add(Json::Record{{"geo", Json::Record{{"x", place["x"].As<int>()},
                                                {"y", place["y"].As<int>()},
                                                {"flip_x", place.GetChecked("flip_x", false)},
                                                {"scale_multiplier", place["scale_multiplier"].As<float>()}}},
                           {"souvenir_id", tile["souvenir_id"].As<int>()}});
  }
  // A hundred tiles still pass, and 101 are refused. This comes before the loop below, which asks
  // for the owner's souvenirs once for each different item.
  if (tiles.Size() > mostSouvenirs) throw Refusal(400, "invalid_input");
  for (const auto& [item, count] : Standing(tiles)) {
    // The count on the whole map matters, not the single tile: three tiles with the same souvenir
    // need three copies, and an owner of two is refused.
    if (CountSouvenirs(core, owner, item) < count) throw Refusal(400, "unknown_souvenir");
  }
  return Json(Json::Record{{"tiles", std::move(tiles)}}).Write();
}

// Adds up likes and views over the cities whose column `of` equals `id`: "id" selects one city,
// "owner" all of a player's. `of` becomes part of the SQL text, so it must be a fixed column name
// and never come from a request.
Json Totals(Core& core, const char* of, const Json& id) {
  // The closing bracket ends the subquery that each use below opens. Both uses name the parameter
  // ?1, so the one bound value serves them both.
  const std::string where = std::string(" FROM cities WHERE ") + of + " = ?1)";
  return core.database.First(
      ("SELECT (SELECT count(*) FROM city_likes WHERE city IN (SELECT id" + where +
       ") AS total_likes_count, (SELECT coalesce(sum(views), 0)" + where + " AS total_views_count")
          .c_str(),
      {id});
}

// A visitor appears once, at their latest visit, because city_visits has one row per city and
// player. Visits in the same second are ordered by player, which keeps the order stable, and
// city_visits_by_time has the same order as this query.
Json RecentVisitors(Core& core, const Json& city) {
  constexpr int shown = 50;
  Json visitors = Json::List();
  for (const Json& row :
       core.database.Query("SELECT player FROM city_visits WHERE city = ? ORDER BY visited_at DESC, player LIMIT ?",
                           {city["id"], shown})) {
    visitors.Add(ProfileCard(core, row["player"].As<std::string>()));
  }
  return visitors;
}

// Settings and map go out as the stored text, not as parsed JSON. The time of editing is null
// until ChangeCity has run for the first time.
Json CityRecord(Core& core, const Json& city) {
  const Json& edited = city["edited_at"];
  return Json::Record{{"id", city["id"]},
                      {"client_id", city["owner"]},
                      {"name", city["name"]},
                      {"recent_visitors", RecentVisitors(core, city)},
                      {"meta_data", city["settings"]},
                      {"map_data", city["map"]},
                      {"change_name_counter", city["renames"]},
                      {"created_at", configuration::DateText(city["created_at"].As<std::int64_t>())},
                      {"edited_at", edited.IsNull() ? Json() : configuration::DateText(edited.As<std::int64_t>())}};
}

// The table has no id column of its own, so SQLite's rowid serves as the like's id. Whoever takes
// a like back and likes again gets a new row.
Json LikeOf(Core& core, const Json& city, const std::string& player) {
  const Json like = core.database.First("SELECT rowid AS id, liked_at FROM city_likes WHERE city = ? AND player = ?",
                                        {city["id"], player});
  if (like.IsNull()) return {};
  return Json::Record{{"id", like["id"]},
                      {"client_id", player},
                      {"map_id", city["id"]},
                      {"created_at", configuration::DateText(like["liked_at"].As<std::int64_t>())}};
}

}  // namespace

// Can run at each start, since each statement skips what already exists. Tables come before the
// indexes on them. Comments need the trigger because their `item` has no foreign key that could
// delete them along with the city.
void PrepareCities(Core& core) {
  for (const char* const statement :
       {"CREATE TABLE IF NOT EXISTS cities (id INTEGER PRIMARY KEY AUTOINCREMENT,"
        " owner TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, name TEXT NOT NULL, settings TEXT NOT NULL,"
        " map TEXT NOT NULL, renames INTEGER NOT NULL DEFAULT 0, views INTEGER NOT NULL DEFAULT 0,"
        " created_at INTEGER NOT NULL, edited_at INTEGER)",
        "CREATE TABLE IF NOT EXISTS city_likes (city INTEGER NOT NULL REFERENCES cities (id) ON DELETE CASCADE,"
        " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, liked_at INTEGER NOT NULL,"
        " PRIMARY KEY (city, player))",
        "CREATE TABLE IF NOT EXISTS city_visits (city INTEGER NOT NULL REFERENCES cities (id) ON DELETE CASCADE,"
        " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, visited_at INTEGER NOT NULL,"
        " PRIMARY KEY (city, player))",
        "CREATE INDEX IF NOT EXISTS cities_of_owner ON cities (owner)",
        "CREATE INDEX IF NOT EXISTS cities_to_see ON cities (owner) WHERE json_array_length(map, '$.tiles') > 0",
        "CREATE INDEX IF NOT EXISTS city_likes_of_player ON city_likes (player)",
        "CREATE INDEX IF NOT EXISTS city_visits_of_player ON city_visits (player)",
        "CREATE INDEX IF NOT EXISTS city_visits_by_time ON city_visits (city, visited_at DESC, player)",
        // This trigger deletes the comments about a city when the city is deleted.
        "CREATE TRIGGER IF NOT EXISTS city_ends AFTER DELETE ON cities"
        " BEGIN DELETE FROM comments WHERE subject = 'city' AND item = old.id; END"}) {
    core.database.Query(statement);
  }
}

Json CityRow(Core& core, std::int64_t city) {
  Json row = core.database.First("SELECT * FROM cities WHERE id = ?", {city});
  if (row.IsNull()) throw Refusal(404, "not_found");
  return row;
}

Json CityIds(Core& core, const std::string& owner) {
  Json ids = Json::List();
  // AUTOINCREMENT gives each new city a higher id than any before, so the order of ids is the
  // order of building.
  for (const Json& row : core.database.Query("SELECT id FROM cities WHERE owner = ? ORDER BY id", {owner})) {
    ids.Add(row["id"]);
  }
  return ids;
}

std::int64_t FoundCity(Core& core, const std::string& owner, const std::string& name, int background) {
  CheckName(core, name);
  // With three slots, a player who has two cities may build the third, and one who has three is
  // refused.
  if (CityIds(core, owner).Size() >= Slots(core)) throw Refusal(409, "no_slot");
  return core.database
      .First("INSERT INTO cities (owner, name, settings, map, created_at) VALUES (?, ?, ?, ?, ?) RETURNING id",
             {owner, name, Settings(Json::Record{{"background_id", background}}), R"({"tiles":[]})", core.Now()})["id"]
      .As<std::int64_t>();
}

// Handles name, settings and map apart from each other, each with its own statement. The time of
// editing is set even if `look` is empty.
void ChangeCity(Core& core, const Json& city, const CityLook& look) {
  if (!look.name.empty()) {
    CheckName(core, look.name);
    // Each name sent counts as a renaming, even if it equals the old one.
    core.database.Query("UPDATE cities SET name = ?, renames = renames + 1 WHERE id = ?", {look.name, city["id"]});
  }
  if (look.settings.Size() > 0) {
    core.database.Query("UPDATE cities SET settings = ? WHERE id = ?", {Settings(look.settings), city["id"]});
  }
  // Size 0 means that no map was sent. To clear the lawn, the map must be a record with an empty
  // list of tiles.
  if (look.map.Size() > 0) {
    core.database.Query("UPDATE cities SET map = ? WHERE id = ?",
                        {Map(core, city["owner"].As<std::string>(), look.map), city["id"]});
  }
  core.database.Query("UPDATE cities SET edited_at = ? WHERE id = ?", {core.Now(), city["id"]});
}

bool LikeCity(Core& core, const Json& city, const std::string& player) {
  const std::string owner = city["owner"].As<std::string>();
  if (owner == player) throw Refusal(400, "own_city");
  // The deletion itself tells whether there was a like: RETURNING gives a row only if one was
  // deleted. So no separate query is needed before it.
  const bool wasLiked =
      !core.database
           .Query("DELETE FROM city_likes WHERE city = ? AND player = ? RETURNING player", {city["id"], player})
           .empty();
  if (!wasLiked) {
    core.database.Query("INSERT INTO city_likes (city, player, liked_at) VALUES (?, ?, ?)",
                        {city["id"], player, core.Now()});
  }
  // The score belongs to the city's owner, not to the player who likes it. Taking a like back
  // subtracts the point that it gave.
  leaderboards::Add(core, "souvenir_city_like", owner, wasLiked ? -1 : 1);
  return !wasLiked;
}

// Views count each call, while REPLACE keeps one row per visitor with the latest time. A player
// who comes three times adds three views but stays one visitor.
void VisitCity(Core& core, const Json& city, const std::string& visitor) {
  core.database.Query("UPDATE cities SET views = views + 1 WHERE id = ?", {city["id"]});
  core.database.Query("REPLACE INTO city_visits (city, player, visited_at) VALUES (?, ?, ?)",
                      {city["id"], visitor, core.Now()});
}

Json ShowCity(Core& core, const std::string& owner, const Json& city, const std::string& viewer) {
  // Counted from the stored map, so that SouvenirsBut gets the number of copies that stand in this
  // city; without a city the map is empty.
  const std::map<int, int> standing =
      city.IsNull() ? std::map<int, int>() : Standing(Json::Parse(city["map"].As<std::string>())["tiles"]);
  Json reply = Json::Record{{"client_data", ProfileCard(core, owner)},
                            {"souvenirs", SouvenirsBut(core, owner, viewer, standing)},
                            {"city", city.IsNull() ? Json() : CityRecord(core, city)},
                            {"city_ids", CityIds(core, owner)},
                            {"client_like", city.IsNull() ? Json() : LikeOf(core, city, viewer)}};
  // With a city, the totals are those of this city alone. Without one they are taken over all of
  // the owner's cities, which gives zeros if there are none.
  const Json totals = city.IsNull() ? CityTotals(core, owner) : Totals(core, "id", city["id"]);
  // The column names from the query in Totals become the names in the reply, so renaming a column
  // there changes what the game receives.
  for (const auto& [key, count] : totals.Members()) reply.Set(key, count);
  return reply;
}

bool HasCity(Core& core, const std::string& owner) {
  return !core.database.First("SELECT 1 FROM cities WHERE owner = ?", {owner}).IsNull();
}

Json CityTotals(Core& core, const std::string& owner) { return Totals(core, "owner", owner); }

}  // namespace veloria::server::players
