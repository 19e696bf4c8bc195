/*
 * Lets players hand in points for the tournament's leaderboard and set or read their own booster,
 * with preparation of both features before their routes are added.
 */
#include "server/tournament/Tournament.h"

#include "base/Numbers.h"
#include "server/api/Features.h"
#include "server/players/Boosters.h"

namespace veloria::server {

namespace {

Reply SubmitScore(const Call& call) {
  constexpr std::int64_t most = 100'000;
  const std::int64_t points = call.Number("score");
  // Both bounds belong to the range: 1 and 100,000 pass, while 0 and 100,001 are refused before
  // anything is scored.
  if (call.Field("leaderboard_name") != tournament::board || points < 1 || points > most) {
    throw Refusal(400, "invalid_input");
  }
  tournament::Score(call.core, call.player, points);
  return {"ok"};
}

Reply ActOnBooster(const Call& call) {
  const std::string action = call.Field("action");
  if (action == "set") {
    players::SetBooster(call.core, call.player, ParseNumber<double>(call.Field("duration")),
                        ParseNumber<double>(call.Field("multiplier")));
  } else if (action != "get") {
    throw Refusal(400, "invalid_input");
  }
  // Both actions end here, so "set" also answers with the booster as it stands after the call.
  return {players::BoosterOf(call.core, call.player).Write()};
}

}  // namespace

void AddTournament(Api& api, Core& core) {
  tournament::Prepare(core);
  players::PrepareBoosters(core);
  api.Add({{"leaderboard_score/", Method::Put, Access::Player, SubmitScore},
           {"action_tournament_booster/", Method::Put, Access::Player, ActOnBooster}});
}

}  // namespace veloria::server
