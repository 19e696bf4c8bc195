#pragma once

#include "games/shedding/OfflineSheddingHelper.h"
#include "rules/sevendevils/ComputerPlayer.h"

namespace veloria {

// The card game Zeviz Izevad against computer players.
class OfflineSevenDevilsHelper : public OfflineSheddingHelper<rules::sevendevils::Game, rules::sevendevils::Move> {};

}  // namespace veloria
