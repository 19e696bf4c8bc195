/*
 * Turns a request for a room into what the server needs to create it: the name of the room class,
 * and the options with their properties as text. GenerateRoomOption first writes the properties
 * that all rooms share, and then either the static data of a voice room or the meta data and time
 * limits of a game. The device's settings and preferences go into the meta data through
 * DescribeCreator. GetRoomClass works separately from the options and takes the name from the room
 * type, or from the stored game mode for rooms that players choose themselves.
 */
#include "online/room/RoomOptionUtil.h"

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "models/json/Packing.h"
#include "online/core/ConfigDataUtil.h"
#include "online/core/RejoinRecord.h"
#include "online/room/AIPlayerUtil.h"
#include "services/backend/VelorServices.h"
#include "settings/GameSettings.h"

namespace veloria {

using models::MapType;
using models::OnlineGameModeData;
using models::RoomType;

namespace {

constexpr int botsInRoom = 10;

constexpr const char* hokmClass = "FourPlayerStandardRoom";

const char* ClassOfGame(RejoinGameModeEnum game) {
  switch (game) {
    case RejoinGameModeEnum::SevenDevil:
      return "SevenDevilsRoom";
    case RejoinGameModeEnum::Uno:
      return "UNORoom";
    case RejoinGameModeEnum::FourStones:
      return "FourStoneRoom";
    case RejoinGameModeEnum::ZoruZadaRoom:
      return "ZoruZadaRoom";
    case RejoinGameModeEnum::Mench:
      return "ClassicLudoRoom";
    case RejoinGameModeEnum::Shelem:
      return "ShelemStandardRoom";
    // A game mode without a case of its own gets the Hokm class, so a new game with its own class
    // on the server needs a case here.
    default:
      return hokmClass;
  }
}

int TurnTime(const OnlineGameModeData& recipe, const OnlineSettings& settings) {
  // Either field is enough to get the ludo time, so a recipe that names the classic variant only
  // in its subtype is covered too.
  const bool isLudo = recipe.categoryType == MapType::Mench || recipe.categorySubType == MapType::MenchClassic;
  return isLudo ? settings.ludoTurnTime : settings.turnTime;
}

models::RoomCreator DescribeCreator(const OnlineCoreManager& core) {
  const std::vector<std::string> markets = GameSettings::OpponentBotMarkets();
  // The purchase type's name is compared with the market list as text, so the two spellings have
  // to match exactly.
  const char* const market = VelorServicesSetting::NameOf(VelorServices::Setting().purchaseType);
  return {.teamUpCustome = GameSettings::TeamUpCustome(),
          .teamUp = GameSettings::TeamUp(),
          .moveNutDelay = GameSettings::LudoMoveNutDelay(),
          .level = core.describePlayer().level,
          .onlineMaxLevelAi = core.settings.onlineMaxLevelAi,
          .isOpponentBotMarket = std::ranges::find(markets, market) != markets.end(),
          .isDevelopment = Application::IsDebug(),
          .backCardSelected = Preferences::GetInt("backcardselected", 3),
          .frontCardSelected = Preferences::GetInt("frontcardselected"),
          .shelemCardSelected = Preferences::GetInt("shelemcardselected"),
          .fourStonesCardSelected = Preferences::GetInt("fourstonescardselected"),
          .unoCardSelected = Preferences::GetInt("unocardselected"),
          .generatedBots = GenerateBots(botsInRoom)};
}

}  // namespace

std::string GetRoomClass(RoomType type) {
  switch (type) {
    case RoomType::Duel:
      return "DuelRoom";
    case RoomType::SevenDevils:
      return ClassOfGame(RejoinGameModeEnum::SevenDevil);
    case RoomType::Uno:
      return ClassOfGame(RejoinGameModeEnum::Uno);
    case RoomType::FourStones:
      return ClassOfGame(RejoinGameModeEnum::FourStones);
    case RoomType::ZoruZadaRoom:
      return ClassOfGame(RejoinGameModeEnum::ZoruZadaRoom);
    case RoomType::Mench:
      return ClassOfGame(RejoinGameModeEnum::Mench);
    case RoomType::Shelem:
      return ClassOfGame(RejoinGameModeEnum::Shelem);
    case RoomType::Vip:
    case RoomType::Custom:
      // The room type doesn't tell the game here, so the stored game mode must already be the
      // wanted one when this is called. ClassOfGame knows no duel, so these rooms never get the
      // DuelRoom class.
      return ClassOfGame(RejoinRecord::gameMode.Get());
    default:
      return hokmClass;
  }
}

std::string GetMinPlayTime(const OnlineGameModeData& recipe, const OnlineSettings& settings) {
  // Three quarters of the turn, cut to whole seconds before the change to milliseconds: a turn of
  // 15 seconds gives 15 * 3 / 4 = 11, so "11000" and not "11250". Multiplying by 1000 first would
  // change the result.
  return std::to_string(TurnTime(recipe, settings) * 3 / 4 * 1000);
}

std::string GetMaxPlayTime(const OnlineGameModeData& recipe, const OnlineSettings& settings) {
  return std::to_string(TurnTime(recipe, settings) * 1000);
}

net::RoomOption GenerateRoomOption(OnlineGameModeData& recipe, const OnlineCoreManager& core) {
  const OnlineSettings& settings = core.settings;
  // This has to come before the meta data is generated from the recipe and before maxPlayer is
  // raised, since both work with the recipe after this change.
  recipe.visitorPlayers = static_cast<std::uint8_t>(settings.visitorCount);
  const auto number = [](MapType type) { return std::to_string(static_cast<int>(type)); };
  RoomProperties properties = {{"game_mode", recipe.gameMode},
                               {"publisher", recipe.publisher},
                               {"voice_addr", ConfigDataUtil::GetRandomVoiceAddress()},
                               {"category_type", number(recipe.categoryType)},
                               {"category_sub_type", number(recipe.categorySubType)}};
  net::RoomOption option{.maxPlayer = recipe.playersCount, .emptyRoomTtl = settings.roomTtl};
  const bool isVoiceRoom = recipe.roomType == RoomType::ZoruZadaRoom;
  // Any game for two counts as a duel, whatever its category. A voice room never does, even with
  // two players, but it shares the duel's time to live for players in the next line.
  const bool isDuel = !isVoiceRoom && (recipe.categoryType == MapType::Duel || recipe.playersCount == 2);
  option.playersTtl = isVoiceRoom || isDuel ? settings.duelPlayerTtl : settings.playerTtl;
  if (isVoiceRoom) {
    properties["room_static_data"] = models::Serialize(GenerateRoomStaticData(recipe));
  } else {
    // Spectators take up places in the room as well, so they have to be added to the seats: 4
    // players and 10 spectators give 4 + 10 + 1 = 15. The sum is kept in eight bits and must not
    // exceed 255.
    if (recipe.haveVisitor) option.maxPlayer = static_cast<std::uint8_t>(option.maxPlayer + recipe.visitorPlayers + 1);
    properties["room_meta_data"] = models::Serialize(GenerateRoomMetaData(recipe, DescribeCreator(core)));
    properties["min_play_time"] = GetMinPlayTime(recipe, settings);
    properties["max_play_time"] = GetMaxPlayTime(recipe, settings);
    properties["have_visitor"] = recipe.haveVisitor ? "True" : "False";
    // Only duels carry the clan, and a player without one leaves the property out altogether
    // instead of sending an empty text.
    const models::Text clan = core.describePlayer().clanId;
    if (isDuel && !clan.empty()) properties["clan_id"] = clan;
  }
  option.properties = std::move(properties);
  return option;
}

}  // namespace veloria
