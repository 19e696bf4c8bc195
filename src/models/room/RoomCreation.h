#pragma once

#include "models/room/RoomMetaData.h"
#include "models/room/RoomRules.h"
#include "models/room/ZoruZada.h"

// Creates the records of a new room from the map that a player has chosen.
namespace veloria::models {

// Everything by which an online room is found, created or joined. This record never leaves the device.
struct OnlineGameModeData : RoomRules {
  RoomType roomType = RoomType::None;
  std::string password;
  std::string roomName;  // the id of the room, if the player joins a certain one
  std::string gameMode;
  std::string publisher;
  std::int32_t condition = 0;
  std::int32_t fee = 0;
  bool haveAi = false;
  // How many spectators may enter the room. Set just before the room is created.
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

// What a new room needs from the settings and preferences of its creator's game. The defaults hold where a setting is
// missing.
struct RoomCreator {
  // Whether the first two players become partners at custom tables; from the setting "team_up_custome".
  bool teamUpCustom = false;
  bool teamUp = false;  // whether the first two players become partners; from the setting "team_up"
  // The delay when a Ludo piece moves, in milliseconds; from the setting "nut_move_delay".
  std::int32_t moveNutDelay = 150;
  float ludoStartDelay = 4;  // the time to set up the Ludo board, in seconds
  std::int32_t level = 1;
  // The highest level of computer players at online tables; from the setting "online_max_level_ai".
  std::int32_t onlineMaxLevelAi = 10;
  // Whether the setting "opponent_bot_markets" lists the store for which this game was built.
  bool isOpponentBotMarket = false;
  bool isDevelopment = false;
  // The design of the card backs that the player has chosen; from the preference "backcardselected".
  std::int32_t backCardSelected = 3;
  // The design of the card faces that the player has chosen; from the preference "frontcardselected".
  std::int32_t frontCardSelected = 0;
  // The cards that the player has chosen for the game Shelem; from the preference "shelemcardselected".
  std::int32_t shelemCardSelected = 0;
  // The cards that the player has chosen for the game Four Stones; from the preference "fourstonescardselected".
  std::int32_t fourStonesCardSelected = 0;
  // The cards that the player has chosen for the game Uno; from the preference "unocardselected".
  std::int32_t unoCardSelected = 0;
  List<RoomOnlinePlayer> generatedBots;
};

RoomMetaData GenerateRoomMetaData(const OnlineGameModeData& recipe, const RoomCreator& creator);

zoruzada::RoomStaticData GenerateRoomStaticData(const OnlineGameModeData& recipe);

}  // namespace veloria::models
