/*
 * Turns the game that a player has chosen into the options for creating its room on the server.
 * GenerateRoomOption starts with what all rooms share, then adds either the static data of a voice
 * room or the rules, time limits and creator's settings of a game. The room class and the turn
 * times come from functions that can also be called alone. Nothing is kept between calls, but
 * results depend on the settings, the stored preferences and the game remembered for rejoining.
 */
#include "games/online/room/RoomOptionUtil.h"

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/online/core/ConfigDataUtil.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/room/AIPlayerUtil.h"
#include "models/room/RecordPlaces.h"
#include "services/backend/VelorServices.h"
#include "services/settings/GameSettings.h"

namespace veloria {

using models::MapType;
using models::OnlineGameModeData;
using models::RoomType;

namespace {

constexpr int botsInRoom = 10;

// The server's room class for each game. Games that aren't listed here use the class for Hokm.
constexpr struct {
  RoomType type;
  RejoinGameModeEnum game;
  const char* name;
} roomClasses[] = {{RoomType::SevenDevils, RejoinGameModeEnum::SevenDevil, "SevenDevilsRoom"},
                   {RoomType::Uno, RejoinGameModeEnum::Uno, "UNORoom"},
                   {RoomType::FourStones, RejoinGameModeEnum::FourStones, "FourStoneRoom"},
                   {RoomType::ZoruZadaRoom, RejoinGameModeEnum::ZoruZadaRoom, "ZoruZadaRoom"},
                   {RoomType::Mench, RejoinGameModeEnum::Mench, "ClassicLudoRoom"},
                   {RoomType::Shelem, RejoinGameModeEnum::Shelem, "ShelemStandardRoom"}};

// Either field is enough, so a room of another category with the classic subtype also gets the
// Ludo times.
bool IsLudo(const OnlineGameModeData& recipe) {
  return recipe.categoryType == MapType::Mench || recipe.categorySubType == MapType::MenchClassic;
}

// The result is in seconds; both callers turn it into milliseconds.
int TurnTime(const OnlineGameModeData& recipe, const OnlineSettings& settings) {
  return IsLudo(recipe) ? settings.ludoTurnTime : settings.turnTime;
}

models::RoomCreator DescribeCreator(const OnlineCoreManager& core, const OnlineGameModeData& recipe) {
  const std::vector<std::string> markets = GameSettings::OpponentBotMarkets();
  // The search below compares this name with the list as text, not as a pointer.
  const char* const market = VelorServicesSetting::NameOf(VelorServices::Setting().purchaseType);
  return {.teamUpCustom = GameSettings::TeamUpCustom(),
          .teamUp = GameSettings::TeamUp(),
          .moveNutDelay = GameSettings::LudoMoveNutDelay(),
          .ludoStartDelay = IsLudo(recipe) ? core.ludoStartDelay() : 4,
          .level = core.describePlayer().level,
          // Players up to this level get computer players as easy opponents. In duels between clans nobody does, so
          // there the level is 0.
          .onlineMaxLevelAi = recipe.categoryType == MapType::ClanWars ? 0 : core.settings.onlineMaxLevelAi,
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
  // Duels have no row in the table, so without this line they would get the class for Hokm.
  if (type == RoomType::Duel) return "DuelRoom";
  for (const auto& known : roomClasses) {
    // Vip and Custom have no row of their own, so the remembered game decides for them: a Custom
    // room with Uno remembered becomes "UNORoom". Other types are looked up by the type itself.
    if (IsChosen(type) ? known.game == RejoinRecord::gameMode.Get() : known.type == type) return known.name;
  }
  return "FourPlayerStandardRoom";
}

std::string GetMinPlayTime(const OnlineGameModeData& recipe, const OnlineSettings& settings) {
  // The integer division comes before the factor 1000, so the result is cut to whole seconds: a
  // turn of 15 gives 45 / 4 = 11 and thus "11000", not "11250".
  return std::to_string(TurnTime(recipe, settings) * 3 / 4 * 1000);
}

std::string GetMaxPlayTime(const OnlineGameModeData& recipe, const OnlineSettings& settings) {
  return std::to_string(TurnTime(recipe, settings) * 1000);
}

net::RoomOption GenerateRoomOption(OnlineGameModeData& recipe, const OnlineCoreManager& core) {
  const OnlineSettings& settings = core.settings;
  // Must come before the seat count is worked out below, which adds this number. The setting has
  // to fit into 8 bits.
  recipe.visitorPlayers = static_cast<std::uint8_t>(settings.visitorCount);
  const auto number = [](MapType type) { return std::to_string(static_cast<int>(type)); };
  RoomProperties properties = {{"game_mode", recipe.gameMode},
                               {"publisher", recipe.publisher},
                               {"voice_addr", ConfigDataUtil::GetRandomVoiceAddress()},
                               {"category_type", number(recipe.categoryType)},
                               {"category_sub_type", number(recipe.categorySubType)}};
  net::RoomOption option{.maxPlayer = recipe.playersCount, .emptyRoomTtl = settings.roomTtl};
  // Sets how long the server keeps the seat of an absent player. This is the same for all kinds of rooms.
  const bool isVoiceRoom = recipe.categoryType == MapType::ZoruZada;
  // Two players make a duel in any category, but not in voice rooms or in rooms that players
  // create themselves: a Vip room for two keeps the usual time for absent players.
  const bool isDuel =
      !isVoiceRoom && !IsChosen(recipe.roomType) && (recipe.categoryType == MapType::Duel || recipe.playersCount == 2);
  option.playersTtl = isVoiceRoom || isDuel ? settings.duelPlayerTtl : settings.playerTtl;
  if (isVoiceRoom) {
    properties.insert(models::Property(GenerateRoomStaticData(recipe)));
  } else {
    // Spectators take seats on the server too. A game for 4 with 10 spectators asks for 4 + 10 + 1
    // = 15 seats, and the sum must also fit into 8 bits.
    if (recipe.haveVisitor) option.maxPlayer = static_cast<std::uint8_t>(option.maxPlayer + recipe.visitorPlayers + 1);
    properties.insert(models::Property(GenerateRoomMetaData(recipe, DescribeCreator(core, recipe))));
    properties["min_play_time"] = GetMinPlayTime(recipe, settings);
    properties["max_play_time"] = GetMaxPlayTime(recipe, settings);
    properties["have_visitor"] = recipe.haveVisitor ? "True" : "False";
    const models::Text clan = core.describePlayer().clanId;
    // The property is left out altogether, rather than sent empty, for players without a clan and
    // for rooms that aren't duels.
    if (isDuel && !clan.empty()) properties["clan_id"] = clan;
  }
  option.properties = std::move(properties);
  return option;
}

}  // namespace veloria
