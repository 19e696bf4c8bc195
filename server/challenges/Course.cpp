#include "server/challenges/Course.h"

#include "server/Refusal.h"
#include "server/configuration/Steps.h"

namespace veloria::server::challenges {

namespace {

constexpr std::int64_t week = 7 * 24 * 3600;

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
                                .mostChances = 1 + number("step_extra_max_chance")});
    }
    ++course.steps;
  }
  return course;
}

}  // namespace

const Raffle* Course::RaffleAt(int step) const {
  const auto found = std::find_if(raffles.begin(), raffles.end(), [&](const Raffle& one) { return one.step == step; });
  return found == raffles.end() ? nullptr : &*found;
}

Course FindCourse(const Core& core, const std::string& id) {
  // The winners of a weekly challenge are asked for when the next one may have begun.
  for (const std::int64_t time : {core.Now(), core.Now() - week}) {
    for (const Json& challenge : core.configuration.Challenges(time).Entries()) {
      if (challenge["uid"] == Json(id)) return Read(challenge);
    }
  }
  throw Refusal(404, "not_found");
}

}  // namespace veloria::server::challenges
