#pragma once

#include "models/json/Members.h"

// Converters for fields of JSON records that the back end sends as texts. A record names the converter in its list of
// members: {"VIP", &Participant::haveVipPlus, intStringToBoolConverter}
namespace veloria::models {

// A bool that is sent as the text "1" or "0". Only "1" is true.
extern const Kind intStringToBoolConverter;

// Converts a 32-bit integer that is sent as a text. A plain number is accepted, too, and an unreadable text counts as
// 0.
extern const Kind stringToIntConverter;

// Converts 32-bit numbers and enumerations. They are written as JSON numbers, but a number in a JSON text is accepted,
// too.
template <typename T>
  requires(sizeof(T) == sizeof(std::int32_t))
inline const Kind alsoAsText = {kindOf<T>.write, stringToIntConverter.read, kindOf<T>.equal};

}  // namespace veloria::models
