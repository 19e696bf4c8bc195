#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Json.h"

namespace veloria::matches {

enum class MatchStatus { None, VIP, Normal };

const char* NameOf(MatchStatus status);
MatchStatus StatusOf(std::string_view name);

struct RoomMember {
  std::string loginToken;  // the local player's login token; other players have a name here that gives no access
  std::string property;    // the player's profile, as JSON text
  bool isLowConnection = false;
};

struct RoomMessage {
  std::optional<RoomMember> sender;
  Json theMessage;
};

// The room of the match server in which the player is.
struct GameRoom {
  // Reads the server's answer to a request for a room.
  explicit GameRoom(const Json& answer);

  RoomMember* Find(std::string_view loginToken);
  // Stores a property of the room. Returns whether a property has changed.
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
  // Some actions of a game are sent by a single client for all. These are the number of the next such action to send,
  // and the number of the last one received.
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
