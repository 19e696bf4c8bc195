#pragma once

#include "base/Json.h"

// Functions that read the steps of a record, in the form that the game gets.
namespace veloria::configuration {

// The step with this name; null when there is none.
const Json* FindStep(const Json& record, std::string_view name);

// The value of a step's condition with this key; null when there is none.
const Json* FindCondition(const Json& step, std::string_view key);

template <typename T>
T Condition(const Json& step, std::string_view key, T fallback) {
  const Json* const found = FindCondition(step, key);
  return found ? found->As<T>() : fallback;
}

}  // namespace veloria::configuration
