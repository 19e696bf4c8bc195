#pragma once

#include "models/room/Players.h"

// A chat message can have a button. Its payload says what the button opens, such as a room or the shop. The server and
// other players write these payloads, and the game only reads them.
namespace veloria::models {

VELORIA_ENUM(DozuRizMessageType, std::int32_t, None, Message, Url, RoomId, Cinema, Shop, PrivateMessage, News)

// The payload of a message that invites the reader to a room.
struct DozuRizRoomPayload {
  Text roomId = nullptr;
  Text serverId = nullptr;
  Text gameMode = nullptr;
  std::optional<RoomOnlinePlayer> creatorPlayer;
  std::int32_t roomFee = 0;
  std::int32_t currentPlayers = 0;
  std::int32_t maxPlayers = 0;
  std::int32_t winCondition = 0;
  Text password = nullptr;
  std::int32_t playersCount = 0;
  LudoGameType ludoGameType = LudoGameType::None;
  bool yasa = false;
  bool scoreDeference = false;

  static const Members members;
};

struct DozuRizCinemaPayload {
  Text contentId = nullptr;  // the id of the film that is opened by the button of a chat message

  static const Members members;
};

struct DozuRizNewsPayload {
  std::int32_t contentId = 0;
  Text titleEn = nullptr;
  Text titleFa = nullptr;
  Text imageURL = nullptr;

  static const Members members;
};

// The payload of a message whose button opens a tab of the shop, scrolled to a certain position.
struct DozuRizShopPayload {
  std::int32_t tabIndex = 0;
  std::int32_t position = 0;

  static const Members members;
};

}  // namespace veloria::models
