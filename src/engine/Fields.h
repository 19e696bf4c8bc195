#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"

namespace veloria {

class Object;
class Component;

// Where a field of a scene file is being read: errors name the place, references are looked up from here.
struct FieldContext {
  Object* owner = nullptr;
  std::string fieldName;
  std::string place;  // file and line
  bool isOptional = false;

  [[noreturn]] void Fail(const std::string& what) const;
  // The object by its path: below the owner ("label", "panel/label"), or with a leading "/" anywhere in the scene.
  // Throws when there is none, but for optional fields that the file doesn't name.
  Object* FindObject(const std::string* path) const;
};

// A value that an event hands to an operation: fixed in the scene file, or told by the widget.
struct Argument {
  std::variant<std::monostate, bool, int, float, std::string, Ref<Object>> value;

  // Converted when it can be, else throws Error.
  template <typename T>
  T As() const {
    if constexpr (std::is_same_v<T, bool>) {
      return AsNumber() != 0;
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
      return static_cast<T>(AsNumber());
    } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::string_view>) {
      return AsText();
    } else if constexpr (std::is_same_v<T, Ref<Object>>) {
      return AsObject();
    } else {
      static_assert(std::is_same_v<T, Object*>, "operations take no argument, a number, a text or an object");
      return AsObject().Get();
    }
  }

 private:
  double AsNumber() const;
  const std::string& AsText() const;
  const Ref<Object>& AsObject() const;
};

// The component of class T on an object found by name; throws when it has none.
[[noreturn]] void FailForMissingComponent(const FieldContext& context, const Object& object, const char* type);

// Readers of every kind of field. Other kinds (pictures, sounds, events) bring their own overload in their header.
void ReadField(const FieldContext& context, const std::string* text, bool& value);
void ReadField(const FieldContext& context, const std::string* text, int& value);
void ReadField(const FieldContext& context, const std::string* text, float& value);
void ReadField(const FieldContext& context, const std::string* text, std::string& value);
void ReadField(const FieldContext& context, const std::string* text, Vec2& value);
void ReadField(const FieldContext& context, const std::string* text, Vec3& value);
// "#RRGGBB" or "#RRGGBBAA".
void ReadField(const FieldContext& context, const std::string* text, Color& value);
void ReadField(const FieldContext& context, const std::string* text, Ref<Object>& value);

// An enumeration by number, or by name when `EnumNames(Enum)` gives a list of them.
template <typename Enum>
  requires std::is_enum_v<Enum>
void ReadField(const FieldContext& context, const std::string* text, Enum& value) {
  if (!text) return;
  if constexpr (requires { EnumNames(value); }) {
    int index = 0;
    for (const char* name : EnumNames(value)) {
      if (*text == name) {
        value = static_cast<Enum>(index);
        return;
      }
      ++index;
    }
  }
  int number = 0;
  ReadField(context, text, number);
  value = static_cast<Enum>(number);
}

// A component on an object found by name.
template <typename T>
void ReadField(const FieldContext& context, const std::string* text, Ref<T>& value);

// A list: its entries are separated by spaces; texts by "|".
template <typename T>
void ReadField(const FieldContext& context, const std::string* text, std::vector<T>& value) {
  if (!text) return;
  value.clear();
  const std::string_view separators = std::is_same_v<T, std::string> ? "|" : " \n\t";
  std::size_t begin = 0;
  while (begin <= text->size()) {
    const std::size_t end = std::min(text->find_first_of(separators, begin), text->size());
    if (end > begin) {
      const std::string entry = text->substr(begin, end - begin);
      ReadField(context, &entry, value.emplace_back());
    }
    begin = end + 1;
  }
}

}  // namespace veloria
