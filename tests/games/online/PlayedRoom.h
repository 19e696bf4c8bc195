#pragma once

#include "base/Random.h"
#include "games/online/room/RoomMoment.h"
#include "models/json/Packing.h"

namespace veloria {

// The players and the state of an online room in which a game is played: the part that is the same for all games.
// Replaces a real server in tests.
struct PlayedRoom {
  PlayedRoom(std::vector<std::string> players, int condition, std::uint64_t seed)
      : ids(std::move(players)), chance(seed) {
    meta.roomState = models::RoomState::Waiting;
    meta.roomCondition = condition;
    meta.playersCount = static_cast<int>(ids.size());
    for (const std::string& id : ids) {
      models::RoomOnlinePlayer& player = people.onlinePlayers.emplace_back();
      player.playerId = player.name = id;
      player.playerType = models::OnlinePlayerType::Player;
      player.playerState = models::OnlinePlayerState::Synced;
      player.firstJoinOrder = static_cast<std::uint8_t>(people.onlinePlayers.size());
    }
  }

  // Makes the state of the room as `player` gets it from the server. `record` holds what each kind of card or board
  // game stores in a form of its own.
  RoomMoment Moment(const std::string& player, const char* type, const char* place, const auto& record) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = type;
    now.localPlayerId = player;
    now.records = RoomRecords({{"room_meta_data", models::Serialize(meta)},
                               {place, models::Serialize(record)},
                               {"room_players_data", models::Serialize(people)},
                               {"room_players_prediction_data", models::Serialize(models::RoomPlayerPredictionData())},
                               {"room_players_donation_data", models::Serialize(models::RoomPlayerDonationData())}});
    return now;
  }

  std::vector<std::string> ids;
  Random chance;
  models::RoomMetaData meta;
  models::RoomPlayersData people;
};

}  // namespace veloria
