#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "models/json/Nullable.h"
#include "models/json/Writer.h"

namespace veloria::models {

class Members;

// A record that is sent or stored as JSON. It is a plain struct with a list of its members, from which reading, writing
// and comparing follow. The list stands in the .cpp file (see Members.h). Namespaces with models of their own need the
// lines `using models::operator==;` and `using models::ToString;`.
template <typename T>
concept Model = requires {
  { T::members } -> std::same_as<const Members&>;
};

std::string WriteModel(const Members& members, const void* model, Writer::Enums enums);
// Reads a record from a JSON text. Returns false if the text is "null".
bool ReadModel(const Members& members, void* model, std::string_view json);
bool EqualModels(const Members& members, const void* left, const void* right);

// Writes the record as JSON.
template <Model T>
std::string ToString(const T& model, Writer::Enums enums = Writer::Enums::AsNames) {
  return WriteModel(T::members, &model, enums);
}

// Reads a record. Gives nothing for the text "null". Members that are missing in the text keep their defaults, and
// unknown keys are skipped. Throws Error with the place if the text doesn't fit the record.
template <Model T>
std::optional<T> FromJson(std::string_view json) {
  std::optional<T> model(std::in_place);
  if (!ReadModel(T::members, &*model, json)) model.reset();
  return model;
}

template <Model T>
bool operator==(const T& left, const T& right) {
  return EqualModels(T::members, &left, &right);
}

}  // namespace veloria::models
