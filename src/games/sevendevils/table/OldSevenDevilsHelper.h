#pragma once

#include "games/sevendevils/rules/OldGame.h"
#include "games/shedding/table/OnlineSheddingHelper.h"

namespace veloria {

// The online table for the old rules of the card game Zeviz Izevad. Uno is also played by these rules on the match
// server.
class OldSevenDevilsHelper : public OnlineSheddingHelper<rules::sevendevils::OldGame> {};

}  // namespace veloria
