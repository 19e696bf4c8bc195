#pragma once

#include <optional>
#include <string>

#include "base/Words.h"
#include "models/room/Types.h"
#include "settings/Challenge.h"

namespace veloria {

// What the back end says to somebody who wants to play online.
struct OnlineData {
  enum class Status { Normal, Banned, MuteChat, DisableChat, MuteFull };

  bool isOnlineActive = false;
  bool isSeasonActive = false;                            // of the clan wars
  models::MapType seasonMapType = models::MapType::None;  // the game that the season plays
  Status clientStatus = Status::Normal;
  std::string clientId;
  std::string banType;
  Words banReason;
  // The room in which he has a seat, also while he is away; empty when there is none, nothing when that isn't known.
  std::optional<std::string> roomId;
  bool isGameOver = false;        // there: only the result awaits him
  std::int64_t runningSince = 0;  // the services, in milliseconds since 1970; rooms from before are gone
  Challenge categories;           // a step for each kind of games in the lobby

  // Throws Error when the reply holds none.
  static OnlineData FromJson(std::string_view reply);
};

}  // namespace veloria
