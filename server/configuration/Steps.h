#pragma once

#include "base/Json.h"

// Functions that read the steps of a record, in the form that the game gets.
namespace veloria::configuration {

// Finds a record's step by its name; null when there is none.
const Json* FindStep(const Json& record, std::string_view name);

// Finds the value of a step's condition by its key; null when there is none.
const Json* FindCondition(const Json& step, std::string_view key);

template <typename T>
T Condition(const Json& step, std::string_view key, T fallback) {
  const Json* const found = FindCondition(step, key);
  return found ? found->As<T>() : fallback;
}

}  // namespace veloria::configuration
