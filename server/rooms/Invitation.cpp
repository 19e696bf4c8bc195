/*
 * Turns a table's settings into one flat JSON record in which each value is a text, so a reader
 * has to parse the numbers again.
 */
#include "server/rooms/Invitation.h"

namespace veloria::server {

Json InvitationTo(const std::string& room, const std::string& map, const models::RoomMetaData& table) {
  const auto isOn = [](bool rule) { return rule ? "True" : "False"; };
  // The password goes in as it stands, so the result is for invited people and not for a public
  // list.
  return Json::Record{{"map", map},
                      {"room_id", room},
                      {"room_name", table.roomName},
                      {"pass", table.roomPassword},
                      {"win_condition", std::to_string(table.roomCondition)},
                      {"room_fee", std::to_string(table.roomFee)},
                      {"players_count", std::to_string(table.playersCount)},
                      {"ludo_game_type", std::to_string(static_cast<int>(table.ludoGameType))},
                      {"yasa", isOn(table.haveYasaInShelem)},
                      {"score_deference", isOn(table.haveScoreDifferenceInShelem)}};
}

}  // namespace veloria::server
