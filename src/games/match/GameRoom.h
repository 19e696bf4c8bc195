#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "base/Json.h"

namespace veloria::matches {

VELORIA_ENUM(MatchStatus, int, None, VIP, Normal)

MatchStatus StatusOf(std::string_view name);

struct RoomMember {
  // The name that the server has given to this person in the room. For the player who uses this device, it is the
  // secret token of their login instead.
  std::string loginToken;
  std::string property;  // the profile of this person in the room, as JSON text
  bool isLowConnection = false;
};

struct RoomMessage {
  std::optional<RoomMember> sender;
  Json theMessage;
};

// The room of the match server in which the player is.
struct GameRoom {
  // Creates the room from the server's answer after the player has created or joined it.
  explicit GameRoom(const Json& answer);

  RoomMember* Find(std::string_view loginToken);
  // Stores one of the room's properties. Returns whether its value has changed.
  bool Store(const std::string& key, const std::string& value);

  std::string roomId;
  std::string matchName;
  MatchStatus roomStatus = MatchStatus::None;
  bool isClosed = false;
  std::vector<RoomMember> members;
  std::map<std::string, std::string> roomData;
  Json roomConditions;
  // Messages of the room that came while the game couldn't handle them. They are delivered later.
  std::vector<RoomMessage> bufferMessages;
  std::vector<RoomMember> bufferLeftPlayers;
  // Some actions must happen only once for the whole room, so a single client sends them for all. They are numbered:
  // the number of the next action to send, and that of the last one received.
  int godIdSend = 1;
  int godIdGet = 1;
};

struct VIPRoom {
  explicit VIPRoom(const Json& entry);

  std::string roomId;
  std::string matchName;
  MatchStatus roomStatus = MatchStatus::None;
  bool isClosed = false;
  std::string roomName;
  bool hasPassword = false;
  Json roomPreview;
  Json roomCondition;
  std::vector<RoomMember> members;
};

// Reads a JSON record or list that may also come as a text with JSON in it.
Json Unpacked(const Json& value);
RoomMember ReadMember(const Json& data);

}  // namespace veloria::matches
