#pragma once

#include <optional>
#include <string>

#include "base/Words.h"
#include "models/room/Types.h"
#include "services/settings/Challenge.h"

namespace veloria {

// The back end's answer to a player who wants to play online.
struct OnlineData {
  enum class Status { Normal, Banned, MuteChat, DisableChat, MuteFull };

  bool isOnlineActive = false;
  bool isSeasonActive = false;  // whether a season of the clan competition is running
  // The card or board game that the clans play in the present season.
  models::MapType seasonMapType = models::MapType::None;
  Status clientStatus = Status::Normal;
  std::string clientId;
  std::string banType;
  Words banReason;
  // The id of the room in which a seat is kept for the player. It is empty if there is no such room, and has no value
  // if the server hasn't said anything about it.
  std::optional<std::string> roomId;
  // Whether the game in the room that keeps a seat for the player is already over, so that they can only see its
  // result.
  bool isGameOver = false;
  // When the server was started, in milliseconds since 1970. Older rooms no longer exist.
  std::int64_t runningSince = 0;
  Challenge categories;  // the games in the online lobby, and which of them are open

  // Reads the server's answer. Throws Error if it doesn't have the expected form.
  static OnlineData FromJson(std::string_view reply);
};

}  // namespace veloria
