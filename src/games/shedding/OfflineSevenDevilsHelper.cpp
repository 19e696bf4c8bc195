/*
 * Enters the offline game for the map type SevenDevils while isOfflineDevils is being initialized.
 */
#include "games/shedding/OfflineSevenDevilsHelper.h"

#include "games/table/OfflineGames.h"

namespace veloria {

VELORIA_COMPONENT(OfflineSevenDevilsHelper)

namespace {

const bool isOfflineDevils = OfflineGames::Register(models::MapType::SevenDevils, "tables/devils");

}  // namespace

}  // namespace veloria
