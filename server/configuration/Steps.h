#pragma once

#include "base/Json.h"

// Functions that read the entries ("steps") of a configuration record, in the form in which the game gets them.
namespace veloria::configuration {

// Finds an entry ("step") of a configuration record by its name; null when there is none.
const Json* FindStep(const Json& record, std::string_view name);

// Finds the value of an entry's setting ("condition") by its key; null when there is none.
const Json* FindCondition(const Json& step, std::string_view key);

template <typename T>
T Condition(const Json& step, std::string_view key, T fallback) {
  const Json* const found = FindCondition(step, key);
  return found ? found->As<T>() : fallback;
}

}  // namespace veloria::configuration
