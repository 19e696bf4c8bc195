#pragma once

#include "server/Core.h"

namespace veloria::server {

// Adds these numbers to how often a song was played and bought.
void CountSong(Core& core, std::int64_t song, int heard, int bought);

}  // namespace veloria::server
