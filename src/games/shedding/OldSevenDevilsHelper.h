#pragma once

#include "games/shedding/OnlineSheddingHelper.h"
#include "rules/sevendevils/OldGame.h"

namespace veloria {

// The online card game Zeviz Izevad by its old rules, which also apply to Uno at the match server's tables.
class OldSevenDevilsHelper : public OnlineSheddingHelper<rules::sevendevils::OldGame> {
 public:
  static void Describe(Type&) {}

 private:
  static const bool isRegistered;
};

}  // namespace veloria
