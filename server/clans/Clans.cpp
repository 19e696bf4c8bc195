/*
 * Keeps clans, their members, stones and join requests in SQLite tables, and answers from them who
 * belongs to a clan, who leads it and who may use its channels. Prepare has to run first, because
 * the other functions query the tables it creates. Nothing is cached here: each question reads the
 * database again. Of looks up a player's membership and ClanOf turns a channel's name back into a
 * clan id, and the permission checks compare the two. Describe and List build the answers for the
 * game from Summary and the rules of the clan's level. One SQL statement for choosing an heir
 * serves both the deletion trigger and ReplaceLeader.
 */
#include "server/clans/Clans.h"

#include "base/Folded.h"
#include "server/clans/Seasons.h"
#include "server/core/Refusal.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"

namespace veloria::server::clans {

namespace {

// Finds the rules for a clan's level. A clan may have reached a level that the configuration no longer has; then the
// highest one counts.
const ClanLevels& LevelOf(const Core& core, const Json& clan) {
  // Levels count from 1 and the vector from 0: with 10 configured levels, a clan of level 12 is
  // cut to 10 and gets entry 9. Level 0 or an empty list of levels makes at() throw.
  const std::vector<ClanLevels>& levels = Rules(core).levels;
  return levels.at(std::min(clan["level"].As<std::size_t>(), levels.size()) - 1);
}

// Describes a clan with those data that both the list of clans and the clan's own page show.
Json Summary(const Core& core, const Json& row) {
  // The level is shown as stored, while the border comes from LevelOf and so from the highest
  // configured level at most.
  return Json::Record{{"clan_id", row["id"].As<std::string>()},
                      {"name", row["name"]},
                      {"level", row["level"]},
                      {"score", row["score"]},
                      {"min_level", row["min_level"]},
                      {"is_sub_active", row["is_open"].As<bool>()},
                      {"bio", row["bio"]},
                      {"flag_index", row["flag"]},
                      {"border_index", LevelOf(core, row).borderIndex}};
}

// Joins the stored state of each stone with its configured rule. The kind is the index into the
// configured list, so reordering that list would give stored stones other rules, and a kind beyond
// its end makes at() throw.
Json Stones(Core& core, const Json& clan) {
  const int chosen = clan["chosen"].As<int>();
  Json stones = Json::List();
  for (const Json& row : core.database.Query("SELECT * FROM clan_stones WHERE clan = ? ORDER BY kind", {clan["id"]})) {
    const int kind = row["kind"].As<int>();
    const ClanRules::StoneRule& rule = Rules(core).stones.at(static_cast<std::size_t>(kind));
    stones.Add(Json::Record{{"stone_index", kind},
                            {"count", row["count"]},
                            {"donate", row["donate"]},
                            {"base_price", rule.basePrice},
                            {"max_donate", StonePrice(row["count"].As<int>(), rule.basePrice, clan["level"].As<int>())},
                            {"end_date", row["end_date"]},
                            {"chosen", kind == chosen ? 1 : 0},
                            {"min_stone_lvl", rule.minLevel}});
  }
  return stones;
}

// The beginning of an SQL statement that makes another member the leader of a clan: an admin, or else the member who
// has given the most. Members whose accounts are closed come last. The caller adds which clans are meant.
const std::string passToHeir =
    "UPDATE clan_members SET is_creator = player = (SELECT heir.player FROM clan_members AS heir"
    " WHERE heir.clan = clan_members.clan ORDER BY EXISTS (SELECT 1 FROM bans WHERE bans.player = heir.player"
    " AND type IN ('ban', 'full_ban') AND until > unixepoch()), heir.is_admin DESC, heir.donate DESC, heir.joined"
    " LIMIT 1)";

// Stores for each clan the simplified form of its name, by which similar names are found. Clans that were founded under
// earlier versions have none yet.
void FoldNames(Core& core) {
  // Clans that have a simplified name already are skipped, so running this at every start costs
  // little. In one transaction, a failure midway leaves no clan half converted.
  core.database.Transaction([&] {
    for (const Json& clan : core.database.Query("SELECT id, name FROM clans WHERE folded_name IS NULL")) {
      core.database.Query("UPDATE clans SET folded_name = ? WHERE id = ?",
                          {Folded(clan["name"].As<std::string>()), clan["id"]});
    }
  });
}

}  // namespace

// Can run at every start, since what exists already is left alone. For the same reason, a column
// added to one of these statements doesn't reach a table that exists already.
void Prepare(Core& core) {
  // AUTOINCREMENT keeps the id of a dissolved clan from being given out again, so a new clan can't
  // inherit a channel name such as "12-chat". NOCASE makes names that differ only in the case of
  // ASCII letters count as equal.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS clans (id INTEGER PRIMARY KEY AUTOINCREMENT,"
      " name TEXT NOT NULL UNIQUE COLLATE NOCASE, flag INTEGER NOT NULL, level INTEGER NOT NULL DEFAULT 1,"
      " donate INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 0, min_level INTEGER NOT NULL DEFAULT 20,"
      " is_open INTEGER NOT NULL DEFAULT 1, bio TEXT NOT NULL DEFAULT '', rules TEXT NOT NULL DEFAULT '',"
      " permissions TEXT NOT NULL DEFAULT '', cups TEXT NOT NULL DEFAULT '[]', chosen INTEGER NOT NULL DEFAULT 0,"
      " place INTEGER, is_paid INTEGER NOT NULL DEFAULT 0, duel_day INTEGER NOT NULL DEFAULT 0,"
      " duels INTEGER NOT NULL DEFAULT 0, folded_name TEXT)");
  core.database.Query("CREATE INDEX IF NOT EXISTS clans_by_folded_name ON clans (folded_name)");
  FoldNames(core);
  // With the player alone as primary key, nobody can be in two clans at once. Deleting a player
  // deletes the membership too, which sets off the trigger below.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS clan_members (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " clan INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE, is_creator INTEGER NOT NULL DEFAULT 0,"
      " is_admin INTEGER NOT NULL DEFAULT 0, is_dueller INTEGER NOT NULL DEFAULT 0, donate INTEGER NOT NULL DEFAULT 0,"
      " score INTEGER NOT NULL DEFAULT 0, duels INTEGER NOT NULL DEFAULT 0, joined INTEGER NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS members_of_clan ON clan_members (clan, joined)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS clan_stones (clan INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE,"
      " kind INTEGER NOT NULL, count INTEGER NOT NULL DEFAULT 1, donate INTEGER NOT NULL DEFAULT 0,"
      " end_date INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (clan, kind))");
  // The key allows one request per player and clan. The table must keep its rowid, because List
  // uses it to order requests of the same time.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS clan_requests (clan INTEGER NOT NULL REFERENCES clans (id) ON DELETE CASCADE,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, asked_at INTEGER NOT NULL,"
      " is_answered INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (clan, player))");
  // The primary key begins with the clan, so it doesn't help List, which searches by player.
  core.database.Query("CREATE INDEX IF NOT EXISTS clan_requests_of_player ON clan_requests (player)");
  // Runs for each deleted membership. If the leader goes, the heir is chosen among those who
  // remain; if an ordinary member goes, the leader stays. When the last member goes, the clan is
  // deleted, and its stones and requests with it. A changed text doesn't replace a trigger that a
  // database has already, unless that one is dropped first.
  const std::string succession =
      "CREATE TRIGGER IF NOT EXISTS clan_succession AFTER DELETE ON clan_members BEGIN " + passToHeir +
      " WHERE clan = OLD.clan AND OLD.is_creator;"
      " DELETE FROM clans WHERE id = OLD.clan AND NOT EXISTS (SELECT 1 FROM clan_members WHERE clan = OLD.clan); END";
  core.database.Query(succession.c_str());
}

