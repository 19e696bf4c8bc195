/*
 * Searches the lists of a record from the front and returns a pointer to the first match, which
 * points into the given record and is valid only as long as that is.
 */
#include "server/configuration/Steps.h"

namespace veloria::configuration {

const Json* FindStep(const Json& record, std::string_view name) {
  const Json wanted = name;
  for (const Json& step : record["steps"].Entries()) {
    if (step["name"] == wanted) return &step;
  }
  return nullptr;
}

const Json* FindCondition(const Json& step, std::string_view key) {
  const Json wanted = key;
  for (const Json& condition : step["win_conditions"].Entries()) {
    if (condition["item"] == wanted) return &condition["item_count"];
  }
  return nullptr;
}

}  // namespace veloria::configuration
