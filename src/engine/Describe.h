#pragma once

#include <string>
#include <string_view>

#include "engine/Type.h"

// Short forms of Type::Field, OptionalField and Operation for all that scene files call as the code does. The "_" at
// the end of private members is left out.
//
//   void Chat::Describe(Type& type) {
//     VELORIA_FIELDS(Chat, input, actions, levelTab_);
//     VELORIA_OPERATIONS(Chat, SetTrueFlag, DoubleOpen);
//   }
#define VELORIA_FIELDS(Owner, ...) VELORIA_EACH(Field, Owner, __VA_ARGS__)
#define VELORIA_OPTIONAL_FIELDS(Owner, ...) VELORIA_EACH(OptionalField, Owner, __VA_ARGS__)
#define VELORIA_OPERATIONS(Owner, ...) VELORIA_EACH(Operation, Owner, __VA_ARGS__)

// type.Field("input", &Chat::input), type.Field("actions", &Chat::actions) ...: the rest of the list comes back to the
// same macro, as often as the text is scanned again, which is 64 times.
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
