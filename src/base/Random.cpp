/*
 * Takes 16 bytes from the system's entropy source and writes each as two digits, high half first:
 * 0xA7 becomes "a7".
 */
#include "base/Random.h"

#include <unistd.h>

#include <array>

#include "base/Error.h"

namespace veloria {

std::string NewRandomId() {
  std::array<unsigned char, 16> bytes;
  if (getentropy(bytes.data(), bytes.size()) != 0) throw Error("The system has no random numbers");
  std::string id;
  for (const unsigned char byte : bytes) {
    for (const int digit : {byte >> 4, byte & 15}) id += "0123456789abcdef"[digit];
  }
  return id;
}

}  // namespace veloria
