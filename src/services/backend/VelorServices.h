#pragma once

#include "services/backend/VelorServicesSetting.h"

namespace veloria {

// The settings for the connection to the back end. The requests are in `Social`.
class VelorServices {
 public:
  // The settings for the back end, which are read at the first call. Throws Error if the settings file is missing or
  // damaged.
  static VelorServicesSetting& Setting();
};

}  // namespace veloria
