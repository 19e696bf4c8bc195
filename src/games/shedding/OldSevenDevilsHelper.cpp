#include "games/shedding/OldSevenDevilsHelper.h"

#include "games/online/OnlineGames.h"
#include "matches/shedding/MatchDevils.h"

namespace veloria {

VELORIA_COMPONENT(OldSevenDevilsHelper)

const bool OldSevenDevilsHelper::isRegistered = MatchGames::Register([](Online& online, matches::MatchRoom& rooms) {
  for (const char* const room : {"SevenDevilsRoom", "UNORoom"}) {
    Join<OldSevenDevilsHelper, matches::MatchDevils>(online, rooms, room, models::MapType::SevenDevils);
  }
});

}  // namespace veloria
