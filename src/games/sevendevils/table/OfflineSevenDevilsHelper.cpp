/*
 * Enters the offline game for the map type SevenDevils, with "tables/devils" as its table, at the
 * start.
 */
#include "games/sevendevils/table/OfflineSevenDevilsHelper.h"

#include "base/AtStart.h"
#include "games/table/OfflineGames.h"

namespace veloria {

VELORIA_COMPONENT(OfflineSevenDevilsHelper)

namespace {

VELORIA_AT_START { OfflineGames::Register(models::MapType::SevenDevils, "tables/devils"); }

}  // namespace

}  // namespace veloria
