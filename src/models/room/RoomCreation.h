#pragma once

#include "models/room/RoomMetaData.h"
#include "models/room/RoomRules.h"
#include "models/room/ZoruZada.h"

// Turns the map that a player has chosen into the records of the new room.
namespace veloria::models {

// Everything by which an online room is found, created or joined. This record never leaves the device.
struct OnlineGameModeData : RoomRules {
  RoomType roomType = RoomType::None;
  std::string password;
  std::string roomName;  // the room's identifier, if the player joins a certain room
  std::string gameMode;
  std::string publisher;
  std::int32_t condition = 0;
  std::int32_t fee = 0;
  bool haveAi = false;
  // How many spectators may come. The online code writes this number just before it creates a room.
  std::uint8_t visitorPlayers = 0;
  std::uint8_t playersCount = 0;
  List<std::int32_t> includeChances = nullptr;
  std::int32_t sevenDevilsShuffleCount = 0;
  MapType categoryType = MapType::None;
  MapType categorySubType = MapType::None;
  std::int32_t lifeTimeInMinutes = 0;
  List<std::int32_t> donationSteps = nullptr;
  List<std::int32_t> extraTimeSteps = nullptr;
  Text roomBio = nullptr;
  std::int32_t abnormalDicePercent = 0;
  std::int32_t notPlayCounter = 0;
  bool haveSarasAndNaras = false;
};

// What a new room needs from the settings and preferences of its creator's game. The names in quotes are their keys.
// The defaults hold where a setting is missing.
struct RoomCreator {
  bool teamUpCustom = false;        // "team_up_custome"
  bool teamUp = false;              // "team_up"
  std::int32_t moveNutDelay = 150;  // "nut_move_delay", in milliseconds
  float ludoStartDelay = 4;         // in seconds; the time to set up the board
  std::int32_t level = 1;
  std::int32_t onlineMaxLevelAi = 10;  // "online_max_level_ai"
  // Whether the setting "opponent_bot_markets" lists the store for which this game was built.
  bool isOpponentBotMarket = false;
  bool isDevelopment = false;
  std::int32_t backCardSelected = 3;        // "backcardselected"
  std::int32_t frontCardSelected = 0;       // "frontcardselected"
  std::int32_t shelemCardSelected = 0;      // "shelemcardselected"
  std::int32_t fourStonesCardSelected = 0;  // "fourstonescardselected"
  std::int32_t unoCardSelected = 0;         // "unocardselected"
  List<RoomOnlinePlayer> generatedBots;
};

RoomMetaData GenerateRoomMetaData(const OnlineGameModeData& recipe, const RoomCreator& creator);

zoruzada::RoomStaticData GenerateRoomStaticData(const OnlineGameModeData& recipe);

}  // namespace veloria::models
