#include "server/players/Profile.h"

#include "base/Error.h"
#include "server/core/Refusal.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Birthdays.h"
#include "server/players/Boosters.h"
#include "server/players/Cities.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/players/Souvenirs.h"
#include "server/players/Visits.h"

namespace veloria::server::players {

namespace {

// Reads a part of a player's saved record that is itself a text with JSON; null when it is missing or can't be read.
Json Packed(const Json& record, std::string_view key) {
  const std::string text = Text(record, key, "", limits::packed);
  try {
    return Json::Parse(text).IsRecord() ? Json(text) : Json();
  } catch (const Error&) {
    return {};
  }
}

constexpr int publicly = 1;
constexpr int privately = 2;

// Reads who may see a part of a player's profile; `key` is the name of that privacy setting in the game's record.
int Visibility(const Json& record, std::string_view key) {
  const std::string name = Text(record, key);
  return name == "Public" ? publicly : name == "Private" ? privately : 0;
}

// Writes into a player's profile the badge and VIP tier that they have for a limited number of days.
void Mark(Json& profile, const Json& exposed) {
  for (const auto& [key, mark] : {std::pair("verification", "VERIFICATION_TYPE"), {"vip", "VIP"}, {"vip_m", "VIPm"}}) {
    profile.Set(key, Number(exposed, mark, 0));
  }
}

// The part of a player's profile that is made from the record that their device uploads.
Json Uploaded(const Core& core, const std::string& player, const Json& record, const Json& exposed) {
  Json profile = Json::Record{{"client_id", player},
                              {"client_name", Text(exposed, "name")},
                              {"bio", core.configuration.Censored(Text(record, "bio"))},
                              {"avatar", Number(exposed, "avatar", 43)},
                              {"client_level", Number(exposed, "boarder", 1)},
                              {"status", ""},
                              {"border", std::to_string(Number(exposed, "legendary_boarder", -1))},
                              {"version", Text(record, "version")},
                              {"achievements", Numbers(exposed.Find("achievements"), "Achievements")},
                              {"chamber_cup", Numbers(exposed.Find("chamber_cups"))},
                              {"total_wins", Text(record, "wincount", "0")},
                              {"friend_visibility", Visibility(record, "profile_friend_visibility")},
                              {"private_chat_permissibility", Number(exposed, "private_chat_permissibility", 0)},
                              {"profile_souvenir_visibility", Visibility(record, "profile_souvenir_visibility")},
                              {"vnn_token", player}};
  Mark(profile, exposed);
  // The player's statistics, such as won and lost games, are sent as texts with JSON in them, just as the game stores
  // them.
  for (const char* key : {"win_online", "lose_online", "win_offline", "lose_offline", "shop_info", "game_history"}) {
    if (Json text = Packed(record, key); !text.IsNull()) profile.Set(key, std::move(text));
  }
  return profile;
}

// The part of a player's profile that only changes when they upload something. For newcomers who haven't uploaded
// anything it has default values.
Json Lasting(Core& core, const Json& row) {
  const std::string uploaded = row["profile"].As<std::string>();
  const Json exposed = PublicProfileOf(core, row);
  if (uploaded.empty()) return Uploaded(core, row["id"].As<std::string>(), {}, exposed);
  Json profile = Json::Parse(uploaded);
  Mark(profile, exposed);
  return profile;
}

}  // namespace

Json SaveProfile(Core& core, const std::string& player, const Json& record, const Json& sent) {
  const Json before = PublicProfileOf(core, player);
  Json exposed = Expose(core, player, sent, before);
  ShowPrivileges(core, player, exposed);
  ShowBooster(core, player, exposed);
  Json uploaded = Uploaded(core, player, record, exposed);
  core.database.Query("UPDATE players SET record = ?, exposed = ?, profile = ? WHERE id = ?",
                      {record.Write(), exposed.Write(), uploaded.Write(), player});
  leaderboards::Update(core, player, record, exposed);
  return uploaded;
}

Json Profile(Core& core, const std::string& player, const std::string& viewer, Json uploaded) {
  const Json row = core.database.First(
      "SELECT id, exposed, profile, number, (SELECT count(DISTINCT reporter || json_extract(fields, '$.action'))"
      " FROM reports WHERE reported = id) AS reports FROM players WHERE id = ?",
      {player});
  if (row.IsNull()) throw Refusal(404, "not_found");
  Json profile = uploaded.IsNull() ? Lasting(core, row) : std::move(uploaded);
  const bool isOwn = player == viewer;
  profile.Set("client_number", isOwn && !row["number"].IsNull() ? row["number"] : Json(""));
  profile.Set("banned", IsBanned(core, player) ? "true" : "false");
  profile.Set("report", row["reports"]);
  const bool hidesFriends = !isOwn && profile["friend_visibility"] == Json(privately);
  profile.Set("friends", hidesFriends ? Json(Json::List()) : Friends(core, player, false));
  profile.Set("souvenirs", Souvenirs(core, player, viewer, 0)["souvenirs"]);
  const bool seesVisitors = isOwn || IsModerator(core, viewer);
  profile.Set("visitors", seesVisitors ? Visitors(core, player) : Json(Json::List()));
  profile.Set("can_show_visitors", isOwn && VisitorDaysOf(core, player) > 0);
  profile.Set("birthday", Birthday(core, player, viewer));
  profile.Set("tournament_booster", ShownBooster(core, player));
  profile.Set("souvenir_city_data", HasCity(core, player) ? CityTotals(core, player) : Json());
  return profile;
}

Json ProfileCard(Core& core, const std::string& player) {
  const Json profile = Lasting(core, Row(core, player));
  Json card;
  for (const char* key :
       {"client_id", "client_name", "avatar", "client_level", "border", "verification", "shop_info"}) {
    if (const Json* value = profile.Find(key)) card.Set(key, *value);
  }
  return card;
}

}  // namespace veloria::server::players
