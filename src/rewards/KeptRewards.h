#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// What a player was given for parts of the game that aren't there yet. It stays with all that he owns until such a part
// takes it.
class KeptRewards {
 public:
  static void Keep(std::string_view kind, const std::string& value);
  // Everything of one kind, in the order in which it came; it is gone from here then.
  static std::vector<std::string> Take(std::string_view kind);
};

}  // namespace veloria
