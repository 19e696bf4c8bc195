#include "server/rooms/Rules.h"

namespace veloria::server {

// Rooms with the plain `Rules` only carry what their members send each other.
std::map<std::string, RulesMaker>& RoomClasses() {
  static std::map<std::string, RulesMaker> classes = {
      {"DefaultRoom", MakeRules<Rules>},
      {"FourPlayerStandardRoom", MakeRules<Rules>},
      {"DuelRoom", MakeRules<Rules>},
      {"SevenDevilsRoom", MakeRules<Rules>},
      {"UNORoom", MakeRules<Rules>},
      {"FourStoneRoom", MakeRules<Rules>},
      {"ShelemStandardRoom", MakeRules<Rules>},
      {"ClassicLudoRoom", MakeRules<Rules>},
      {"ZoruZadaRoom", MakeRules<Rules>},
  };
  return classes;
}

}  // namespace veloria::server
