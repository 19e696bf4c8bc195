/*
 * Turns challenges into courses, the short form that the raffles work with, and keeps each week's
 * challenges in the table challenge_weeks. ChallengesAt answers from that table, or fills it from
 * the configuration when it has nothing for the week. RecentCourses builds on that, and FindCourse
 * searches its result. PrepareWeeks must run first, and RecentCourses also needs challenge_draws,
 * which PrepareWinners creates.
 */
#include "server/challenges/Course.h"

#include "base/FindBy.h"
#include "server/configuration/Steps.h"
#include "server/core/Refusal.h"

namespace veloria::server::challenges {

namespace {

constexpr std::int64_t week = 7 * 24 * 3600;

// Steps count from 0: a raffle takes `course.steps` before it is raised, so one on the third step
// gets step 2. Any of the three base chances above 0 makes a raffle, whose cup is the item_count
// of the step's first reward.
Course Read(const Json& challenge) {
  Course course{.id = challenge["uid"].As<std::string>(),
                .begin = challenge["start_date"].As<std::int64_t>(),
                .end = challenge["end_date"].As<std::int64_t>()};
  for (const Json& step : challenge["steps"].Entries()) {
    const auto number = [&](const char* condition) { return configuration::Condition(step, condition, 0); };
    const bool isRaffle = number("step_extra_chance_base_below_500") > 0 ||
                          number("step_extra_chance_base_500_1000") > 0 ||
                          number("step_extra_chance_base_abow_1000") > 0;
    if (isRaffle) {
      course.raffles.push_back({.step = course.steps,
                                .cup = step["rewards"][0]["item_count"].As<int>(),
                                .mostChances = 1 + number("step_extra_max_chance"),
                                .tickets = number("step_raffle_tickets")});
    }
    ++course.steps;
  }
  return course;
}

}  // namespace

const Raffle* Course::RaffleAt(int step) const { return FindBy(raffles, &Raffle::step, step); }

void PrepareWeeks(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS challenge_weeks (begins_at INTEGER PRIMARY KEY, challenge TEXT NOT NULL)");
}

Json ChallengesAt(Core& core, std::int64_t time) {
  // Both ends of BETWEEN count, hence the + 1: a week that begins at 1000 matches times from 1000
  // to 605799, and at 605800 the lower end is already 1001.
  const Json begun = core.database.First("SELECT challenge FROM challenge_weeks WHERE begins_at BETWEEN ? AND ?",
                                         {time - week + 1, time});
  if (!begun.IsNull()) return Json::List{Json::Parse(begun["challenge"].As<std::string>())};
  Json challenges = core.configuration.Challenges(time);
  for (const Json& challenge : challenges.Entries()) {
    core.database.Query("INSERT INTO challenge_weeks (begins_at, challenge) VALUES (?, ?)",
                        {challenge["start_date"], challenge.Write()});
  }
  return challenges;
}

// The two calls of ChallengesAt look for weeks that began after now - 2 * week, and the query
// takes the rest, so no stored week is read twice.
std::vector<Course> RecentCourses(Core& core) {
  std::vector<Course> courses;
  // Lists last week's challenges beside the present ones, since players ask for the winners of a weekly challenge when
  // the next one may have begun.
  for (const std::int64_t time : {core.Now(), core.Now() - week}) {
    for (const Json& challenge : ChallengesAt(core, time).Entries()) courses.push_back(Read(challenge));
  }
  // Adds older challenges whose raffles have no winners yet: winners are only drawn when a player asks for them.
  for (const Json& undrawn : core.database.Query(
           "SELECT challenge FROM (SELECT challenge, json_extract(challenge, '$.uid') AS id FROM challenge_weeks"
           " WHERE begins_at <= ?) WHERE id NOT IN (SELECT challenge FROM challenge_draws)"
           " AND EXISTS (SELECT 1 FROM challenge_chances AS chances WHERE chances.challenge = id)",
           {core.Now() - 2 * week})) {
    courses.push_back(Read(Json::Parse(undrawn["challenge"].As<std::string>())));
  }
  return courses;
}

Course FindCourse(Core& core, const std::string& id) {
  const std::vector<Course> courses = RecentCourses(core);
  if (const Course* course = FindBy(courses, &Course::id, id)) return *course;
  throw Refusal(404, "not_found");
}

}  // namespace veloria::server::challenges