// Does nothing for players who lead no clan. The present leader takes part in the choice as well,
// so a ban has to be stored before this call if it is to put them last.
void ReplaceLeader(Core& core, const std::string& player) {
  SettleDue(core);
  const Member member = Of(core, player);
  if (!member.isCreator) return;
  // Sets is_creator for all members in one statement, to 1 for the heir and 0 for the others, so
  // there is no moment with two leaders.
  core.database.Query((passToHeir + " WHERE clan = ?").c_str(), {member.clan});
  // Comes after the change, so that the new leader is already in the table.
  TellOfPrizes(core, member.clan);
}

// Throws for an unknown clan, so callers can use the row without checking it. Describe makes its
// own query instead, because it answers with null.
Json Row(Core& core, const std::string& clan) {
  Json row = core.database.First("SELECT * FROM clans WHERE id = ?", {clan});
  if (row.IsNull()) throw Refusal(404, "unknown clan");
  return row;
}

// Gives null if the clan has no such stone.
Json StoneRow(Core& core, const std::string& clan, DonateGoal kind) {
  return core.database.First("SELECT * FROM clan_stones WHERE clan = ? AND kind = ?", {clan, static_cast<int>(kind)});
}

// The end date itself no longer counts: a stone that ends at 1000 isn't running at 1000. The
// default of 0 means that it isn't running.
bool IsRunning(Core& core, const std::string& clan, DonateGoal kind) {
  return StoneRow(core, clan, kind)["end_date"].As<std::int64_t>() > core.Now();
}

