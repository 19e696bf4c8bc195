#include "server/clans/Seasons.h"

#include <set>

#include "base/PersianDate.h"
#include "server/clans/Clans.h"
#include "server/core/Refusal.h"
#include "server/players/Gifts.h"
#include "server/push/Inbox.h"

namespace veloria::server::clans {

namespace {

using Stage = SeasonTime::Stage;

constexpr std::int64_t stages = 3;
constexpr std::int64_t day = 24 * 3600;

// Returns how many stages of clan seasons have passed since the first season began; each season has three. Returns -1
// before the first season.
std::int64_t Count(const SeasonTime& time) {
  return time.number < 0 ? -1 : time.number * stages + static_cast<std::int64_t>(time.stage);
}

void Give(Core& core, const std::string& player, int coins, int tickets) {
  if (coins + tickets == 0) return;
  const std::string code = players::CreateGift(
      core,
      {.version = "clan_season", .reward = Json::Record{{"coin", coins}, {"ticket", tickets}}, .receiver = player});
  push::Deliver(core, player,
                {.type = "gift",
                 .title = {.fa = "سهم شما از جایزهٔ فصل", .en = "Your share of the season's prize"},
                 .text = {.fa = "اکیپ شما در فصل دوئل جایزه برده است. این سهم شماست.",
                          .en = "Your clan has won a prize in the season of duels. This is your share."},
                 .gift = code});
}

// Begins a season of clan duels with new scores. Until the season's ranks are settled, all clans count as having got
// their prize, so that no game offers to share a prize that doesn't exist yet.
void BeginSeason(Core& core) {
  core.database.Query("UPDATE clans SET score = 0, place = NULL, is_paid = 1");
  core.database.Query("UPDATE clan_members SET score = 0, duels = 0");
}

// Gives every clan its final rank in the season; a clan without points wins nothing.
void SettleRanks(Core& core) {
  core.database.Query(
      "UPDATE clans SET place = ranks.place, is_paid = score = 0 FROM"
      " (SELECT id, row_number() OVER (ORDER BY score DESC, level DESC, id) - 1 AS place FROM clans) AS ranks"
      " WHERE ranks.id = clans.id");
  for (const Json& clan : core.database.Query("SELECT id, place, cups FROM clans WHERE place < ? AND score > 0",
                                              {Rules(core).rewards.size()})) {
    const int cup = Rules(core).rewards.at(clan["place"].As<std::size_t>()).cup;
    if (cup < 0) continue;
    Json cups = Json::Parse(clan["cups"].As<std::string>());
    cups.Add(cup);
    core.database.Query("UPDATE clans SET cups = ? WHERE id = ?", {cups.Write(), clan["id"]});
  }
}

// The members who have won duels for their clan in a season and still belong to it, with their numbers of duels; the
// longest-standing members come first.
Json::List WinnersOf(Core& core, const Json& clan, std::int64_t season) {
  return core.database.Query(
      "SELECT player, count(*) AS won FROM clan_duels JOIN clan_members USING (player, clan)"
      " WHERE clan = ? AND season = ? AND cups > 0 GROUP BY player ORDER BY joined",
      {clan["id"], season});
}

// Divides the prizes that no clan's creator has shared out, in equal parts among the members who have won duels. A
// remainder goes to those who have been in the clan the longest. Nobody gets more than their won duels are worth, and
// what is then left is lost.
void ShareTheRest(Core& core, std::int64_t season) {
  // What one won duel is worth when a clan's prize is divided. The text with the rules for clans, which players can
  // read, names the same numbers.
  constexpr int coinsForDuel = 2000, ticketsForDuel = 12;
  for (const Json& clan : core.database.Query("SELECT id, place FROM clans WHERE place < ? AND NOT is_paid",
                                              {Rules(core).rewards.size()})) {
    const ClanSeasonRewards& reward = Rules(core).rewards[clan["place"].As<std::size_t>()];
    const Json::List winners = WinnersOf(core, clan, season);
    const int count = static_cast<int>(winners.size());
    for (int i = 0; i < count; ++i) {
      const Json& winner = winners[static_cast<std::size_t>(i)];
      const int won = winner["won"].As<int>();
      const auto part = [&](int all) { return all / count + (i < all % count ? 1 : 0); };
      Give(core, winner["player"].As<std::string>(), std::min(part(reward.coin), won * coinsForDuel),
           std::min(part(reward.gem), won * ticketsForDuel));
    }
  }
  core.database.Query("UPDATE clans SET is_paid = 1 WHERE place IS NOT NULL AND NOT is_paid");
}

// Calculates which clan season it is, and in which stage. A season that has begun keeps its length and its game;
// changed settings only count from the season with the number `next` on.
SeasonTime TimeOf(Core& core, const Json& calendar, std::int64_t next) {
  const auto cycle = [](const ClanRules::SeasonRule& rule) {
    return (rule.playDays + rule.shareDays + rule.waitDays) * day;
  };
  const ClanRules::SeasonRule& wanted = Rules(core).season;
  ClanRules::SeasonRule present = wanted;
  present.playDays = calendar["play_days"].As<int>();
  present.shareDays = calendar["share_days"].As<int>();
  present.waitDays = calendar["wait_days"].As<int>();
  std::int64_t first = calendar["first"].As<std::int64_t>();
  const std::int64_t start = first + next * cycle(present);
  const bool isNew = core.Now() >= start;
  if (isNew) {
    first = start - next * cycle(wanted);
    present = wanted;
  }
  SeasonTime now = SeasonTime::At(present, first, core.Now());
  if (isNew || calendar["game"].IsNull()) {
    core.database.Query("UPDATE clan_calendar SET first = ?, play_days = ?, share_days = ?, wait_days = ?, game = ?",
                        {first, present.playDays, present.shareDays, present.waitDays, static_cast<int>(now.game)});
  } else if (now.stage != Stage::Wait) {
    now.game = static_cast<models::MapType>(calendar["game"].As<int>());
  }
  // In the pause between two clan seasons, players are told when the next season begins and ends.
  if (now.stage == Stage::Wait) now.end = now.start + wanted.playDays * day;
  return now;
}

}  // namespace

void PrepareSeasons(Core& core) {
  // The column `first` holds the time at which the first clan season would have begun if all seasons had been as long
  // as the present one.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS clan_calendar (first INTEGER NOT NULL, stage INTEGER NOT NULL, play_days INTEGER,"
      " share_days INTEGER, wait_days INTEGER, game INTEGER)");
  core.database.Query(
      "INSERT INTO clan_calendar (first, stage) SELECT ?, -1 WHERE NOT EXISTS (SELECT 1 FROM clan_calendar)",
      {core.Now() + day});
  const ClanRules::SeasonRule& rule = Rules(core).season;
  core.database.Query("UPDATE clan_calendar SET play_days = ?, share_days = ?, wait_days = ? WHERE play_days IS NULL",
                      {rule.playDays, rule.shareDays, rule.waitDays});
}

