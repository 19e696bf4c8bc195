#pragma once

#include "models/json/Members.h"

// Kinds for members that the backend sends as texts; a list of members names them in its third place:
//   {"VIP", &Participant::haveVipPlus, intStringToBoolConverter}
namespace veloria::models {

// A bool that travels as "1" or "0". Only texts are read, and only "1" is true.
extern const Kind intStringToBoolConverter;

// A 32-bit integer that travels as a text; a plain number is read too, an unreadable text as 0.
extern const Kind stringToIntConverter;

// Numbers and enumerations of 32 bits that are written as such, and read also where a peer sends them as texts.
template <typename T>
  requires(sizeof(T) == sizeof(std::int32_t))
inline const Kind alsoAsText = {kindOf<T>.write, stringToIntConverter.read, kindOf<T>.equal};

}  // namespace veloria::models
