#include "server/games/HokmTable.h"
#include "server/games/SheddingTable.h"
#include "server/games/ShelemTable.h"

namespace veloria::server {

// Rooms with the plain `Rules` only carry what their members send each other.
std::map<std::string, RulesMaker>& RoomClasses() {
  static std::map<std::string, RulesMaker> classes = {
      {"DefaultRoom", MakeRules<Rules>},
      {"FourPlayerStandardRoom", MakeRules<HokmTable>},
      {"DuelRoom", MakeRules<DuelTable>},
      {"SevenDevilsRoom", MakeRules<SevenDevilsTable>},
      {"UNORoom", MakeRules<UnoTable>},
      {"FourStoneRoom", MakeRules<Rules>},
      {"ShelemStandardRoom", MakeRules<ShelemTable>},
      {"ClassicLudoRoom", MakeRules<Rules>},
      {"ZoruZadaRoom", MakeRules<Rules>},
  };
  return classes;
}

}  // namespace veloria::server
