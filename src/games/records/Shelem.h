#pragma once

#include "games/shelem/rules/Game.h"
#include "models/room/Shelem.h"

// Converts bids and finished hands of the card game Shelem to the records that are stored and sent. Hands can also be
// converted back.
namespace veloria::records {

// Makes the record of a player's bid. A `value` of 0 is a pass.
models::ShelemObligation BidOf(const models::Text& owner, int value);

// Makes the record of a finished hand. `place` is the number of the hand in its game, counted from 0.
models::ShelemScoreData ToRecord(const rules::shelem::HandEnded& hand, int place);
rules::shelem::HandEnded HandOf(const models::ShelemScoreData& score);

}  // namespace veloria::records
