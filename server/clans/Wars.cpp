#include "server/clans/Wars.h"

#include "server/clans/Seasons.h"
#include "server/core/Refusal.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"

namespace veloria::server::clans {

namespace {

std::int64_t Today(Core& core) { return leaderboards::PeriodOf("daily", core.Now()).index; }

// The clan season that is being played; nothing between seasons.
std::optional<SeasonTime> Season(Core& core) {
  const SeasonTime season = SettleDue(core);
  return season.stage == SeasonTime::Stage::Play ? std::optional(season) : std::nullopt;
}

struct WarMap {
  models::MapType game = models::MapType::None;
  int cups = 0;
};

// Finds in the game's catalogue the maps on which members of different clans play duels.
std::map<std::string, WarMap> WarMaps(const Core& core) {
  std::map<std::string, WarMap> maps;
  for (const Json& step : core.configuration.GameData("online_maps_data_v2")["steps"].Entries()) {
    std::map<std::string, std::string> items;
    for (const char* list : {"win_conditions", "rewards"}) {
      for (const Json& item : step[list].Entries()) {
        items[item["item"].As<std::string>()] = item["item_count"].As<std::string>();
      }
    }
    const auto number = [&](const char* key) { return std::atoi(items[key].c_str()); };
    const bool isWar = number("category_type") == static_cast<int>(models::MapType::ClanWars);
    if (!isWar || number("cup") == 0) continue;  // leaves out tables for duels within one clan, which bring no points
    maps[step["name"].As<std::string>()] = {static_cast<models::MapType>(number("sub_category_type")), number("cup")};
  }
  return maps;
}

// The result that is stored when a player has left a clan duel and the computer has won it in their place. For that
// player it counts as lost, since their game has already told them so.
constexpr const char* forfeit = "Left";

void Note(Core& core, const std::string& room, const std::string& player, const std::string& clan, int cups) {
  core.database.Query("INSERT INTO clan_duels (room, player, clan, season, day, map_cups) VALUES (?, ?, ?, ?, ?, ?)",
                      {room, player, clan, SettleDue(core).number, Today(core), cups});
  core.database.Query("UPDATE clan_members SET duels = duels + 1 WHERE player = ?", {player});
}

// Stores how a clan duel ended for one of its two players; `own` is that player's position in the list of the two.
void Count(Core& core, const Json& duel, const Duellists& players, std::size_t own, const Json& report) {
  const std::string player = players[own].id;
  const std::string clan = duel["clan"].As<std::string>();
  const int lead = players[own].points - players[1 - own].points;
  const bool isDoubled = lead >= 0 && IsRunning(core, clan, DonateGoal::DoubleScore);
  const int loserPoints = std::min(players[0].points, players[1].points);
  const auto season = Season(core);
  const bool counts = season && duel["season"] == Json(season->number) && Of(core, player).clan == clan;
  // When the computer has won a duel for a player who had left, that player's clan gets no points, and the other clan
  // loses none.
  const bool isFair = !players[lead < 0 ? 1 - own : own].hasLeft;
  int cups = counts && isFair ? duel["map_cups"].As<int>() : 0;
  if (isDoubled) cups *= 2;
  if (lead < 0) {
    // A lost duel costs a member at most the points that they have, so that no score falls below 0.
    const int score =
        core.database.First("SELECT score FROM clan_members WHERE player = ?", {player}).GetChecked("score", 0);
    cups = IsRunning(core, clan, DonateGoal::NoDuelPenalty) ? 0 : -std::min(cups, score);
  }
  const char* mark = lead > 0 && !isFair             ? forfeit
                     : isDoubled && cups > 0         ? "Booster"
                     : lead != 0 && loserPoints == 0 ? "Mercy"
                                                     : "";
  core.database.Query("UPDATE clan_duels SET cups = ?, mark = ?, report = ? WHERE room = ? AND player = ?",
                      {cups, mark, report.Write(), duel["room"], player});
  core.database.Query("UPDATE clan_members SET score = max(0, score + ?) WHERE player = ?", {cups, player});
  core.database.Query("UPDATE clans SET score = max(0, score + ?) WHERE id = ?", {cups, clan});
}

Json Report(const Json::List& duels) {
  int cups = 0;
  int wins = 0;
  int losses = 0;
  Json results = Json::List();
  Json players = Json::List();
  for (const Json& duel : duels) {
    Json report = Json::Parse(duel["report"].As<std::string>());
    const bool isFirst = report["p1_id"] == duel["player"];
    const int lead = report["p1_score"].As<int>() - report["p2_score"].As<int>();
    const int own = isFirst ? lead : -lead;
    const bool isForfeit = duel["mark"] == Json(forfeit);
    wins += own > 0 && !isForfeit;
    losses += own < 0 || isForfeit;
    cups += duel["cups"].As<int>();
    results.Add(duel["mark"]);
    players.Add(std::move(report));
  }
  return Json::Record{{"final_score", cups},
                      {"lose_count", losses},
                      {"results", std::move(results)},
                      {"wars_players", std::move(players)},
                      {"win_count", wins}};
}

bool IsNoted(Core& core, const std::string& room, const std::string& player) {
  return !core.database.First("SELECT 1 FROM clan_duels WHERE room = ? AND player = ?", {room, player}).IsNull();
}

}  // namespace

void PrepareWars(Core& core) {
  const std::map<std::string, WarMap> maps = WarMaps(core);
  for (const models::MapType game : Rules(core).season.games) {
    const bool isPlayed = std::ranges::any_of(maps, [&](const auto& map) { return map.second.game == game; });
    if (!isPlayed) throw Error("clans.json: clans have no map for the season's game " + NameOf(game));
  }
  // Creates the table of clan duels, with a row for each player who has spent a duel; its `report` is missing while the
  // duel is played.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS clan_duels (room TEXT NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON"
      " DELETE CASCADE, clan INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE, season INTEGER NOT NULL,"
      " day INTEGER NOT NULL, map_cups INTEGER NOT NULL, cups INTEGER NOT NULL DEFAULT 0,"
      " mark TEXT NOT NULL DEFAULT '', report TEXT, PRIMARY KEY (room, player))");
  core.database.Query("CREATE INDEX IF NOT EXISTS duels_of_player ON clan_duels (player, season)");
  core.database.Query("CREATE INDEX IF NOT EXISTS duels_of_clan ON clan_duels (clan)");
}

