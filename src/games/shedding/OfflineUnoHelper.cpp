/*
 * Enters offline Uno for the map type UNO while isOfflineUno is being initialized.
 */
#include "games/shedding/OfflineUnoHelper.h"

#include "games/table/OfflineGames.h"

namespace veloria {

VELORIA_COMPONENT(OfflineUnoHelper)

namespace {

const bool isOfflineUno = OfflineGames::Register(models::MapType::UNO, "tables/uno");

}  // namespace

}  // namespace veloria
