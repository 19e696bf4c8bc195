/*
 * Initializing isRegistered registers a callback that joins "SevenDevilsRoom" to this helper and
 * to an online game with the rules of Game.
 */
#include "games/shedding/SevenDevilsHelper.h"

#include "games/online/OnlineGames.h"

namespace veloria {

VELORIA_COMPONENT(SevenDevilsHelper)

const bool SevenDevilsHelper::isRegistered = OnlineGames::Register([](Online& online) {
  Join<SevenDevilsHelper, OnlineShedding<rules::sevendevils::Game>>(online, "SevenDevilsRoom",
                                                                    models::MapType::SevenDevils);
});

}  // namespace veloria
