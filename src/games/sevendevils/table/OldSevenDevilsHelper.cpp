/*
 * Registers a callback that joins two room types of the match server to one helper. A "UNORoom"
 * therefore gets the same OldGame rules and the same SevenDevils table as a "SevenDevilsRoom".
 */
#include "games/sevendevils/table/OldSevenDevilsHelper.h"

#include "base/AtStart.h"
#include "games/sevendevils/match/MatchDevils.h"
#include "games/table/online/OnlineGames.h"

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
