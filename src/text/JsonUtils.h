#pragma once

#include <string>
#include <utility>
#include <vector>

namespace veloria {

// Writes a player's public profile as it is sent. Every value is a text, except records and lists, which are inserted
// as they are.
class JsonUtils {
 public:
  using Members = std::vector<std::pair<std::string, std::string>>;
  static std::string ToJson(const Members& members);
};

}  // namespace veloria