// For a player without a clan the result has an empty clan id, by which callers recognise this
// case.
Member Of(Core& core, const std::string& player) {
  const Json row = core.database.First("SELECT * FROM clan_members WHERE player = ?", {player});
  if (row.IsNull()) return {};
  return {.clan = row["clan"].As<std::string>(),
          .isCreator = row["is_creator"].As<bool>(),
          .isAdmin = row["is_admin"].As<bool>(),
          .isDueller = row["is_dueller"].As<bool>()};
}

// An empty name accepts whichever clan the player is in. A member of clan 12 passes with "" or
// "12" and is refused with "13".
Member Require(Core& core, const std::string& player, const std::string& named) {
  Member member = Of(core, player);
  if (member.clan.empty() || (!named.empty() && named != member.clan)) throw Refusal(403, "no member");
  return member;
}

std::vector<std::string> MembersOf(Core& core, const std::string& clan) {
  std::vector<std::string> members;
  for (const Json& row :
       core.database.Query("SELECT player FROM clan_members WHERE clan = ? ORDER BY joined", {clan})) {
    members.push_back(row["player"].As<std::string>());
  }
  return members;
}

int CountMembers(Core& core, const std::string& clan) {
  return core.database.First("SELECT count(*) AS members FROM clan_members WHERE clan = ?", {clan})["members"]
      .As<int>();
}

// A clan with 30 members and a limit of 30 has no place left. An unknown clan ends in the Refusal
// from Row.
bool HasPlace(Core& core, const std::string& clan) {
  return CountMembers(core, clan) < LevelOf(core, Row(core, clan)).maxMember;
}

// Reverses the channel names that Describe gives out. "12-chat" gives "12", while "12-chatter",
// "chat" and "12" give an empty text, which means that the channel belongs to no clan.
std::string ClanOf(const std::string& channel) {
  const std::size_t end = channel.find_first_not_of("0123456789");
  if (end == 0 || end == channel.npos) return {};
  const std::string kind = channel.substr(end);
  return kind == "-chat" || kind == "-voice" ? channel.substr(0, end) : "";
}

// Says yes to everybody for channels that belong to no clan. Whether the player is a moderator is
// looked up last, when membership hasn't settled it.
bool MayUse(Core& core, const std::string& player, const std::string& channel) {
  const std::string clan = ClanOf(channel);
  return clan.empty() || Of(core, player).clan == clan || players::IsModerator(core, player);
}

bool MayModerate(Core& core, const std::string& player, const std::string& channel) {
  const std::string clan = ClanOf(channel);
  const Member member = Of(core, player);
  // A public channel and a player without a clan both give an empty id; the first test keeps these
  // from counting as a match.
  return !clan.empty() && member.clan == clan && member.Leads();
}

int DuelsLeft(Core& core, const Json& clan) {
  // The count needs no reset at midnight, since duels stored under another day are ignored. At
  // level 5 with 3 duels today, 2 are left; if the 3 were yesterday's, 5 are left. Whoever stores
  // a duel therefore has to store its day too.
  const bool isToday = clan["duel_day"] == Json(leaderboards::PeriodOf("daily", core.Now()).index);
  return std::max(0, clan["level"].As<int>() - (isToday ? clan["duels"].As<int>() : 0));
}

