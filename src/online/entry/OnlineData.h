#pragma once

#include <optional>
#include <string>

#include "base/Words.h"
#include "models/room/Types.h"
#include "settings/Challenge.h"

namespace veloria {

// The back end's answer to a player who wants to play online.
struct OnlineData {
  enum class Status { Normal, Banned, MuteChat, DisableChat, MuteFull };

  bool isOnlineActive = false;
  bool isSeasonActive = false;                            // whether a season of the clan competition is running
  models::MapType seasonMapType = models::MapType::None;  // the game that is played in the clan season
  Status clientStatus = Status::Normal;
  std::string clientId;
  std::string banType;
  Words banReason;
  // The id of the room in which a seat is kept for the player. Empty when there is no such room; no value when that
  // isn't known.
  std::optional<std::string> roomId;
  bool isGameOver = false;  // whether the game in the player's room is over, and only its result is left to see
  // When the server was started, in milliseconds since 1970. Older rooms no longer exist.
  std::int64_t runningSince = 0;
  Challenge categories;  // the lobby's categories of games

  // Reads the back end's reply. Throws Error when the reply has another form.
  static OnlineData FromJson(std::string_view reply);
};

}  // namespace veloria