void GiveBackCutDuels(Core& core) {
  // Duels on the match server aren't given back: players there don't report lost duels, so one without a result may
  // have been lost.
  const Json::List cut = core.database.Query(
      "SELECT rowid, room, player, clan FROM clan_duels WHERE report IS NULL AND day = ? AND room NOT LIKE 'told-%'",
      {Today(core)});
  for (const Json& duel : cut) {
    if (core.keptRooms.GoesOn(duel["room"].As<std::string>())) continue;
    if (!IsRunning(core, duel["clan"].As<std::string>(), DonateGoal::InfiniteDuel)) {
      core.database.Query("UPDATE clans SET duels = max(0, duels - 1) WHERE id = ?", {duel["clan"]});
    }
    core.database.Query("UPDATE clan_members SET duels = max(0, duels - 1) WHERE player = ?", {duel["player"]});
    core.database.Query("DELETE FROM clan_duels WHERE rowid = ?", {duel["rowid"]});
  }
}

bool CanDuel(Core& core, const std::string& player) {
  const Member member = Of(core, player);
  if (!Season(core) || member.clan.empty() || !member.MayDuel()) return false;
  const Json clan = Row(core, member.clan);
  if (clan["level"].As<int>() < Rules(core).minimumDuelLevel) return false;
  return DuelsLeft(core, clan) > 0 || IsRunning(core, member.clan, DonateGoal::InfiniteDuel);
}

namespace {

// Uses up one of the duels that the player's clan may play today. Returns false when the player can't duel now.
bool SpendDuel(Core& core, const std::string& player) {
  if (!CanDuel(core, player)) return false;
  const std::string clan = Of(core, player).clan;
  if (!IsRunning(core, clan, DonateGoal::InfiniteDuel)) {
    core.database.Query(
        "UPDATE clans SET duels = CASE duel_day WHEN ?1 THEN duels + 1 ELSE 1 END, duel_day = ?1 WHERE id = ?2",
        {Today(core), clan});
  }
  return true;
}

// Players may only report the results of clan duels themselves if there is a match server; the room server knows how
// its duels end.
void RequireMatches(const Core& core) {
  if (!core.hasMatchPlace) throw Refusal(409, "no match server");
}

}  // namespace

