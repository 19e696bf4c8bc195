#pragma once

#include <cstdint>
#include <functional>

namespace veloria {

// The services' time, by which clans' seasons and stones count, whatever this device's clock says.
class ServicesClock {
 public:
  // Asks the services; until they have answered it is the device's own time.
  static void Set(std::function<void()> onSet);
  // Seconds since 1970.
  static std::int64_t Now();

 private:
  static inline double ahead_ = 0;
};

}  // namespace veloria
