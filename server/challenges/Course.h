#pragma once

#include <string>
#include <vector>

#include "server/Core.h"

namespace veloria::server::challenges {

// A step of a challenge at which a trophy, the honour cup, is raffled.
struct Raffle {
  int step = 0;
  int cup = 0;
  int mostChances = 1;  // how many chances in the raffle a player can have: a free one, and those that can be bought
  int tickets = 0;      // the tickets that the winner of the raffle gets besides the cup
};

// What the services need to know of a challenge: when it runs, and what is raffled.
struct Course {
  std::string id;
  std::int64_t begin = 0;  // when the challenge begins, in seconds since 1970
  std::int64_t end = 0;
  int steps = 0;
  std::vector<Raffle> raffles;

  const Raffle* RaffleAt(int step) const;
};

void PrepareWeeks(Core& core);

// The challenge of the week to which this time belongs, in a list as the game reads it. It is kept as it was at the
// first request of the week, even if an update brings other challenges, since players have paid for it and done some of
// its steps.
Json ChallengesAt(Core& core, std::int64_t time);

// The challenges that run now, those that ended lately, and older ones whose raffles are still to be drawn.
std::vector<Course> RecentCourses(Core& core);

// The challenge with this name; refuses when there is none.
Course FindCourse(Core& core, const std::string& id);

}  // namespace veloria::server::challenges
