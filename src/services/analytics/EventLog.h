#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// Writes analytics events into the file "events.log" in the data folder, because the analytics services don't exist on
// this platform. Each line is a JSON record with a time. When the file becomes too long, it is started anew.
class EventLog {
 public:
  static void Write(Json event);
  static std::string Path();
};

}  // namespace veloria
