#include "server/api/Features.h"
#include "server/challenges/Winners.h"

namespace veloria::server {

namespace {

using challenges::Course;

void RequireRunning(const Call& call, const Course& course) {
  if (call.core.Now() < course.begin || call.core.Now() >= course.end) throw Refusal(409, "challenge_not_running");
}

Reply Reach(const Call& call, const Course& course, std::int64_t steps) {
  RequireRunning(call, course);
  if (steps < 0 || steps > course.steps) throw Refusal(400, "invalid_step");
  challenges::Reach(call.core, course, call.player, steps);
  return {"ok"};
}

// Gives a player one more chance, free or bought, in a raffle whose prize is a trophy. Some steps of a challenge have
// such a raffle, and each raffle allows a limited number of chances for a player.
Reply TakeChance(const Call& call, const Course& course) {
  const challenges::Raffle* raffle = course.RaffleAt(call.fields["step"].As<int>());
  if (!raffle) throw Refusal(400, "no_raffle");
  // A raffle chance still counts after the challenge has ended, as long as no winners are drawn: the player may have
  // earned it offline, and their game reports it later.
  if (call.core.Now() < course.begin || challenges::IsDrawn(call.core, course)) {
    throw Refusal(409, "challenge_not_running");
  }
  // Registers the player as a participant of the challenge. The server may not know yet that they take part, if they
  // have got this raffle chance in the challenge's first step.
  challenges::Reach(call.core, course, call.player, 0);
  if (!challenges::AddChance(call.core, course, *raffle, call.player)) throw Refusal(409, "no_more_chances");
  return {"ok"};
}

Reply ActOnChallenge(const Call& call) {
  const std::string action = call.Field("action");
  const Course course = challenges::FindCourse(call.core, call.Field("challenge_id"));
  if (action == "Start") return Reach(call, course, 1);
  if (action == "SetStep") return Reach(call, course, call.Number("step"));
  if (action == "Finish") return Reach(call, course, course.steps);
  if (action == "Chance") return TakeChance(call, course);
  if (action != "GetWinners") throw Refusal(400, "invalid_input");
  challenges::Draw(call.core, course);
  return {challenges::Winners(call.core, course, call.player, call.fields["winner_page"].As<int>(),
                              call.fields["participant_page"].As<int>())
              .Write()};
}

}  // namespace

void AddChallenges(Api& api, Core& core) {
  challenges::PrepareWeeks(core);
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS challenge_progress (challenge TEXT NOT NULL,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, steps INTEGER NOT NULL,"
      " PRIMARY KEY (challenge, player))");
  core.database.Query("CREATE INDEX IF NOT EXISTS challenge_progress_of_player ON challenge_progress (player)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS challenge_chances (challenge TEXT NOT NULL,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, step INTEGER NOT NULL, cup INTEGER NOT NULL,"
      " chances INTEGER NOT NULL, PRIMARY KEY (challenge, player, step))");
  core.database.Query("CREATE INDEX IF NOT EXISTS challenge_chances_of_player ON challenge_chances (player)");
  core.database.Query(
      "CREATE INDEX IF NOT EXISTS challenge_chances_to_rank ON challenge_chances (challenge, player, chances)");
  challenges::PrepareWinners(core);
  api.Add({{"action_challenge_progress/", Method::Put, Access::Player, ActOnChallenge}});
}

}  // namespace veloria::server
