#pragma once

#include <string>

namespace veloria {

// The days for which players can see who has visited their profile. The server counts these days; players buy them or
// get them as a gift.
class WhoSawMeManager {
 public:
  // Asks the server how many days are left for seeing the visitors, and reminds the player one day before the end.
  static void Init();
  // The price for seeing the visitors of the profile for some days; 0 when the shop doesn't sell this.
  static int GetProfileVisitorPrice();
  static int ProfileVisitorDuration();
  static void Buy();
  // Adds days for seeing the visitors: the number that the shop sells, unless another number is given.
  static void SetProfileVisitorEnable(const std::string& duration = "");
};

}  // namespace veloria
