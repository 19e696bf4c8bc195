#pragma once

namespace veloria::rules {

// Seats sit round the table 0, 1, 2, 3; those opposite each other are a team.
constexpr int TeamOf(int seat) { return seat % 2; }

}  // namespace veloria::rules
