#pragma once

#include "server/core/Core.h"

namespace veloria::server::players {

void PrepareSongs(Core& core);

// Adds to a song's counters, which tell how often players have heard it and bought it.
void CountSong(Core& core, std::int64_t song, int heard, int bought);

}  // namespace veloria::server::players
