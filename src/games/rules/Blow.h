#pragma once

namespace veloria::rules {

// How hard a played card comes down on the table.
enum class Blow {
  Lands,
  Hits,     // heard more than seen, as for a card that takes the trick over
  Strikes,  // the table shakes, as for a trump that wins the trick
  Shines,   // golden rays shine, too, as for the ace of trumps
};

// For how many seconds computer players look, at the least, at a card that has come down, before they play on: a blow
// that the next card follows at once isn't seen.
constexpr float TimeToLook(Blow blow) { return blow == Blow::Shines ? 0.9f : blow == Blow::Strikes ? 0.6f : 0; }

}  // namespace veloria::rules
