/*
 * Ties the result of a game against computer players to JSON keys that are words, while the nested
 * room record keeps its own numeric keys.
 */
#include "models/offline/OfflineResultData.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members OfflineResultData::members = MembersOf<OfflineResultData>({
    {"room", &OfflineResultData::room},
    {"outcome", &OfflineResultData::outcome},
    {"points", &OfflineResultData::points},
    {"winner", &OfflineResultData::winner},
    {"coins", &OfflineResultData::coins},
    {"cups", &OfflineResultData::cups},
    {"exp", &OfflineResultData::exp},
    {"players", &OfflineResultData::players},
});

}  // namespace veloria::models
