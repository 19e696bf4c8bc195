#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Words.h"
#include "models/backend/ChatPayloads.h"

namespace veloria {

// Where messages lead: invitations to tables, and the house's news.
class DozuRizUtil {
 public:
  // Nothing when a message leads nowhere.
  static std::function<void()> WayOf(models::DozuRizMessageType type, const std::string& payload);

  // What was opened where, and what it costs; in tags; nothing when there is no such map.
  static std::optional<Words> GetDozuRizJoinRoomMessage(const std::string& payload);
  // Calls the public chat and those of the player's level to the table at which he sits, for so many tickets. He is
  // asked first; `rest` hears how long from now on he can't call again.
  static void NotifyGameInChat(int cost, std::function<void(double seconds)> rest);
};

}  // namespace veloria
