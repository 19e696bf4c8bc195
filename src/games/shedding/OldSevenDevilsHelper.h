#pragma once

#include "games/shedding/OnlineSheddingHelper.h"
#include "rules/sevendevils/OldGame.h"

namespace veloria {

// Zeviz Izevad with people by its old rules, which hold at the match server's tables for Uno, too.
class OldSevenDevilsHelper : public OnlineSheddingHelper<rules::sevendevils::OldGame> {
 public:
  static void Describe(Type&) {}

 private:
  static const bool isRegistered;
};

}  // namespace veloria
