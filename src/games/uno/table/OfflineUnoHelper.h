#pragma once

#include "games/shedding/table/OfflineSheddingHelper.h"
#include "games/uno/rules/ComputerPlayer.h"

namespace veloria {

// Uno against computer players.
class OfflineUnoHelper : public OfflineSheddingHelper<rules::uno::Game, rules::uno::Move> {};

}  // namespace veloria
