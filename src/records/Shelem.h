#pragma once

#include "models/room/Shelem.h"
#include "rules/shelem/Game.h"

// Bids and finished hands of Shelem as records hold them: those of a room, and those of a game at home.
namespace veloria::records {

// 0 passes.
models::ShelemObligation BidOf(const models::Text& owner, int value);

// `place` is that of the hand in the game, from 0.
models::ShelemScoreData ToRecord(const rules::shelem::HandEnded& hand, int place);
rules::shelem::HandEnded HandOf(const models::ShelemScoreData& score);

}  // namespace veloria::records
