#pragma once

#include <functional>
#include <optional>
#include <string>

#include "models/backend/ChatPayloads.h"

namespace veloria {

// Invitations to tables, as the chat shows them.
class DozuRizUtil {
 public:
  // Leads the player to the table; fee, level and membership are asked for on the way. Put here by online play, which
  // the chat doesn't know; without it invitations have no button.
  static inline std::function<void(const models::DozuRizRoomPayload& room)> joinRoom;

  struct Words {
    std::string fa;
    std::string en;
  };
  // What was opened where, and what it costs; in tags; nothing when there is no such map.
  static std::optional<Words> GetDozuRizJoinRoomMessage(const std::string& payload);
  static void JoinRoomFromChat(const std::string& payload);
  // Calls the public chat and those of the player's level to the table at which he sits, for so many tickets. He is
  // asked first; `onDone` hears whether they were called.
  static void NotifyGameInChat(int cost, std::function<void(bool isCalled)> onDone);
};

}  // namespace veloria