SeasonTime SettleDue(Core& core) {
  const Json calendar = core.database.First("SELECT * FROM clan_calendar");
  const std::int64_t done = calendar["stage"].As<std::int64_t>();
  const SeasonTime now = TimeOf(core, calendar, done < 0 ? 0 : done / stages + 1);
  const std::int64_t reached = Count(now);
  for (std::int64_t stage = done + 1; stage <= reached; ++stage) {
    core.database.Query("UPDATE clan_calendar SET stage = ?", {stage});
    switch (static_cast<Stage>(stage % stages)) {
      case Stage::Play:
        BeginSeason(core);
        break;
      case Stage::Share:
        SettleRanks(core);
        if (stage == reached) TellOfPrizes(core);
        break;
      case Stage::Wait:
        ShareTheRest(core, stage / stages);
    }
  }
  return now;
}

void TellOfPrizes(Core& core, const std::string& clan) {
  const Json calendar = core.database.First("SELECT * FROM clan_calendar");
  const std::int64_t stage = calendar["stage"].As<std::int64_t>();
  const std::int64_t end = TimeOf(core, calendar, stage / stages + 1).end + calendar["share_days"].As<int>() * day;
  // The letter that asks a clan's creator to share the prize names the last whole day for that, since letters are read
  // late and the exact end may be in the night.
  const DateTime last((end - day) * 1000);
  const Words when =
      core.Now() <= end - day
          ? Words{.fa = "تا پایان " + PersianDate::Of(last).Text(), .en = "by the end of " + last.Format("yyyy/MM/dd")}
          : Words{.fa = "همین حالا، پیش از پایان مهلت،", .en = "right now, before the time for it ends"};
  const push::Letter letter{
      .type = "msg",
      .title = {.fa = "اکیپ شما جایزه برده است", .en = "Your clan has won a prize"},
      .text = {
          .fa = "فصل دوئل تمام شد. جایزهٔ اکیپ را " + when.fa +
                " بین اعضا تقسیم کنید: بالای فهرست اکیپ‌ها روی بنر بزنید."
                " بعد از آن، بخشی از جایزه از دست می‌رود.",
          .en = "The season of duels is over. Share the prize among your members " + when.en +
                ": tap the banner above the list of clans. After that, part of it is lost."}};
  for (const Json& creator :
       core.database.Query("SELECT player FROM clan_members JOIN clans ON clans.id = clan WHERE is_creator AND"
                           " NOT is_paid AND place < ?1 AND (?2 = '' OR clans.id = ?2)",
                           {Rules(core).rewards.size(), clan})) {
    push::Deliver(core, creator["player"].As<std::string>(), letter);
  }
}

