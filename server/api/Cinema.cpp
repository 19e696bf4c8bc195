#include <algorithm>

#include "base/Unicode.h"
#include "net/packets/Rooms.h"
#include "server/api/Features.h"
#include "server/configuration/Records.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

namespace {

constexpr int commentsAPage = 10;

// What is shown, with the counters it had when it came.
const Json& Feed() {
  static const Json feed = configuration::ReadFile(configuration::Folder() / "cinema.json");
  return feed;
}

const Json& FindItem(std::int64_t id) {
  const auto find = [id](const Json& row) -> const Json* {
    const Json::List& items = row["contents"].Entries();
    const auto found = std::ranges::find_if(items, [&](const Json& item) { return item["id"] == Json(id); });
    return found == items.end() ? nullptr : &*found;
  };
  if (const Json* const item = find(Feed()["preview"])) return *item;
  for (const Json& row : Feed()["contents"].Entries()) {
    if (const Json* const item = find(row)) return *item;
  }
  throw Refusal(404, "not_found");
}

Json Counted(Core& core, Json item) {
  const Json added = core.database.First(
      "SELECT (SELECT coalesce(sum(count), 0) FROM cinema_views WHERE item = ?1) AS seen_count,"
      " (SELECT count(*) FROM cinema_likes WHERE item = ?1) AS like_count,"
      " (SELECT count(*) FROM cinema_comments WHERE item = ?1) AS comment_count",
      {item["id"]});
  for (const auto& [counter, count] : added.Members()) {
    item.Set(counter, item.Get(counter, std::int64_t{0}) + count.As<std::int64_t>());
  }
  return item;
}

// --- Running tables ---

// The tables that take spectators now; `map` names one kind of them.
std::vector<net::RoomInfo> RoomsToWatch(Core& core, const std::string& map = {}) {
  return core.realTime ? core.realTime->RoomsToWatch(map) : std::vector<net::RoomInfo>();
}

// The maps with such tables, by the numbers of their games.
Json MapsToWatch(Core& core) {
  std::map<std::string, std::map<std::string, int>> players;
  for (const net::RoomInfo& room : RoomsToWatch(core)) {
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

// In the order in which the room server sends them.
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

// --- Comments ---

Json Moment(const Json& seconds) {
  if (seconds.IsNull()) return {};
  const std::time_t time = seconds.As<std::int64_t>();
  std::tm parts{};
  gmtime_r(&time, &parts);
  char text[32];
  std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%S+00:00", &parts);
  return text;
}

Json Author(Core& core, const std::string& player) {
  Json exposed = players::Exposure(core, players::Row(core, player));
  players::ShowPrivileges(core, player, exposed);
  return Json::Record{{"client_id", player},
                      {"name", players::Text(exposed, "name")},
                      {"avatar", players::Number(exposed, "avatar", 43)},
                      {"boarder", players::Number(exposed, "boarder", 1)},
                      {"legendary_boarder", players::Number(exposed, "legendary_boarder", -1)},
                      {"VIP", exposed["VIP"]},
                      {"VIPm", exposed["VIPm"]},
                      {"VERIFICATION_TYPE", exposed["VERIFICATION_TYPE"]}};
}

// A row of `cinema_comments` as the game reads it, with the comment that it answers.
Json Written(Core& core, const Json& row, bool isAnswered = false) {
  const Json& id = row["id"];
  const Json counted = core.database.First(
      "SELECT coalesce(sum(is_like), 0) AS likes, count(*) AS votes FROM cinema_votes WHERE comment = ?", {id});
  const std::int64_t likes = counted["likes"].As<std::int64_t>();
  const std::string report = "CinemaNewsReport_" + row["item"].As<std::string>() + "_" + id.As<std::string>();
  const Json reports = core.database.First(
      "SELECT count(*) AS count FROM reports WHERE reported = ? AND json_extract(fields, '$.msg') = ?",
      {row["player"], report});
  Json comment = Json::Record{{"id", id},
                              {"client_id", row["player"]},
                              {"content_id", row["item"]},
                              {"message", row["message"]},
                              {"like_count", likes},
                              {"dislike_count", counted["votes"].As<std::int64_t>() - likes},
                              {"report_count", reports["count"]},
                              {"create_time", Moment(row["written_at"])},
                              {"edited_time", Moment(row["edited_at"])}};
  if (!isAnswered && !row["answers"].IsNull()) {
    const Json answered = core.database.First("SELECT * FROM cinema_comments WHERE id = ?", {row["answers"]});
    comment.Set("reply", Written(core, answered, true));
  }
  return Json::Record{{"player_data", Author(core, row["player"].As<std::string>())}, {"comment_data", comment}};
}

Reply ReadComments(const Call& call, const Json& item) {
  const std::int64_t page = call.Number("comment_page");
  if (page < 0 || page > 1'000'000) throw Refusal(400, "invalid_input");
  Json comments = Json::List();
  for (const Json& row :
       call.core.database.Query("SELECT * FROM cinema_comments WHERE item = ? ORDER BY id DESC LIMIT ? OFFSET ?",
                                {item["id"], commentsAPage, page * commentsAPage})) {
    comments.Add(Written(call.core, row));
  }
  return {Json(Json::Record{{"content", Counted(call.core, item)}, {"comments", comments}}).Write()};
}

Json FindComment(const Call& call, const Json& item) {
  const Json comment = call.core.database.First("SELECT * FROM cinema_comments WHERE id = ? AND item = ?",
                                                {call.Number("comment_id"), item["id"]});
  if (comment.IsNull()) throw Refusal(404, "not_found");
  return comment;
}

// The text that a player may publish, or a refusal.
std::string TextToPublish(const Call& call) {
  constexpr std::size_t longest = 85, longestWithBadge = 250;
  const std::optional<players::Ban> ban = players::BanOf(call.core, call.player);
  if (ban && ban->type != "online_ban") throw Refusal(403, ban->type);
  const std::string text = call.Field("comment_text");
  const bool hasBadge = players::BadgeOf(call.core, call.player).kind != players::Badge::None;
  const bool isBlank = text.find_first_not_of(" \t\r\n") == text.npos;
  if (isBlank || Utf16Length(text) > (hasBadge ? longestWithBadge : longest)) throw Refusal(400, "invalid_input");
  if (call.core.configuration.IsRude(text)) throw Refusal(400, "is_profanity");
  return text;
}

Reply WriteComment(const Call& call, const Json& item) {
  const std::string text = TextToPublish(call);
  const Json answered = call.Number("comment_id") == -1 ? Json() : FindComment(call, item)["id"];
  call.core.database.Query(
      "INSERT INTO cinema_comments (item, player, message, answers, written_at) VALUES (?, ?, ?, ?, ?)",
      {item["id"], call.player, text, answered, call.core.Now()});
  return {"ok"};
}

Reply EditComment(const Call& call, const Json& item) {
  const Json comment = FindComment(call, item);
  if (comment["player"] != Json(call.player)) throw Refusal(403, "forbidden");
  call.core.database.Query("UPDATE cinema_comments SET message = ?, edited_at = ? WHERE id = ?",
                           {TextToPublish(call), call.core.Now(), comment["id"]});
  // The author's game forgets what he thought of his former words.
  call.core.database.Query("DELETE FROM cinema_votes WHERE comment = ? AND player = ?", {comment["id"], call.player});
  return {"ok"};
}

Reply DeleteComment(const Call& call, const Json& item) {
  const Json comment = FindComment(call, item);
  if (comment["player"] != Json(call.player)) players::RequireModerator(call.core, call.player);
  call.core.database.Query("DELETE FROM cinema_comments WHERE id = ?", {comment["id"]});
  return {"ok"};
}

// One vote for each player and comment; a new one takes the place of the other.
template <bool isLike>
Reply CastVote(const Call& call, const Json& item) {
  call.core.database.Query("REPLACE INTO cinema_votes (comment, player, is_like) VALUES (?, ?, ?)",
                           {FindComment(call, item)["id"], call.player, isLike ? 1 : 0});
  return {"ok"};
}

template <bool isLike>
Reply WithdrawVote(const Call& call, const Json& item) {
  call.core.database.Query("DELETE FROM cinema_votes WHERE comment = ? AND player = ? AND is_like = ?",
                           {FindComment(call, item)["id"], call.player, isLike ? 1 : 0});
  return {"ok"};
}

// --- Items ---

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

Reply GetFeed(const Call& call) {
  const auto counted = [&](Json row) {
    Json items = Json::List();
    for (const Json& item : row["contents"].Entries()) items.Add(Counted(call.core, item));
    row.Set("contents", std::move(items));
    return row;
  };
  Json rows = Json::List();
  for (const Json& row : Feed()["contents"].Entries()) rows.Add(counted(row));
  return {Json(Json::Record{{"preview", counted(Feed()["preview"])},
                            {"contents", std::move(rows)},
                            {"new_visitors_game_modes", MapsToWatch(call.core)}})
              .Write()};
}

Reply ActInCinema(const Call& call) {
  static const std::map<std::string, Reply (*)(const Call&, const Json& item)> actions = {
      {"seen", See},
      {"like", Like},
      {"dislike", Dislike},
      {"get_news", ReadComments},
      {"get_comments", ReadComments},
      {"new_comment", WriteComment},
      {"edit_comment", EditComment},
      {"delete_comment", DeleteComment},
      {"comment_like", CastVote<true>},
      {"comment_undo_like", WithdrawVote<true>},
      {"comment_dislike", CastVote<false>},
      {"comment_undo_dislike", WithdrawVote<false>}};
  const std::string name = call.Field("action");
  if (name == "get") return GetFeed(call);
  const auto action = actions.find(name);
  if (action == actions.end()) throw Refusal(400, "invalid_input");
  return action->second(call, FindItem(call.Number("content_id")));
}

}  // namespace

void AddCinema(Api& api, Core& core) {
  for (const char* const table :
       {"cinema_views (item INTEGER PRIMARY KEY, count INTEGER NOT NULL)",
        "cinema_likes (item INTEGER NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
        " PRIMARY KEY (item, player))",
        "cinema_comments (id INTEGER PRIMARY KEY AUTOINCREMENT, item INTEGER NOT NULL,"
        " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, message TEXT NOT NULL,"
        " answers INTEGER REFERENCES cinema_comments (id) ON DELETE SET NULL,"
        " written_at INTEGER NOT NULL, edited_at INTEGER)",
        "cinema_votes (comment INTEGER NOT NULL REFERENCES cinema_comments (id) ON DELETE CASCADE,"
        " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, is_like INTEGER NOT NULL,"
        " PRIMARY KEY (comment, player))"}) {
    core.database.Query((std::string("CREATE TABLE IF NOT EXISTS ") + table).c_str());
  }
  for (const char* const index :
       {"cinema_comments_of_item ON cinema_comments (item)", "cinema_comments_of_player ON cinema_comments (player)",
        "cinema_answers ON cinema_comments (answers)", "cinema_likes_of_player ON cinema_likes (player)",
        "cinema_votes_of_player ON cinema_votes (player)"}) {
    core.database.Query((std::string("CREATE INDEX IF NOT EXISTS ") + index).c_str());
  }
  api.Add({{"velor_cinema_action/", Method::Put, Access::Player, ActInCinema},
           {"get_visitor_game_mode/", Method::Get, Access::Player, GetRooms}});
}

}  // namespace veloria::server
