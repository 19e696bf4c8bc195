/*
 * Loads the back end's settings once; if loading throws, the next call tries again.
 */
#include "services/backend/VelorServices.h"

namespace veloria {

VelorServicesSetting& VelorServices::Setting() {
  static VelorServicesSetting setting = VelorServicesSetting::Load();
  return setting;
}

}  // namespace veloria
