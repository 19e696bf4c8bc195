/*
 * Converts notification data between JSON and `NotifData`. One table of names and members drives
 * both directions, so a field added there is read and written without further code.
 */
#include "social/push/NotifData.h"

#include <array>

#include "base/Json.h"

namespace veloria {

namespace {

constexpr std::pair<const char*, std::string NotifData::*> members[] = {
    {"map", &NotifData::map},
    {"room_id", &NotifData::room_id},
    {"room_name", &NotifData::room_name},
    {"pass", &NotifData::pass},
    {"win_condition", &NotifData::win_condition},
    {"room_fee", &NotifData::room_fee},
    {"gift", &NotifData::gift},
    {"link", &NotifData::link},
    {"msg_type", &NotifData::msg_type},
    {"sender_id", &NotifData::sender_id},
    {"players_count", &NotifData::players_count},
    {"ludo_game_type", &NotifData::ludo_game_type},
    {"yasa", &NotifData::yasa},
    {"score_deference", &NotifData::score_deference},
    {"is_next_game", &NotifData::is_next_game}};

}  // namespace

NotifData NotifData::Read(const Json& properties) {
  NotifData data;
  for (const auto& [key, member] : members) {
    // The push service calls this field "type", while the game calls it `msg_type`.
    const std::string_view name = member == &NotifData::msg_type ? "type" : key;
    const Json* value = properties.Find(name);
    // A missing or null field stays empty, while a value such as the number 5 ends the whole
    // reading with an Error.
    if (!value || value->IsNull()) continue;
    if (!value->IsText()) throw Error("\"" + std::string(name) + "\" is no text");
    data.*member = value->As<std::string>();
  }
  return data;
}

std::string NotifData::ToJson() const {
  Json record = Json::Record();
  // Writes empty fields too, and uses the table's names, so the type goes out as `msg_type` and
  // not as "type".
  for (const auto& [key, member] : members) record.Set(key, this->*member);
  return record.Write();
}

}  // namespace veloria
