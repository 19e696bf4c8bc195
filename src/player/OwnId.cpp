/*
 * Reads the id from the preferences at each call, without keeping a copy.
 */
#include "player/OwnId.h"

#include "engine/platform/Preferences.h"

namespace veloria {

std::string OwnId() { return Preferences::GetString("client_id"); }

}  // namespace veloria
