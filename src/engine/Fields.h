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

// The place in a scene file at which a component's field is being read. Error messages name this place, and names of
// other objects are looked up from there.
struct FieldContext {
  Object* owner = nullptr;
  std::string fieldName;
  std::string place;  // the scene file and line where the field stands, for error messages
  bool isOptional = false;

  [[noreturn]] void Fail(const std::string& what) const;
  // Finds an object by its path. "panel/label" is searched below the object that has the field, and "/panel/label" in
  // the whole scene. Throws Error if there is no such object, unless the field is optional and the scene file doesn't
  // mention it.
  Object* FindObject(const std::string* path) const;
};

// The argument for a function that is called when an event happens, such as a tap on a button. The scene file that
// connects the function with the event may contain the argument; otherwise the event provides it.
struct Argument {
  std::variant<std::monostate, bool, int, float, std::string, Ref<Object>> value;

  // Converts the argument to the wanted type. Throws Error if that is impossible.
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

// Throws an Error which says that a scene file names an object without the component that is needed there.
[[noreturn]] void FailForMissingComponent(const FieldContext& context, const Object& object, const char* type);

// These functions read the fields of components from scene files, one function for each type of field. Pictures, sounds
// and events have theirs in their own headers.
void ReadField(const FieldContext& context, const std::string* text, bool& value);
void ReadField(const FieldContext& context, const std::string* text, int& value);
void ReadField(const FieldContext& context, const std::string* text, float& value);
void ReadField(const FieldContext& context, const std::string* text, std::string& value);
void ReadField(const FieldContext& context, const std::string* text, Vec2& value);
void ReadField(const FieldContext& context, const std::string* text, Vec3& value);
// Reads a colour such as "#RRGGBB" or "#RRGGBBAA".
void ReadField(const FieldContext& context, const std::string* text, Color& value);
void ReadField(const FieldContext& context, const std::string* text, Ref<Object>& value);

// Reads an enumeration by its number, or by its name if `EnumNames(Enum)` lists the names.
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

// Reads a reference to a component. Scene files name the object that has this component.
template <typename T>
void ReadField(const FieldContext& context, const std::string* text, Ref<T>& value);

// Reads a list. Its entries are separated by spaces, and those of a list of texts by "|".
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
