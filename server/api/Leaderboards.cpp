#include "server/api/Features.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/tournament/Tournament.h"

namespace veloria::server {

namespace {

using leaderboards::Period;
using leaderboards::PeriodOf;

constexpr int shownRows = 50;
constexpr const char* rewardedBoards[] = {"daily", "weekly", "monthly"};

// Returns the rewards for all ranks of a leaderboard. Ranks without a reward get a zero, since the game only shows as
// many ranks as there are rewards.
Json Rewards(const Core& core, const std::string& board, const char* kind) {
  Json rewards = Json::List();
  const Json* configured = core.configuration.Leaderboards().Find(board);
  const Json* known = configured ? configured->Find(kind) : nullptr;
  if (known) rewards = *known;
  while (rewards.Size() < shownRows) rewards.Add(0);
  return rewards;
}

// The states of a player's reward for an ended leaderboard period: not shown yet, collected, or shown. Only a reward
// that the player was shown can be collected, so one that is added in the meantime isn't lost.
constexpr int untold = 0;
constexpr int collected = 1;
constexpr int shown = 2;

// Adds the rewards that the player has won in past leaderboard periods to the list `rewards`, if they are in the state
// `reached`, such as "not shown yet". From then on they count as shown to the player.
void AddPending(const Call& call, const std::string& board, int reached, Json& rewards) {
  const Json coins = Rewards(call.core, board, "coins"), tickets = Rewards(call.core, board, "tickets");
  for (const Json& row : call.core.database.Query(
           "SELECT period, collected FROM scores WHERE player = ? AND board = ? AND period >= ? AND period < ?"
           " AND collected = ?",
           {call.player, board, leaderboards::EarliestPeriod(call.core, board), PeriodOf(board, call.core.Now()).index,
            reached})) {
    const std::vector<std::string> best =
        leaderboards::Best(call.core, board, row["period"].As<std::int64_t>(), std::max(coins.Size(), tickets.Size()));
    const auto place = static_cast<std::size_t>(std::ranges::find(best, call.player) - best.begin());
    const auto won = [&](const Json& amounts) { return place < amounts.Size() ? amounts[place] : Json(0); };
    const Json coin = won(coins), ticket = won(tickets);
    const bool isRewarded = coin != Json(0) || ticket != Json(0);
    if (isRewarded) {
      rewards.Add(Json::Record{
          {"reward", coin}, {"tickets", ticket}, {"place", place}, {"date", ""}, {"note", board}, {"data", ""}});
    }
    // If the player gets no reward for a leaderboard period, it counts as collected at once, so that their rank isn't
    // calculated again each time.
    const Json state = isRewarded ? shown : collected;
    if (row["collected"] == state) continue;
    call.core.database.Query("UPDATE scores SET collected = ? WHERE board = ? AND period = ? AND player = ?",
                             {state, board, row["period"], call.player});
  }
}

// Lists the leaderboard rewards that the player can collect now. Newer rewards wait until these are collected: a late
// request would otherwise mark the newer ones as collected, too, although the game hasn't paid them.
Json Pending(const Call& call) {
  Json rewards = Json::List();
  for (const int reached : {shown, untold}) {
    for (const char* board : rewardedBoards) AddPending(call, board, reached, rewards);
    if (rewards.Size() > 0) break;
  }
  return rewards;
}

Json Rows(const Call& call, const std::string& board, std::int64_t period) {
  Json rows = Json::List();
  for (const Json& row : call.core.database.Query(
           "SELECT score, id, exposed FROM scores JOIN players ON id = player WHERE board = ? AND period = ?"
           " ORDER BY score DESC, player LIMIT ?",
           {board, period, shownRows})) {
    rows.Add(Json::Record{{"score", row["score"]}, {"data", players::PublicProfileOf(call.core, row)}});
  }
  return rows;
}

// Counts the players who have points on a leaderboard; players without points rank behind all of them.
int CountRanked(const Call& call, const std::string& board, std::int64_t period) {
  return call.core.database
      .First("SELECT count(*) AS players FROM scores WHERE board = ? AND period = ?", {board, period})["players"]
      .As<int>();
}

// Returns the player's own score and public profile, which the game shows below the leaderboard.
Json OwnEntry(const Call& call, const std::string& board, std::int64_t period) {
  const Json own = call.core.database.First(
      "SELECT id, exposed, (SELECT score FROM scores WHERE board = ? AND period = ? AND player = id) AS score FROM "
      "players"
      " WHERE id = ?",
      {board, period, call.player});
  return Json::Record{{"scores", Json::List{Json::Record{{board, own["score"].IsNull() ? Json(0) : own["score"]}}}},
                      {"data", players::PublicProfileOf(call.core, own)}};
}

// Adds to a leaderboard's reply what only a tournament has: its time, its pictures and texts, and rewards of every
// kind.
void AddTournamentTo(Json& reply, const Core& core, const Period& period) {
  const Json& rules = core.configuration.Leaderboards()[tournament::board];
  Json texts = Json::List(), types = Json::List(), values = Json::List();
  for (const auto& [key, value] : rules["meta_data"].Members()) texts.Add(Json::Record{{"key", key}, {"value", value}});
  for (const Json& special : rules["special"].Entries()) {
    types.Add(special["type"]);
    values.Add(special.GetChecked("value", ""));
  }
  reply.Set("meta_data", texts);
  reply.Set("started_at", configuration::DateText(period.start));
  reply.Set("ended_at", configuration::DateText(period.end));
  reply.Set("custom_reward_types", types);
  reply.Set("custom_reward_values", values);
  if (const Json* const notes = rules.Find("notes")) reply.Set("reward_notes", *notes);
  reply.Set("diamond_reward_list", Rewards(core, tournament::board, "diamonds"));
}

Reply GetLeaderboard(const Call& call) {
  const std::string type = call.http.Query("type");
  const std::string board = type.empty() ? "daily" : type;
  if (board == tournament::board) tournament::PayPrizes(call.core);
  const Period period = PeriodOf(board, call.core.Now());
  const Json rows = Rows(call, board, period.index);
  // The list of rewards to collect stays empty on the tournament's page, since tournament prizes are paid by letters.
  const Json pending = board == tournament::board ? Json(Json::List()) : Pending(call);
  const std::optional<int> place = leaderboards::Place(call.core, board, period.index, call.player);
  Json reply = Json::Record{{"board", rows},
                            {"client_rewards", pending},
                            {"reward_list", Rewards(call.core, board, "coins")},
                            {"gem_reward_list", Rewards(call.core, board, "tickets")},
                            {"reward_notes", Json::List()},
                            {"diamond_reward_list", Json::List()},
                            {"client", OwnEntry(call, board, period.index)},
                            {"deposit_data", ""},
                            {"custom_reward_types", Json::List()},
                            {"custom_reward_values", Json::List()},
                            {"timeout", 10},
                            {"pos", place ? *place : CountRanked(call, board, period.index)},
                            {"expire", std::max<std::int64_t>(period.end - call.core.Now(), 0)}};
  if (board == tournament::board) AddTournamentTo(reply, call.core, period);
  return {reply.Write()};
}

// Marks the player's leaderboard rewards as collected. The game sends one request each for the daily, weekly and
// monthly rewards, and pays all of them after the last answer. Only the last request marks them, so that a game that is
// closed before gets them again. If nothing is left to collect, the request is refused, so that nothing is paid twice.
Reply CollectReward(const Call& call) {
  const std::string board = call.Field("lb_name");
  if (std::ranges::find(rewardedBoards, board) == std::end(rewardedBoards)) throw Refusal(404, "not_found");
  if (board == "monthly" &&
      call.core.database
          .Query("UPDATE scores SET collected = ? WHERE player = ? AND collected = ? RETURNING period",
                 {collected, call.player, shown})
          .empty()) {
    throw Refusal(409, "nothing_left");
  }
  return {"ok"};
}

}  // namespace

void AddLeaderboards(Api& api, Core& core) {
  leaderboards::Prepare(core);
  api.Add({{"leaderboard/", Method::Get, Access::Player, GetLeaderboard},
           {"collectReward/", Method::Put, Access::Player, CollectReward}});
}

}  // namespace veloria::server
