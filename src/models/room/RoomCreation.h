#pragma once

#include "models/room/RoomMetaData.h"
#include "models/room/RoomRules.h"
#include "models/room/ZoruZada.h"

// Functions and records for creating an online room, after the player has chosen a map.
namespace veloria::models {

// The property by which a player who looks for a table tells that the friends from their last game should come along.
inline constexpr const char* bringsCompany = "brings_company";

// Describes the online room that a player wants to find, create or join. This record is never sent.
struct OnlineGameModeData : RoomRules {
  RoomType roomType = RoomType::None;
  std::string password;
  std::string roomName;  // the id of the online room that the player wants to join, if it must be a certain one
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
  bool bringsCompany = false;
};

// The settings of the player who creates an online room, as far as the new room depends on them. The values below are
// used if a setting is missing.
struct RoomCreator {
  // Whether the first two people at a table that a player has made become partners; from the setting "team_up_custome".
  bool teamUpCustom = false;
  bool teamUp = false;  // whether the first two players become partners; from the setting "team_up"
  // The delay when a Ludo piece moves, in milliseconds; from the setting "nut_move_delay".
  std::int32_t moveNutDelay = 150;
  float ludoStartDelay = 4;  // the time to set up the Ludo board, in seconds
  std::int32_t level = 1;
  // Players up to this level are beginners and get tables with computer players; from the setting
  // "online_max_level_ai".
  std::int32_t onlineMaxLevelAi = 10;
  // Some settings for computer players apply only in certain app stores. Tells whether this build is for one of them,
  // according to the setting "opponent_bot_markets".
  bool isOpponentBotMarket = false;
  bool isDevelopment = false;
  // The design that the player has chosen for the backs of the cards; from the preference "backcardselected".
  std::int32_t backCardSelected = 3;
  // The design that the player has chosen for the faces of the cards; from the preference "frontcardselected".
  std::int32_t frontCardSelected = 0;
  // The design that the player has chosen for the cards of the game Shelem; from the preference "shelemcardselected".
  std::int32_t shelemCardSelected = 0;
  // The design that the player has chosen for the cards of the game Four Stones; from the preference
  // "fourstonescardselected".
  std::int32_t fourStonesCardSelected = 0;
  // The design that the player has chosen for the cards of the game Uno; from the preference "unocardselected".
  std::int32_t unoCardSelected = 0;
  List<RoomOnlinePlayer> generatedBots;
};

RoomMetaData GenerateRoomMetaData(const OnlineGameModeData& recipe, const RoomCreator& creator);

zoruzada::RoomStaticData GenerateRoomStaticData(const OnlineGameModeData& recipe);

}  // namespace veloria::models
