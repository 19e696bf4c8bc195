/*
 * Registers a callback that, given the online service, joins "SevenDevilsRoom" to this helper, so
 * that such rooms are played by the rules of Game.
 */
#include "games/sevendevils/table/SevenDevilsHelper.h"

#include "base/AtStart.h"
#include "games/table/online/OnlineGames.h"

namespace veloria {

VELORIA_COMPONENT(SevenDevilsHelper)

VELORIA_AT_START {
  OnlineGames::Register([](Online& online) {
    SevenDevilsHelper::Join<SevenDevilsHelper, OnlineShedding<rules::sevendevils::Game>>(online, "SevenDevilsRoom",
                                                                                         models::MapType::SevenDevils);
  });
}

}  // namespace veloria
