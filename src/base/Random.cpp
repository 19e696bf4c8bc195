#include "base/Random.h"

#include <random>

namespace veloria {

std::string NewRandomId() {
  std::random_device chance;
  std::string id;
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[chance() & 15];
  return id;
}

}  // namespace veloria
