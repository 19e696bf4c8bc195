#pragma once

#include "games/shedding/table/OnlineSheddingHelper.h"

namespace veloria {

// The online card game Zeviz Izevad.
class SevenDevilsHelper : public OnlineSheddingHelper<rules::sevendevils::Game> {};

}  // namespace veloria
