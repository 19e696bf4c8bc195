#include <algorithm>

#include "base/Replace.h"
#include "net/packets/Rooms.h"
#include "server/api/Comments.h"
#include "server/api/Features.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

namespace {

// Reads the list of everything that the cinema shows. Its numbers of views and likes are only starting values, to which
// the players' own are added.
const Json& Feed(const Core& core) { return core.configuration.File("cinema.json"); }

const Json& FindItem(const Core& core, std::int64_t id) {
  const auto find = [id](const Json& row) -> const Json* {
    const Json::List& items = row["contents"].Entries();
    const auto found = std::ranges::find_if(items, [&](const Json& item) { return item["id"] == Json(id); });
    return found == items.end() ? nullptr : &*found;
  };
  if (const Json* const item = find(Feed(core)["preview"])) return *item;
  for (const Json& row : Feed(core)["contents"].Entries()) {
    if (const Json* const item = find(row)) return *item;
  }
  throw Refusal(404, "not_found");
}

// Prepares a cinema item for one reader: adds the views, likes and comments of all players to its numbers, and chooses
// the film in the reader's language.
Json Shown(Core& core, Json item, bool isEnglish) {
  const Json added = core.database.First(
      "SELECT coalesce(sum(count), 0) AS seen_count, coalesce(sum(likes), 0) AS like_count,"
      " (SELECT count(*) FROM comments WHERE subject = 'cinema' AND item = ?1) AS comment_count"
      " FROM cinema_views WHERE item = ?1",
      {item["id"]});
  for (const auto& [counter, count] : added.Members()) {
    item.Set(counter, item.GetChecked(counter, std::int64_t{0}) + count.As<std::int64_t>());
  }
  item.Set("content_url", ReplaceAll(item["content_url"].As<std::string>(), "{lan}", isEnglish ? "en" : "fa"));
  return item;
}

// --- Running tables ---

// Lists the tables whose games can be watched now. `map` limits the list to one map; without it, all are listed.
std::vector<net::RoomInfo> RoomsToWatch(Core& core, const std::string& map = {}) {
  return core.connected ? RealTime::Of(core).RoomsToWatch(map) : std::vector<net::RoomInfo>();
}

// Lists for each game the maps on which somebody can be watched now, with the number of players on each.
Json MapsToWatch(const std::vector<net::RoomInfo>& rooms) {
  std::map<std::string, std::map<std::string, int>> players;
  for (const net::RoomInfo& room : rooms) {
    const auto game = room.properties->find("category_type"), map = room.properties->find("game_mode");
    if (game == room.properties->end() || map == room.properties->end()) continue;
    players[game->second][map->second] += room.playerCount;
  }
  Json games = Json::Record();
  for (const auto& [game, maps] : players) {
    Json list = Json::List();
    for (const auto& [map, count] : maps) list.Add(Json::Record{{"0", map}, {"1", count}});
    games.Set(game, std::move(list));
  }
  return games;
}

// Describes a table in the same form as the room server's own list of tables.
Json Listed(const net::RoomInfo& room) {
  Json properties = Json::Record();
  for (const auto& [key, value] : room.properties.value_or(std::map<std::string, std::string>())) {
    properties.Set(key, value);
  }
  return Json::Record{{"0", room.id.value_or("")},  {"1", room.type.value_or("")},
                      {"2", room.playerCount},      {"3", room.maxPlayer},
                      {"4", room.playersTtl},       {"5", room.emptyRoomTtl},
                      {"6", room.isOpen},           {"7", room.isVisible},
                      {"8", room.isPrivate},        {"9", room.masterClientId.value_or("")},
                      {"10", std::move(properties)}};
}

Reply GetRooms(const Call& call) {
  const std::string map = call.http.Query("mode");
  Json rooms = Json::List();
  if (!map.empty()) {
    for (const net::RoomInfo& room : RoomsToWatch(call.core, map)) rooms.Add(Listed(room));
  }
  if (rooms.Size() == 0) throw Refusal(404, "not_found");
  return {rooms.Write()};
}

// --- Items ---

Reply ReadComments(const Call& call, const Json& item) {
  const bool isEnglish = players::ReadsEnglish(call.core, call.player);
  return {Json(Json::Record{{"content", Shown(call.core, item, isEnglish)},
                            {"comments", PageOfComments(call, players::cinemaComments, item["id"])}})
              .Write()};
}

Reply See(const Call& call, const Json& item) {
  call.core.database.Query(
      "INSERT INTO cinema_views (item, count) VALUES (?, 1) ON CONFLICT DO UPDATE SET count = count + 1", {item["id"]});
  return {"ok"};
}

Reply Like(const Call& call, const Json& item) {
  call.core.database.Query("INSERT OR IGNORE INTO cinema_likes (item, player) VALUES (?, ?)",
                           {item["id"], call.player});
  return {"ok"};
}

Reply Dislike(const Call& call, const Json& item) {
  call.core.database.Query("DELETE FROM cinema_likes WHERE item = ? AND player = ?", {item["id"], call.player});
  return {"ok"};
}

Reply GetFeed(const Call& call, const Json& mapsToWatch) {
  const bool isEnglish = players::ReadsEnglish(call.core, call.player);
  const auto shownRow = [&](Json row) {
    Json items = Json::List();
    for (const Json& item : row["contents"].Entries()) items.Add(Shown(call.core, item, isEnglish));
    row.Set("contents", std::move(items));
    return row;
  };
  Json rows = Json::List();
  for (const Json& row : Feed(call.core)["contents"].Entries()) rows.Add(shownRow(row));
  return {Json(Json::Record{{"preview", shownRow(Feed(call.core)["preview"])},
                            {"contents", std::move(rows)},
                            {"new_visitors_game_modes", mapsToWatch}})
              .Write()};
}

Rest ActInCinema(const Call& call) {
  static const std::map<std::string, Reply (*)(const Call&, const Json& item)> actions = {
      {"seen", See}, {"like", Like}, {"dislike", Dislike}, {"get_news", ReadComments}, {"get_comments", ReadComments}};
  const std::string name = call.Field("action");
  if (name == "get") return [&call, maps = MapsToWatch(RoomsToWatch(call.core))] { return GetFeed(call, maps); };
  return [&call, name]() -> Reply {
    const Json& item = FindItem(call.core, call.Number("content_id"));
    if (const auto action = actions.find(name); action != actions.end()) return action->second(call, item);
    ActOnComment(call, players::cinemaComments, item["id"]);
    return {"ok"};
  };
}

}  // namespace

