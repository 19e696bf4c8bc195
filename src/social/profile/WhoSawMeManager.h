#pragma once

#include <string>

namespace veloria {

// Players can see who has visited their profile if they have bought access for some days, or got it as a gift. This
// class buys the access and knows its price.
class WhoSawMeManager {
 public:
  // Asks the server for how many days the player can still see who has visited their profile, and reminds them one day
  // before the end.
  static void Init();
  // What it costs to see the visitors of one's profile for some days; 0 if the shop doesn't sell this.
  static int GetProfileVisitorPrice();
  static int ProfileVisitorDuration();
  static void Buy();
  // Gives the player more days on which they can see who has visited their profile: as many as the shop sells, unless
  // another number is given.
  static void SetProfileVisitorEnable(const std::string& duration = "");
};

}  // namespace veloria
