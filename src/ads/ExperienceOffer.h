#pragma once

namespace veloria {

// Offers to multiply the experience from the last game for a player who watches a video advert.
class ExperienceOffer {
 public:
  static void Open(float multiplier, int experience, bool isOnline);
};

}  // namespace veloria