void AddCinema(Api& api, Core& core) {
  for (const char* const statement :
       {"CREATE TABLE IF NOT EXISTS cinema_views (item INTEGER PRIMARY KEY, count INTEGER NOT NULL,"
        " likes INTEGER NOT NULL DEFAULT 0)",
        "CREATE TABLE IF NOT EXISTS cinema_likes (item INTEGER NOT NULL,"
        " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, PRIMARY KEY (item, player))",
        "CREATE INDEX IF NOT EXISTS cinema_likes_of_player ON cinema_likes (player)",
        // These triggers keep the number of likes of each cinema item up to date, since everybody who opens the cinema
        // sees it.
        "CREATE TRIGGER IF NOT EXISTS cinema_like_comes AFTER INSERT ON cinema_likes BEGIN"
        " INSERT INTO cinema_views (item, count, likes) VALUES (new.item, 0, 1)"
        "  ON CONFLICT DO UPDATE SET likes = likes + 1; END",
        "CREATE TRIGGER IF NOT EXISTS cinema_like_goes AFTER DELETE ON cinema_likes BEGIN"
        " UPDATE cinema_views SET likes = likes - 1 WHERE item = old.item; END"}) {
    core.database.Query(statement);
  }
  api.Add({{"velor_cinema_action/", Method::Put, Access::Player, ActInCinema},
           {"get_visitor_game_mode/", Method::Get, Access::Public, GetRooms}});
}

}  // namespace veloria::server
