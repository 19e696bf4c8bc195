#pragma once

#include "base/Json.h"

// The steps of a record, in the form in which the game gets them.
namespace veloria::configuration {

// Null when there is no step of that name.
const Json* FindStep(const Json& record, std::string_view name);

// What the conditions of a step say under a key; null when they don't know it.
const Json* FindCondition(const Json& step, std::string_view key);

template <typename T>
T Condition(const Json& step, std::string_view key, T fallback) {
  const Json* const found = FindCondition(step, key);
  return found ? found->As<T>() : fallback;
}

}  // namespace veloria::configuration
