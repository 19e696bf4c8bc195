#pragma once

#include "games/sevendevils/rules/ComputerPlayer.h"
#include "games/shedding/table/OfflineSheddingHelper.h"

namespace veloria {

// The card game Zeviz Izevad against computer players.
class OfflineSevenDevilsHelper : public OfflineSheddingHelper<rules::sevendevils::Game, rules::sevendevils::Move> {};

}  // namespace veloria
