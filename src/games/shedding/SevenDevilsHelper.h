/*
 * Binds the online shedding table to the rules of Game, with a static member for registration.
 */
#pragma once

#include "games/shedding/OnlineSheddingHelper.h"

namespace veloria {

// Online Zeviz Izevad.
class SevenDevilsHelper : public OnlineSheddingHelper<rules::sevendevils::Game> {
 public:
  static void Describe(Type&) {}

 private:
  static const bool isRegistered;
};

}  // namespace veloria
