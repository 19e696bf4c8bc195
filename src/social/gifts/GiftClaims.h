#pragma once

#include <functional>
#include <string>
#include <vector>

namespace veloria {

// A gift code that the player uses. It is noted before the back end is asked, and struck out in the moment in which the
// gift is his: who leaves the game in between gets it at the next start, and nobody gets it twice.
struct GiftClaim {
  std::string code;
  std::string giver;
  std::string key;  // by which the back end knows the question again

  static std::vector<GiftClaim> Open();
  // The noted claim of this code, or a new one.
  static GiftClaim Begin(const std::string& code, const std::string& giver);
  // Strikes it out together with what `take` stores.
  void End(const std::function<void()>& take = {}) const;
};

}  // namespace veloria
