#include "server/games/FourStonesTable.h"
#include "server/games/HokmTable.h"
#include "server/games/LudoTable.h"
#include "server/games/SheddingTable.h"
#include "server/games/ShelemTable.h"
#include "server/games/VoiceRoom.h"

namespace veloria::server {

// Tells for each class of rooms which game the server runs in it. With the plain `Rules` it runs no game, and only
// passes on what the members of the room send each other.
std::map<std::string, RulesMaker>& RoomClasses() {
  static std::map<std::string, RulesMaker> classes = {
      {"DefaultRoom", MakeRules<Rules>},
      {"FourPlayerStandardRoom", MakeRules<HokmTable>},
      {"DuelRoom", MakeRules<DuelTable>},
      {"SevenDevilsRoom", MakeRules<SevenDevilsTable>},
      {"UNORoom", MakeRules<UnoTable>},
      {"FourStoneRoom", MakeRules<FourStonesTable>},
      {"ShelemStandardRoom", MakeRules<ShelemTable>},
      {"ClassicLudoRoom", MakeRules<LudoTable>},
      {"ZoruZadaRoom", MakeRules<VoiceRoom>},
  };
  return classes;
}

}  // namespace veloria::server
