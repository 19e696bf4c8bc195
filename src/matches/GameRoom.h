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
  std::string loginToken;  // the player's own login token; for other players a word that opens nothing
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
  // Stores a value that belongs to the room; returns whether that has changed something.
  bool Store(const std::string& key, const std::string& value);

  std::string roomId;
  std::string matchName;
  MatchStatus roomStatus = MatchStatus::None;
  bool isClosed = false;
  std::vector<RoomMember> members;
  std::map<std::string, std::string> roomData;
  Json roomConditions;
  // Messages of the room that came while the game wasn't listening, to be handed over later.
  std::vector<RoomMessage> bufferMessages;
  std::vector<RoomMember> bufferLeftPlayers;
  // Some steps of a game are run by one client for all: these are the number of the next such step to send, and that of
  // the last one seen.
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

// Unpacks a record or list that may come as itself or as its JSON text.
Json Unpacked(const Json& value);
RoomMember ReadMember(const Json& data);

}  // namespace veloria::matches
