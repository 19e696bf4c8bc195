#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Words.h"
#include "models/backend/ChatPayloads.h"

namespace veloria {

// Handles chat messages with a button that opens something, such as an invitation to a table or a news item.
class DozuRizUtil {
 public:
  // Returns the function that the button of a chat message calls, or nothing if the button has no effect.
  static std::function<void()> WayOf(models::DozuRizMessageType type, const std::string& payload);

  // Writes the text of an invitation to a table, with formatting tags: which game is played there and what it costs.
  // Returns nothing if this version of the game doesn't know the table's map.
  static std::optional<Words> GetDozuRizJoinRoomMessage(const std::string& payload);
  // Invites the readers of the public chat, and of the chat for the player's level, to the player's table. This costs
  // `cost` tickets, so the player has to confirm it. `rest` is called with the number of seconds until they can do so
  // again.
  static void NotifyGameInChat(int cost, std::function<void(double seconds)> rest);
};

}  // namespace veloria
