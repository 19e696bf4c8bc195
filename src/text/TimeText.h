#pragma once

#include <string>

namespace veloria {

// What is left of a countdown: "05m:09", "3h:05m:09", "12h:05m:09", "3d:05h:07m:09", "12d:05h:07m:09".
std::string CountdownText(int seconds);

}  // namespace veloria
