#pragma once

#include "games/shedding/SheddingTable.h"
#include "rules/sevendevils/ComputerPlayer.h"

namespace veloria {

// The card game Zeviz Izevad against computer players.
class OfflineSevenDevilsHelper : public SheddingTable<rules::sevendevils::Game, rules::sevendevils::Move> {
 public:
  static void Describe(Type&) {}
};

}  // namespace veloria
