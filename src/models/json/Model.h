#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "models/json/Nullable.h"
#include "models/json/Writer.h"

namespace veloria::models {

class Members;

// A record that travels or is stored as JSON: a plain struct with one list of its members, from which reader, writer
// and equality follow. The list stands in the .cpp file (see Members.h). Namespaces with models of their own say
// `using models::operator==;` and `using models::ToString;`.
template <typename T>
concept Model = requires {
  { T::members } -> std::same_as<const Members&>;
};

std::string WriteModel(const Members& members, const void* model, Writer::Enums enums);
// False when the text is a null.
bool ReadModel(const Members& members, void* model, std::string_view json);
bool EqualModels(const Members& members, const void* left, const void* right);

// The record's JSON text.
template <Model T>
std::string ToString(const T& model, Writer::Enums enums = Writer::Enums::AsNames) {
  return WriteModel(T::members, &model, enums);
}

// Reads a record; none for the text "null". Members that the text lacks keep their defaults, keys that the record
// doesn't know are skipped. Throws Error that names the place when the text doesn't fit.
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
