/*
 * Registers a callback that joins both "SevenDevilsRoom" and "UNORoom" of the match server to one
 * helper, so that either is played by OldGame at the SevenDevils table.
 */
#include "games/shedding/OldSevenDevilsHelper.h"

#include "base/AtStart.h"
#include "games/online/OnlineGames.h"
#include "matches/shedding/MatchDevils.h"

namespace veloria {

VELORIA_COMPONENT(OldSevenDevilsHelper)

VELORIA_AT_START {
  MatchGames::Register([](Online& online, matches::MatchRoom& rooms) {
    for (const char* const room : {"SevenDevilsRoom", "UNORoom"}) {
      OldSevenDevilsHelper::Join<OldSevenDevilsHelper, matches::MatchDevils>(online, rooms, room,
                                                                             models::MapType::SevenDevils);
    }
  });
}

}  // namespace veloria
