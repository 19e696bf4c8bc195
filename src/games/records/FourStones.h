#pragma once

#include "games/fourstones/rules/Game.h"
#include "models/room/FourStones.h"

// Converts what a team has won in a round of Four Stones to the record that is stored and sent, and back. The record
// holds only the cards that bring points.
namespace veloria::records {

models::FourStoneScoreData ToRecord(const rules::fourstones::Won& won);
rules::fourstones::Won WonOf(const models::FourStoneScoreData& score);

}  // namespace veloria::records
