/*
 * Accepts a name only if it has between 1 and `longest` characters, all of them from a fixed set.
 */
#include "server/configuration/ShownName.h"

namespace veloria::configuration {

bool IsShownName(const std::string& name, std::size_t longest) {
  constexpr const char* letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-";
  return !name.empty() && name.size() <= longest && name.find_first_not_of(letters) == name.npos;
}

}  // namespace veloria::configuration
