#pragma once

#include <cstdint>
#include <string>

#include "base/Words.h"

namespace veloria {

// Writes a number of seconds as the display of a countdown. In English: "12d:03h:04m:05", "2d:05h:00m:00",
// "23h:59m:59", "1h:02m:05", "05m:03". In Persian: "12 روز و 3 ساعت", and from the last day on "23:59:59", "1:02:05",
// "05:03".
Words CountdownWords(std::int64_t seconds);
// Writes the same in the language that the game speaks now.
std::string GetTimeInString(std::int64_t seconds);

// Writes a number of seconds for people, as a single number: "3 days left", on the last day in hours, and in the last
// hour in minutes. Gives an empty text when no time is left.
Words TellTimeLeft(std::int64_t seconds);
// Writes in the same way when something begins: "In 3 days".
Words TellTimeUntil(std::int64_t seconds);

// Writes the remaining time of an offer on its narrow sign in the menu: in English as a countdown, in Persian as a
// single number.
Words TimeOnSign(std::int64_t seconds);

}  // namespace veloria
