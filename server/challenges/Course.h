#pragma once

#include <string>
#include <vector>

#include "server/Core.h"

namespace veloria::server::challenges {

// A step of a challenge at which an honour cup is raffled.
struct Raffle {
  int step = 0;
  int cup = 0;
  int mostChances = 1;  // the free chance, and those that can be bought
  int tickets = 0;      // the tickets that the winner gets beside the cup
};

// What the services have to know of a challenge.
struct Course {
  std::string id;
  std::int64_t begin = 0;  // in seconds since 1970
  std::int64_t end = 0;
  int steps = 0;
  std::vector<Raffle> raffles;

  const Raffle* RaffleAt(int step) const;
};

void PrepareWeeks(Core& core);

// The challenge of that week, in a list as the game reads it. Players have paid for it and done some of its steps, so
// it stays as it was at the first request, also when an update brings other challenges.
Json ChallengesAt(Core& core, std::int64_t time);

// The challenges that run now, those that ended lately, and older ones whose raffles are still to be drawn.
std::vector<Course> RecentCourses(Core& core);

// The challenge with this name; refuses when there is none.
Course FindCourse(Core& core, const std::string& id);

}  // namespace veloria::server::challenges
