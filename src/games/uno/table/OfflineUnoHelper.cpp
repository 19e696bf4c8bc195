/*
 * Adds Uno to the list of offline games at program start, with its table "tables/uno".
 */
#include "games/uno/table/OfflineUnoHelper.h"

#include "base/AtStart.h"
#include "games/table/OfflineGames.h"

namespace veloria {

VELORIA_COMPONENT(OfflineUnoHelper)

namespace {

VELORIA_AT_START { OfflineGames::Register(models::MapType::UNO, "tables/uno"); }

}  // namespace

}  // namespace veloria
