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
  std::string loginToken;  // his own for the player himself; of others a word that opens nothing
  std::string property;    // his profile, as JSON text
  bool isLowConnection = false;
};

struct RoomMessage {
  std::optional<RoomMember> sender;
  Json theMessage;
};

// The room of the match server in which the player is.
struct GameRoom {
  // From the server's answer to a request for a room.
  explicit GameRoom(const Json& answer);

  RoomMember* Find(std::string_view loginToken);
  // True when that changes something.
  bool Store(const std::string& key, const std::string& value);

  std::string roomId;
  std::string matchName;
  MatchStatus roomStatus = MatchStatus::None;
  bool isClosed = false;
  std::vector<RoomMember> members;
  std::map<std::string, std::string> roomData;
  Json roomConditions;
  // What came while nobody listened.
  std::vector<RoomMessage> bufferMessages;
  std::vector<RoomMember> bufferLeftPlayers;
  // The next step to send and the last one seen, of those that one client runs for all.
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

// Records and lists come as themselves or as their text.
Json Unpacked(const Json& value);
RoomMember ReadMember(const Json& data);

}  // namespace veloria::matches
