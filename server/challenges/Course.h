#pragma once

#include <string>
#include <vector>

#include "server/core/Core.h"

namespace veloria::server::challenges {

// A raffle for the players who have reached a certain step of a challenge. Its prize is a trophy, the honour cup.
struct Raffle {
  int step = 0;
  int cup = 0;
  int mostChances = 1;  // how many chances in the raffle a player can have: a free one, and those that can be bought
  int tickets = 0;      // the tickets that the winner of the raffle gets besides the cup
};

// What the server knows of a challenge: when it begins and ends, how many steps it has, and which trophies are raffled.
struct Course {
  std::string id;
  std::int64_t begin = 0;  // when the challenge begins, in seconds since 1970
  std::int64_t end = 0;
  int steps = 0;
  std::vector<Raffle> raffles;

  const Raffle* RaffleAt(int step) const;
};

void PrepareWeeks(Core& core);

// Returns the challenges of the week to which `time` belongs, as a list that the game can read. They stay as they were
// at the first request of the week, even if an update brings others, since players have paid for them and done some of
// their steps.
Json ChallengesAt(Core& core, std::int64_t time);

// The challenges that run now, those that ended lately, and older ones whose raffles are still to be drawn.
std::vector<Course> RecentCourses(Core& core);

// Finds a challenge by its id; refuses the request when there is none.
Course FindCourse(Core& core, const std::string& id);

}  // namespace veloria::server::challenges
