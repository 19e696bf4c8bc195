#pragma once

namespace veloria::rules {

// Seats are numbered round the table: 0, 1, 2, 3. Players who sit opposite each other are a team.
constexpr int TeamOf(int seat) { return seat % 2; }

}  // namespace veloria::rules
