#pragma once

#include "models/room/FourStones.h"
#include "rules/fourstones/Game.h"

// What a team has won in a round of Four Stones, as records hold it: only cards that count.
namespace veloria::records {

models::FourStoneScoreData ToRecord(const rules::fourstones::Won& won);
rules::fourstones::Won WonOf(const models::FourStoneScoreData& score);

}  // namespace veloria::records
