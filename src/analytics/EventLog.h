#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// Takes the place of the analytics services, which don't exist on this platform. Events are kept on this device, in
// "events.log" in the data folder. Each line is a JSON record with a time. When the file becomes long, it starts anew.
class EventLog {
 public:
  static void Write(Json event);
  static std::string Path();
};

}  // namespace veloria
