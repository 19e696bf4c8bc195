#pragma once

namespace veloria {

// After a game, offers the player more experience points for watching a video advert.
class ExperienceOffer {
 public:
  static void Open(float multiplier, int experience, bool isOnline);
};

}  // namespace veloria
