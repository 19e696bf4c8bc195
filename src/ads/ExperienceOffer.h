#pragma once

namespace veloria {

// Multiplies what a game has taught for a film.
class ExperienceOffer {
 public:
  static void Open(float multiplier, int experience, bool isOnline);
};

}  // namespace veloria
