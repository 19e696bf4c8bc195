/*
 * Runs the raffles of a challenge, from the players' progress and chances to the winners and the
 * page that shows them. Reach and AddChance record what players have done. Once the course is
 * over, Draw picks at most one winner for each cup through DrawCup, which has Reward send the
 * tickets. Winners only reads, so new winners show up there only after Draw has run. The state
 * lies in the database, where a row in challenge_draws marks a course as drawn.
 */
#include "server/challenges/Winners.h"

#include <set>

#include "base/Random.h"
#include "server/players/Exposed.h"
#include "server/players/Gifts.h"
#include "server/push/Inbox.h"

namespace veloria::server::challenges {

namespace {

// Being 64 bits wide, this also makes the offset in Winners a 64-bit product, so that a huge page
// number can't overflow it.
constexpr std::int64_t pageSize = 20;

// Describes a player for the page about a challenge's raffles, from a database row with their `id`, their public
// profile (`exposed`) and the `cups` that they have won.
Json Participant(Core& core, const Json& row) {
  const Json exposed = players::PublicProfileOf(core, row);
  const auto number = [&](const char* key, int fallback) { return players::Number(exposed, key, fallback); };
  return Json::Record{{"client_id", row["id"]},
                      {"name", players::Text(exposed, "name")},
                      {"avatar", number("avatar", 43)},
                      {"boarder", number("boarder", 1)},
                      {"legendary_boarder", number("legendary_boarder", -1)},
                      {"VERIFICATION_TYPE", number("VERIFICATION_TYPE", 0)},
                      {"VIP", number("VIP", 0) == 1},
                      {"VIPm", number("VIPm", 0) == 1},
                      {"challenge_rewards", Json::Parse(row["cups"].As<std::string>())},
                      {"challenge_rewards_with_chance", Json::Record()}};
}

Json List(Core& core, const Json::List& rows) {
  Json list = Json::List();
  for (const Json& row : rows) list.Add(Participant(core, row));
  return list;
}

// Describes the player's own chances for the page about a challenge's raffles. Players who haven't taken part are
// described, too, as long as they can still win; afterwards they get null.
Json Own(Core& core, const Course& course, const std::string& player) {
  // For a player without cups json_group_array still gives an empty array, so Participant can
  // parse `cups` in any case. ?3 is true until the course ends and lets players without progress
  // through.
  const Json row = core.database.First(
      "SELECT id, exposed, (SELECT json_group_array(cup) FROM challenge_winners WHERE challenge = ?1 AND player = id)"
      " AS cups FROM players WHERE id = ?2 AND (?3 OR EXISTS"
      " (SELECT 1 FROM challenge_progress WHERE challenge = ?1 AND player = id))",
      {course.id, player, core.Now() < course.end});
  if (row.IsNull()) return {};
  Json entry = Participant(core, row);
  Json chances = Json::Record();
  // A cup may be raffled at several steps, so the chances are summed over them: 2 at one step and
  // 1 at another show as 3 for that cup.
  for (const Json& cup : core.database.Query(
           "SELECT cup, sum(chances) AS chances FROM challenge_chances WHERE challenge = ? AND player = ? GROUP BY cup",
           {course.id, player})) {
    chances.Set(cup["cup"].As<std::string>(), cup["chances"]);
  }
  entry.Set("challenge_rewards_with_chance", std::move(chances));
  return entry;
}

// Sends the winner of a raffled cup the tickets that come with it.
void Reward(Core& core, const Raffle& raffle, const std::string& winner) {
  if (raffle.tickets < 1) return;
  const players::Gift tickets{
      .version = "raffle", .reward = Json::Record{{"ticket", raffle.tickets}}, .receiver = winner};
  push::Deliver(
      core, winner,
      {.type = "gift",
       .title = {.fa = "برندهٔ قرعه‌کشی شدید!", .en = "You have won the raffle!"},
       .text =
           {.fa =
                "نام شما برای یک جام چالش درآمد. این بلیت‌ها هدیهٔ شماست.",
            .en = "Your name was drawn for one of the challenge's cups. These tickets are your gift."},
       .gift = players::CreateGift(core, tickets)});
}

// Draws by weight: `place` is a position in the row of all chances, and the player whose chances
// take it below 0 wins. With chances of 1, 3 and 2, `all` is 6, and a place of 4 becomes 3, then
// 0, then -2, so the third player wins. A place of 0 goes to the first. The test must let 0 pass
// on, or the second player would win here with one chance too many. When nobody has a chance in
// the cup, the loop has no rows and there is no winner.
void DrawCup(Core& core, const Course& course, const Raffle& raffle, Random& random) {
  const Json::List rows = core.database.Query(
      "SELECT player, sum(chances) AS chances FROM challenge_chances WHERE challenge = ? AND cup = ? GROUP BY player",
      {course.id, raffle.cup});
  int all = 0;
  for (const Json& row : rows) all += row["chances"].As<int>();
  int place = random.Range(0, all);
  for (const Json& row : rows) {
    place -= row["chances"].As<int>();
    if (place >= 0) continue;
    core.database.Query("INSERT OR IGNORE INTO challenge_winners (challenge, cup, player) VALUES (?, ?, ?)",
                        {course.id, raffle.cup, row["player"]});
    return Reward(core, raffle, row["player"].As<std::string>());
  }
}

}  // namespace

void PrepareWinners(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS challenge_draws (challenge TEXT PRIMARY KEY, drawn_at INTEGER NOT NULL)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS challenge_winners (challenge TEXT NOT NULL, cup INTEGER NOT NULL,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, PRIMARY KEY (challenge, cup))");
  core.database.Query("CREATE INDEX IF NOT EXISTS challenge_winners_of_player ON challenge_winners (player)");
}

// Progress never goes down: after 5 steps, a report of 3 leaves 5 in place, so reports may come
// twice or out of order.
void Reach(Core& core, const Course& course, const std::string& player, std::int64_t steps) {
  core.database.Query(
      "INSERT INTO challenge_progress (challenge, player, steps) VALUES (?, ?, ?)"
      " ON CONFLICT DO UPDATE SET steps = max(steps, excluded.steps)",
      {course.id, player, steps});
}

// The first call inserts a single chance, and later ones add to it while the limit of the step
// isn't reached. With mostChances = 3, three calls return true; at the fourth the WHERE fails,
// nothing is changed or returned, and the result is false.
bool AddChance(Core& core, const Course& course, const Raffle& raffle, const std::string& player) {
  return !core.database
              .Query(
                  "INSERT INTO challenge_chances (challenge, player, step, cup, chances) VALUES (?, ?, ?, ?, 1)"
                  " ON CONFLICT DO UPDATE SET chances = chances + 1 WHERE chances < ? RETURNING chances",
                  {course.id, player, raffle.step, raffle.cup, raffle.mostChances})
              .empty();
}

bool IsDrawn(Core& core, const Course& course) {
  return !core.database.First("SELECT 1 FROM challenge_draws WHERE challenge = ?", {course.id}).IsNull();
}

void Draw(Core& core, const Course& course) {
  if (core.Now() < course.end) return;
  // RETURNING gives a row only if the insert took place, so a repeated call finds the course
  // already marked and stops before it could draw or send rewards again.
  const bool isFirst = !core.database
                            .Query(
                                "INSERT OR IGNORE INTO challenge_draws (challenge, drawn_at) VALUES (?, ?)"
                                " RETURNING challenge",
                                {course.id, core.Now()})
                            .empty();
  if (!isFirst) return;
  // Sixteen hexadecimal digits make 64 bits, as much as stoull can return; a longer piece of the
  // token could make it throw.
  Random random(std::stoull(Secrets::NewToken().substr(0, 16), nullptr, 16));
  std::set<int> drawn;
  for (const Raffle& raffle : course.raffles) {
    // DrawCup already counts the chances from all steps with this cup, so a second raffle for it
    // is skipped. The tickets are those of the first raffle in the list.
    if (drawn.insert(raffle.cup).second) DrawCup(core, course, raffle, random);
  }
}

Json Winners(Core& core, const Course& course, const std::string& player, int winnersPage, int participantsPage) {
  const auto page = [&](const char* query, int number) {
    // Pages count from 0, and negative numbers give the first one: page 2 skips 40 rows and shows
    // the next 20.
    return List(core, core.database.Query(query, {course.id, pageSize, std::max(number, 0) * pageSize}));
  };
  const Json counts = core.database.First(
      "SELECT (SELECT count(*) FROM challenge_progress WHERE challenge = ?1) AS everybody,"
      " (SELECT count(DISTINCT player) FROM challenge_chances WHERE challenge = ?1) AS raffled",
      {course.id});
  // `cups` differs between the lists: for winners it holds the cups they have won, for
  // participants those they have chances in. Participants with equal totals are ordered by id, so
  // that the pages neither repeat nor miss anyone while the chances stay the same. The order is
  // given again outside, since a join needn't keep that of the inner query.
  return Json::Record{
      {"winners", page("SELECT id, exposed, json_group_array(cup) AS cups FROM players JOIN challenge_winners"
                       " ON player = id WHERE challenge = ? GROUP BY id ORDER BY max(cup) DESC LIMIT ? OFFSET ?",
                       winnersPage)},
      {"participants", page("SELECT id, exposed, (SELECT json_group_array(DISTINCT cup) FROM challenge_chances"
                            "  WHERE challenge = ?1 AND player = id) AS cups FROM"
                            " (SELECT player, sum(chances) AS total FROM challenge_chances WHERE challenge = ?1"
                            "  GROUP BY player ORDER BY total DESC, player LIMIT ?2 OFFSET ?3)"
                            " JOIN players ON id = player ORDER BY total DESC, id",
                            participantsPage)},
      {"current_player", Own(core, course, player)},
      {"total_lottery_participants", counts["raffled"]},
      {"total_participants", counts["everybody"]}};
}

}  // namespace veloria::server::challenges
