/*
 * Writes a packet key from 0 to 99 as decimal text without a leading zero: 7 gives "7", 42 gives
 * "42".
 */
#include "net/codec/Codec.h"

namespace veloria::net::codec {

void WriteKey(Writer& out, int number) {
  const char digits[] = {static_cast<char>('0' + number / 10), static_cast<char>('0' + number % 10)};
  out.Write(number < 10 ? std::string_view(digits + 1, 1) : std::string_view(digits, 2));
}

}  // namespace veloria::net::codec
