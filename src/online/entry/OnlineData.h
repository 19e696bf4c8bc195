#pragma once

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
  Challenge categories;  // a step for each kind of games in the lobby

  // Throws Error when the reply holds none.
  static OnlineData FromJson(std::string_view reply);
};

}  // namespace veloria
