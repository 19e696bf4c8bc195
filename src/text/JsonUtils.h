#pragma once

#include <string>
#include <utility>
#include <vector>

namespace veloria {

// The form in which public profiles are sent: every value is a text, but for records and lists, which are put in as
// they are.
class JsonUtils {
 public:
  using Members = std::vector<std::pair<std::string, std::string>>;
  static std::string ToJson(const Members& members);
};

}  // namespace veloria
