/*
 * Joins the shared online table for shedding games to the rules of Uno.
 */
#pragma once

#include "games/shedding/table/OnlineSheddingHelper.h"

namespace veloria {

// Online Uno.
class UnoHelper : public OnlineSheddingHelper<rules::uno::Game> {
 public:
  void Begin(const Screen::Start& start, Turn turn) override;
};

}  // namespace veloria
