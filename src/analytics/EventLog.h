#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// Stands where other platforms have their analytics services: what they would be told is kept on this device, one JSON
// record a line with its time, in "events.log" of the data folder. A long log starts anew.
class EventLog {
 public:
  static void Write(Json event);
  static std::string Path();
};

}  // namespace veloria
