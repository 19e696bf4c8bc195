#pragma once

#include <string>
#include <string_view>

#include "engine/Type.h"

// Short forms of Type::Field, OptionalField and Operation, for members that have the same name in code and in scene
// files. The "_" at the end of private members is left out in scene files.
//
//   void Chat::Describe(Type& type) {
//     VELORIA_FIELDS(Chat, input, actions, levelTab_);
//     VELORIA_OPERATIONS(Chat, SetTrueFlag, DoubleOpen);
//   }
#define VELORIA_FIELDS(Owner, ...) VELORIA_EACH(Field, Owner, __VA_ARGS__)
#define VELORIA_OPTIONAL_FIELDS(Owner, ...) VELORIA_EACH(OptionalField, Owner, __VA_ARGS__)
#define VELORIA_OPERATIONS(Owner, ...) VELORIA_EACH(Operation, Owner, __VA_ARGS__)

// Expands to type.Field("input", &Chat::input), type.Field("actions", &Chat::actions) and so on. Each step passes the
// rest of the list to the same macro. The text is scanned 64 times, so a list can have that many members.
#define VELORIA_EACH(Kind, Owner, ...) VELORIA_SCAN(VELORIA_ONE(Kind, Owner, __VA_ARGS__))
#define VELORIA_ONE(Kind, Owner, first, ...)                \
  type.Kind(::veloria::NameInScenes(#first), &Owner::first) \
      __VA_OPT__(, VELORIA_NEXT VELORIA_NO_ARGUMENTS(Kind, Owner, __VA_ARGS__))
#define VELORIA_NEXT() VELORIA_ONE
#define VELORIA_NO_ARGUMENTS ()
#define VELORIA_SCAN(...) VELORIA_SCAN_16(VELORIA_SCAN_16(VELORIA_SCAN_16(VELORIA_SCAN_16(__VA_ARGS__))))
#define VELORIA_SCAN_16(...) VELORIA_SCAN_4(VELORIA_SCAN_4(VELORIA_SCAN_4(VELORIA_SCAN_4(__VA_ARGS__))))
#define VELORIA_SCAN_4(...) VELORIA_SCAN_1(VELORIA_SCAN_1(VELORIA_SCAN_1(VELORIA_SCAN_1(__VA_ARGS__))))
#define VELORIA_SCAN_1(...) __VA_ARGS__

namespace veloria {

inline std::string NameInScenes(std::string_view member) {
  return std::string(member.substr(0, member.size() - (member.ends_with('_') ? 1 : 0)));
}

}  // namespace veloria