// Gives null for an unknown clan. The profiles and the members' data are filled in the same loop,
// so entries at the same position belong to the same player, with the leader first.
Json Describe(Core& core, const std::string& clan) {
  const Json row = core.database.First("SELECT * FROM clans WHERE id = ?", {clan});
  if (row.IsNull()) return {};
  const std::string id = row["id"].As<std::string>();
  Json described = Summary(core, row);
  Json admins = Json::List();
  Json exposed = Json::List();
  Json members = Json::List();
  for (const Json& member : core.database.Query(
           "SELECT clan_members.*, players.id, players.exposed FROM clan_members JOIN players ON players.id = player"
           " WHERE clan = ? ORDER BY is_creator DESC, is_admin DESC, joined",
           {clan})) {
    if (member["is_creator"].As<bool>()) described.Set("creator_id", member["player"]);
    if (member["is_admin"].As<bool>()) admins.Add(member["player"]);
    exposed.Add(players::PublicProfileOf(core, member));
    members.Add(Json::Record{{"client_id", member["player"]},
                             {"clan_id", id},
                             {"donate", member["donate"]},
                             {"is_admin", member["is_admin"].As<bool>()},
                             {"is_creator", member["is_creator"].As<bool>()},
                             {"is_dueller", member["is_dueller"].As<bool>()},
                             {"score", member["score"]},
                             {"xp", 0},
                             {"war_count", member["duels"]}});
  }
  // Sent as JSON text inside a string, unlike members_data, which is a real list.
  described.Set("admins_id", admins.Write());
  described.Set("permissions", row["permissions"]);
  // The stored cups are text. Parsing them first puts them into the record as a list instead of a
  // quoted string; then the whole record is written as text.
  described.Set("expose_data", Json(Json::Record{{"ChamberCups", Json::Parse(row["cups"].As<std::string>())}}).Write());
  described.Set("war_limit", DuelsLeft(core, row));
  described.Set("season_reward_received", row["is_paid"].As<bool>());
  described.Set("rules", row["rules"]);
  described.Set("members_cap", LevelOf(core, row).maxMember);
  described.Set("donate", row["donate"]);
  described.Set("donate_max", Rules(core).TicketsFrom(row["level"].As<int>()));
  // Shows the rank that the clan had at the end of the season, since its prize depends on that. A rank calculated now
  // would be better if a better clan has been dissolved since.
  if (!row["place"].IsNull()) described.Set("place", row["place"]);
  // ClanOf has to recognise both endings. If one changes only here, the channel counts as
  // belonging to no clan and MayUse opens it to everybody.
  described.Set("voice_chat_id", id + "-voice");
  described.Set("chat_id", id + "-chat");
  // Has to be read before the list is moved away below.
  described.Set("member_count", members.Size());
  described.Set("members_expose_data", std::move(exposed));
  described.Set("members_data", std::move(members));
  described.Set("stones", Stones(core, row));
  return described;
}

Json List(Core& core, const std::string& player) {
  // Comes before the queries, so that they see what settling a season has stored.
  const bool isPlayed = SettleDue(core).stage == SeasonTime::Stage::Play;
  Json clans = Json::List();
  // The player's own clan is listed even if it isn't among the best, so there may be one clan more
  // than the limit. An empty id matches no clan.
  const std::string own = Of(core, player).clan;
  // Lists only the best clans, as there may be very many. While a season is played no clan has a rank yet, so they are
  // ordered by their score.
  for (const Json& row :
       core.database.Query("SELECT *, (SELECT count(*) FROM clan_members WHERE clan = clans.id) AS members FROM clans"
                           " WHERE id = ? OR id IN (SELECT id FROM clans"
                           "  ORDER BY place IS NULL, place, score DESC, level DESC, id LIMIT ?)"
                           " ORDER BY place IS NULL, place, score DESC, level DESC, id",
                           {own, limits::listedClans})) {
    Json clan = Summary(core, row);
    clan.Set("member_count", row["members"]);
    clans.Add(std::move(clan));
  }
  // Shows the clan that the player asked last; between requests of the same time, the row number
  // decides.
  const Json asked = core.database.First(
      "SELECT name FROM clan_requests JOIN clans ON clans.id = clan WHERE player = ?"
      " ORDER BY asked_at DESC, clan_requests.rowid DESC",
      {player});
  return Json::Record{{"my_clan_data", own.empty() ? Json() : Describe(core, own)},
                      {"asked_clan", asked.IsNull() ? Json("") : asked["name"]},
                      {"clans_data", std::move(clans)},
                      {"season_status", isPlayed ? "active" : "closed"}};
}

}  // namespace veloria::server::clans
