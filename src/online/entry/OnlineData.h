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
  bool isSeasonActive = false;                            // whether a season of the clan wars is on
  models::MapType seasonMapType = models::MapType::None;  // the game that the season is about
  Status clientStatus = Status::Normal;
  std::string clientId;
  std::string banType;
  Words banReason;
  // The room in which the player has a seat, also while they are away; empty when there is none, nothing when that
  // isn't known.
  std::optional<std::string> roomId;
  bool isGameOver = false;  // whether the game in that room is over, and only its result awaits the player
  // When the services began, in milliseconds since 1970; rooms from before that are gone.
  std::int64_t runningSince = 0;
  Challenge categories;  // a step for each kind of games in the lobby

  // Throws Error when the reply isn't such an answer.
  static OnlineData FromJson(std::string_view reply);
};

}  // namespace veloria
