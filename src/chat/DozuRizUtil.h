#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Words.h"
#include "models/backend/ChatPayloads.h"

namespace veloria {

// Messages with a button that leads somewhere: to tables, or to the game's own news.
class DozuRizUtil {
 public:
  // What the button of a message does; nothing when it leads nowhere.
  static std::function<void()> WayOf(models::DozuRizMessageType type, const std::string& payload);

  // The text, with formatting tags, that tells which table was opened and what it costs; nothing when its map doesn't
  // exist.
  static std::optional<Words> GetDozuRizJoinRoomMessage(const std::string& payload);
  // Calls the readers of the public chat, and of the one for the player's level, to the table at which the player sits.
  // The player is asked first, since this costs them `cost` tickets. `rest` is told for how many seconds they can't
  // call again.
  static void NotifyGameInChat(int cost, std::function<void(double seconds)> rest);
};

}  // namespace veloria