Json DescribeSeason(Core& core) {
  const SeasonTime season = SettleDue(core);
  const std::string id = std::to_string(season.stage == Stage::Wait ? season.number + 1 : season.number);
  Json rewards = Json::List();
  for (const ClanSeasonRewards& reward : Rules(core).rewards) {
    rewards.Add(Json::Record{{"coin", reward.coin},
                             {"gem", reward.gem},
                             {"border", -1},
                             {"avatar", -1},
                             {"cup", reward.cup},
                             {"season_id", id}});
  }
  return Json::Record{{"start_date", season.start},  {"end_date", season.end}, {"bio", ""},
                      {"name", "season " + id},      {"season_id", id},        {"rewards", std::move(rewards)},
                      {"slider", Rules(core).slides}};
}

void ShareReward(Core& core, const std::string& player, const std::string& clan, const Json& shares) {
  const Member creator = Require(core, player, clan);
  if (!creator.isCreator) throw Refusal(403, "no creator");
  const bool isTime = SettleDue(core).stage == Stage::Share;
  const Json row = Row(core, creator.clan);
  const std::size_t rank = row["place"].IsNull() ? SIZE_MAX : row["place"].As<std::size_t>();
  if (!isTime || rank >= Rules(core).rewards.size() || row["is_paid"].As<bool>()) {
    throw Refusal(409, "nothing to share");
  }

  std::int64_t coins = 0;
  std::int64_t tickets = 0;
  std::set<std::string> known;
  for (const Json& share : shares.Entries()) {
    const std::string member = share["client_id"].As<std::string>();
    const int coin = share["gift"]["coin"].As<int>();
    const int ticket = share["gift"]["ticket"].As<int>();
    if (coin < 0 || ticket < 0 || !known.insert(member).second) throw Refusal(400, "invalid share");
    if (Of(core, member).clan != creator.clan) throw Refusal(409, "no member");
    coins += coin;
    tickets += ticket;
    Give(core, member, coin, ticket);
  }
  // Refuses to share out another amount than the clan's prize: over a bad connection a request to share the prize of an
  // earlier season may arrive only now, and would use up a larger one.
  if (coins != Rules(core).rewards[rank].coin || tickets != Rules(core).rewards[rank].gem) {
    throw Refusal(400, "other prize");
  }
  core.database.Query("UPDATE clans SET is_paid = 1 WHERE id = ?", {row["id"]});
}

}  // namespace veloria::server::clans
