/*
 * Turns the match server's JSON into rooms and their members. Both kinds of room share the same
 * helpers, because nested values may come as JSON or as a text that contains it. A GameRoom takes
 * its first properties through Store, the same method that tells whether a property has changed.
 */
#include "games/match/GameRoom.h"

#include "base/FindBy.h"

namespace veloria::matches {

// The names must match exactly, and any other text gives None.
MatchStatus StatusOf(std::string_view name) {
  return name == "VIP" ? MatchStatus::VIP : name == "Normal" ? MatchStatus::Normal : MatchStatus::None;
}

Json Unpacked(const Json& value) { return value.IsText() ? Json::Parse(value.As<std::string>()) : value; }

RoomMember ReadMember(const Json& data) {
  const Json member = Unpacked(data);
  return {member["LoginToken"].As<std::string>(), member["Property"].As<std::string>()};
}

GameRoom::GameRoom(const Json& answer)
    : roomId(answer["SessionId"].As<std::string>()),
      matchName(answer["MatchName"].As<std::string>()),
      roomStatus(StatusOf(answer["Status"].As<std::string>())),
      roomConditions(Unpacked(answer["RoomConditions"])) {
  for (const Json& member : answer["Session"].Entries()) members.push_back(ReadMember(member));
  // If a key occurs twice, the later value wins.
  for (const Json& entry : Unpacked(answer["RoomData"]).Entries()) {
    Store(entry["Key"].As<std::string>(), entry["Value"].As<std::string>());
  }
}

// The result points into the list of members, so it mustn't be kept when members are added or
// removed.
RoomMember* GameRoom::Find(std::string_view loginToken) { return FindBy(members, &RoomMember::loginToken, loginToken); }

bool GameRoom::Store(const std::string& key, const std::string& value) {
  const auto [entry, isNew] = roomData.try_emplace(key, value);
  // A new key counts as a change. Storing "a" twice under one key returns true, then false.
  return isNew || std::exchange(entry->second, value) != value;
}

VIPRoom::VIPRoom(const Json& entry)
    : roomId(entry["SessionId"].As<std::string>()),
      matchName(entry["MatchName"].As<std::string>()),
      roomStatus(StatusOf(entry["Status"].As<std::string>())),
      isClosed(entry["Condition"].As<std::string>() == "Close"),
      roomName(entry["Username"].As<std::string>()),
      hasPassword(!entry["Password"].As<std::string>().empty()),
      roomPreview(Unpacked(entry["RoomPreview"])),
      roomCondition(Unpacked(entry["RoomConditions"])) {
  for (const Json& member : entry["Players"].Entries()) members.push_back(ReadMember(member));
}

}  // namespace veloria::matches