std::array<bool, 2> BeginDuel(Core& core, const std::string& room, const std::string& map, const Duellists& players) {
  std::array<bool, 2> claims{};
  const std::map<std::string, WarMap> maps = WarMaps(core);
  const auto war = maps.find(map);
  if (war == maps.end()) return claims;
  const auto season = Season(core);
  const std::array clans = {Of(core, players[0].id).clan, Of(core, players[1].id).clan};
  if (!season || season->game != war->second.game || clans[0] == clans[1]) return claims;
  for (std::size_t i = 0; i < players.size(); ++i) {
    // A game that goes on after the services have died may begin a second time.
    claims[i] = IsNoted(core, room, players[i].id);
    if (claims[i]) continue;
    claims[i] = SpendDuel(core, players[i].id);
    if (claims[i]) Note(core, room, players[i].id, clans[i], war->second.cups);
  }
  return claims;
}

void EndDuel(Core& core, const std::string& room, const Duellists& players) {
  Json report = Json::Record{{"end_time", configuration::DateText(core.Now())}};
  for (const std::size_t i : {0, 1}) {
    const std::string name = i == 0 ? "p1" : "p2";
    report.Set(name, players[i].name);
    report.Set(name + "_id", players[i].id);
    report.Set(name + "_clan_id", Of(core, players[i].id).clan);
    report.Set(name + "_score", players[i].points);
  }
  for (const std::size_t i : {0, 1}) {
    const Json duel = core.database.First("SELECT * FROM clan_duels WHERE room = ? AND player = ? AND report IS NULL",
                                          {room, players[i].id});
    if (!duel.IsNull()) Count(core, duel, players, i, report);
  }
}

bool StartDuel(Core& core, const std::string& player) {
  RequireMatches(core);
  const auto season = Season(core);
  if (!season || !SpendDuel(core, player)) return false;
  int cups = 0;
  for (const auto& [id, map] : WarMaps(core)) {
    if (map.game == season->game) cups = map.cups;
  }
  Note(core, "told-" + Secrets::NewToken(), player, Of(core, player).clan, cups);
  return true;
}

void WinDuel(Core& core, const std::string& player, const std::string& loser, const std::string& loserClan, int cups) {
  RequireMatches(core);
  const std::string clan = Require(core, player).clan;
  // Finds the winner's latest duel that has no result yet. Older ones without a result may have been lost, which
  // players don't report.
  const Json duel = core.database.First(
      "SELECT * FROM clan_duels WHERE player = ? AND report IS NULL AND room LIKE 'told-%' ORDER BY rowid DESC LIMIT 1",
      {player});
  if (duel.IsNull()) throw Refusal(409, "no duel");
  Row(core, loserClan);
  if (clan == loserClan || Of(core, loser).clan != loserClan) throw Refusal(404, "unknown loser");
  core.database.Query("UPDATE clan_duels SET map_cups = min(map_cups, ?) WHERE room = ?",
                      {std::max(0, cups), duel["room"]});
  EndDuel(core, duel["room"].As<std::string>(),
          {{{player, players::ShownName(core, player), 1}, {loser, players::ShownName(core, loser), 0}}});
}

Json DailyReport(Core& core, const std::string& clan, const std::string& member) {
  return Report(
      core.database.Query("SELECT * FROM clan_duels WHERE player = ? AND clan = ? AND day = ? AND report IS"
                          " NOT NULL ORDER BY rowid DESC",
                          {member, clan, Today(core)}));
}

Json SeasonReport(Core& core, const std::string& clan, const std::string& member) {
  const auto season = Season(core);
  if (!season) return {};
  return Report(
      core.database.Query("SELECT * FROM clan_duels WHERE player = ? AND clan = ? AND season = ? AND report"
                          " IS NOT NULL ORDER BY rowid DESC",
                          {member, clan, season->number}));
}

}  // namespace veloria::server::clans
