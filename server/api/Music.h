#pragma once

#include "server/Core.h"

namespace veloria::server {

// Adds to how often a song was heard and bought.
void CountSong(Core& core, std::int64_t song, int heard, int bought);

}  // namespace veloria::server
