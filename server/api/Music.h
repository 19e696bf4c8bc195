#pragma once

#include "server/Core.h"

namespace veloria::server {

// Adds to the numbers of times that a song was played and bought.
void CountSong(Core& core, std::int64_t song, int heard, int bought);

}  // namespace veloria::server
