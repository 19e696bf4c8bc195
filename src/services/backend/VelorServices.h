#pragma once

#include "services/backend/VelorServicesSetting.h"

namespace veloria {

// The way to the back end: its settings here, its requests in `Social`.
class VelorServices {
 public:
  // Read on first use and kept until the application ends; throws Error when the asset is missing or damaged.
  static VelorServicesSetting& Setting();
};

}  // namespace veloria
