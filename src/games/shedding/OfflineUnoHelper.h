#pragma once

#include "games/shedding/OfflineSheddingHelper.h"
#include "rules/uno/ComputerPlayer.h"

namespace veloria {

// Uno against computer players.
class OfflineUnoHelper : public OfflineSheddingHelper<rules::uno::Game, rules::uno::Move> {};

}  // namespace veloria
