#pragma once

#include <string>
#include <utility>
#include <vector>

namespace veloria {

// Writes a player's public profile as JSON, to send it to the server. All values are written as texts, except records
// and lists, which stay JSON.
class JsonUtils {
 public:
  using Members = std::vector<std::pair<std::string, std::string>>;
  static std::string ToJson(const Members& members);
};

}  // namespace veloria
