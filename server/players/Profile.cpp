#include "server/players/Profile.h"

#include "base/Error.h"
#include "server/Refusal.h"

namespace veloria::server::players {

namespace {

Json ParseOr(const Json& text, Json fallback) {
  try {
    return Json::Parse(text.As<std::string>());
  } catch (const Error&) {
    return fallback;
  }
}

// What players upload is theirs to fill: a member that holds no number counts as missing.
int Number(const Json& record, std::string_view key, int fallback) {
  try {
    return record.Get(key, fallback);
  } catch (const Error&) {
    return fallback;
  }
}

std::string Text(const Json& record, std::string_view key, const char* fallback = "") {
  const Json* value = record.Find(key);
  return value && value->IsText() ? value->As<std::string>() : fallback;
}

// A list that may also come as its text, or within a record under a name of its own.
Json List(const Json* value, std::string_view inner = "") {
  Json list = value ? *value : Json();
  for (int i = 0; i < 3 && !list.IsList(); ++i) {
    if (list.IsText()) {
      list = ParseOr(list, {});
    } else if (const Json* found = list.Find(inner)) {
      list = Json(*found);
    }
  }
  return list.IsList() ? list : Json(Json::List());
}

// Who may see something of a profile, by the names in which the game stores it.
int Visibility(const Json& record, std::string_view key) {
  const std::string name = Text(record, key);
  return name == "Public" ? 1 : name == "Private" ? 2 : 0;
}

// The uploaded name when it may be shown; otherwise the one of the player's record, or a guest's.
std::string Name(const Json& record, const Json& exposed, const std::string& player) {
  for (const Json* source : {&exposed, &record}) {
    if (const std::string name = Text(*source, "name"); !name.empty()) return name;
  }
  return "Guest_" + player.substr(0, player.size() / 2);
}

// The part of a profile that changes only when its owner uploads it.
Json Uploaded(const std::string& player, const Json& record, const Json& exposed) {
  Json profile =
      Json::Record{{"client_id", player},
                   {"client_name", Name(record, exposed, player)},
                   {"bio", Text(record, "bio")},
                   {"avatar", Number(exposed, "avatar", 43)},
                   {"client_level", Number(exposed, "boarder", 1)},
                   {"status", ""},
                   {"border", Text(exposed, "legendary_boarder", "-1")},
                   {"verification", Number(exposed, "VERIFICATION_TYPE", 0)},
                   {"vip", Number(exposed, "VIP", 0)},
                   {"vip_m", Number(exposed, "VIPm", 0)},
                   {"version", Text(record, "version")},
                   {"achievements", List(exposed.Find("achievements"), "Achievements")},
                   {"chamber_cup", List(exposed.Find("chamber_cups"))},
                   {"total_wins", Text(record, "wincount", "0")},
                   {"friend_visibility", Visibility(record, "profile_friend_visibility")},
                   {"private_chat_permissibility", Number(exposed, "private_chat_permissibility", 0)},
                   {"profile_souvenir_visibility", Visibility(record, "profile_souvenir_visibility")},
                   // Only an address for notifications: the token with which they are read stays with its owner.
                   {"vnn_token", player}};
  // These go on as the texts in which the game stores them.
  for (const char* key : {"win_online", "lose_online", "win_offline", "lose_offline", "shop_info", "game_history"}) {
    if (const Json* text = record.Find(key)) profile.Set(key, *text);
  }
  return profile;
}

}  // namespace

void SaveProfile(Core& core, const std::string& player, const Json& record, const Json& exposed) {
  core.database.Query("UPDATE players SET exposed = ?, profile = ? WHERE id = ?",
                      {exposed.Write(), Uploaded(player, record, exposed).Write(), player});
}

Json Profile(Core& core, const std::string& player, const std::string& viewer) {
  const Json row = core.database.First(
      "SELECT profile, number, banned_until, (SELECT count(*) FROM reports WHERE reported = id) AS reports"
      " FROM players WHERE id = ?",
      {player});
  if (row.IsNull()) throw Refusal(404, "not_found");
  const std::string uploaded = row["profile"].As<std::string>();
  Json profile = uploaded.empty() ? Uploaded(player, {}, {}) : Json::Parse(uploaded);
  profile.Set("client_number", player == viewer && !row["number"].IsNull() ? row["number"] : Json(""));
  profile.Set("banned", row["banned_until"].As<std::int64_t>() > core.Now() ? "true" : "false");
  profile.Set("report", row["reports"]);
  for (const char* key : {"friends", "souvenirs", "visitors"}) profile.Set(key, Json::List());
  profile.Set("can_show_visitors", false);
  return profile;
}

}  // namespace veloria::server::players
