/*
 * Keeps the tournament's scores and turns the final order into gifts. Score refuses points outside
 * the running period, then lets PayPrizes settle the periods that have ended, and only then adds
 * the points. PayPrizes looks for periods that have scores but aren't in paid_tournaments; for
 * each, the winners are read, their prizes are put together from the configuration, and each prize
 * goes out as a message with a gift. Prepare has to create that table first, since PayPrizes reads
 * and writes it.
 */
#include "server/tournament/Tournament.h"

#include "server/core/Refusal.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Gifts.h"
#include "server/push/Inbox.h"

namespace veloria::server::tournament {

namespace {

// The prize for a player's final rank in the tournament, as a record that the game can read.
Json Prize(const Json& prizes, std::size_t place) {
  Json prize = Json::Record();
  const Json& special = prizes["special"];
  if (place < special.Size() && special[place]["type"] != Json("none")) {
    const Json& value = special[place]["value"];
    const std::string text = value.As<std::string>();
    // Only a text made of digits alone becomes a number: "250" is stored as 250, while "-5" or
    // "blue" keeps the form it has in the configuration.
    const bool isNumber = !text.empty() && text.find_first_not_of("0123456789") == text.npos;
    prize.Set(special[place]["type"].As<std::string>(), isNumber ? Json(std::stoi(text)) : value);
  }
  for (const auto& [list, kind] :
       {std::pair("coins", "coin"), std::pair("tickets", "ticket"), std::pair("diamonds", "diamond")}) {
    const Json& amounts = prizes[list];
    if (place >= amounts.Size() || amounts[place] == Json(0)) continue;
    // Adds to what the special prize may have set under the same name: a special "coin" of 500 and
    // 200 from the list of coins make 700.
    prize.Set(kind, amounts[place].As<std::int64_t>() + prize.GetChecked(kind, std::int64_t{0}));
  }
  return prize;
}

void PayPrizesOf(Core& core, std::int64_t period) {
  const Json& prizes = core.configuration.Leaderboards()[board];
  // The longest list decides how many winners are read. A shorter list just gives nothing to the
  // places beyond its end.
  const std::size_t places =
      std::max({prizes["coins"].Size(), prizes["tickets"].Size(), prizes["diamonds"].Size(), prizes["special"].Size()});
  std::size_t place = 0;
  for (const std::string& winner : leaderboards::Best(core, board, period, places)) {
    // Counts on even when the prize is empty and skipped below, so the message names the true
    // rank: the winner at index 0 reads "Place 1".
    const Json prize = Prize(prizes, place++);
    if (prize.Size() == 0) continue;
    push::Deliver(core, winner,
                  {.type = "gift",
                   .title = {.fa = "جایزهٔ تورنومنت", .en = "Tournament prize"},
                   .text = {.fa = "رتبهٔ " + std::to_string(place) + " تورنومنت از آن شماست. مبارک باشد!",
                            .en = "Place " + std::to_string(place) + " of the tournament is yours. Congratulations!"},
                   .gift = players::CreateGift(core, {.version = "tournament", .reward = prize, .receiver = winner})});
  }
}

}  // namespace

void Prepare(Core& core) {
  core.database.Query("CREATE TABLE IF NOT EXISTS paid_tournaments (period INTEGER PRIMARY KEY)");
}

bool IsRunning(const Core& core) {
  const leaderboards::Period period = leaderboards::PeriodOf(board, core.Now());
  return period.start <= core.Now() && core.Now() < period.end;
}

void Score(Core& core, const std::string& player, std::int64_t points) {
  if (!IsRunning(core)) throw Refusal(409, "not_running");
  // Pays the prizes of past tournaments before old scores are deleted, since the scores decide who wins.
  PayPrizes(core);
  leaderboards::Add(core, board, player, points);
}

void PayPrizes(Core& core) {
  const leaderboards::Period present = leaderboards::PeriodOf(board, core.Now());
  // The present period may already be over, and then it is paid as well: for index 7, this is 6
  // before its end and 7 from its end on.
  const std::int64_t last = core.Now() < present.end ? present.index - 1 : present.index;
  // Finds the tournaments that have scores by going from each one to the one before it, since reading all scores would
  // take too long: each tournament has thousands.
  for (const Json& row : core.database.Query(
           "WITH RECURSIVE held (period) AS (SELECT max(period) FROM scores WHERE board = ?1 AND period <= ?2"
           " UNION ALL SELECT (SELECT max(period) FROM scores WHERE board = ?1 AND period < held.period) FROM held"
           " WHERE period IS NOT NULL)"
           " SELECT period FROM held WHERE period IS NOT NULL AND period NOT IN (SELECT period FROM paid_tournaments)",
           {board, last})) {
    PayPrizesOf(core, row["period"].As<std::int64_t>());
    // Marked only after its prizes were delivered: if that throws, this line isn't reached.
    core.database.Query("INSERT INTO paid_tournaments (period) VALUES (?)", {row["period"]});
  }
}

}  // namespace veloria::server::tournament
