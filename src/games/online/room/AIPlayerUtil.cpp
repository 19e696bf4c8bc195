#include "games/online/room/AIPlayerUtil.h"

#include "base/Error.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "games/maps/MapCatalogue.h"

namespace veloria {

using models::RoomOnlinePlayer;

namespace {

constexpr int minAIStartJoinOrder = 50;
constexpr int resultsPerMode = 20;

Random& Chance() { return World::Get().random; }

std::string Pick(const std::vector<Json>& texts) {
  return texts[static_cast<std::size_t>(Chance().Range(0, static_cast<int>(texts.size())))].As<std::string>();
}

// Makes up a name for a computer player, in the ways in which people choose theirs: most are called "Guest" with a
// number, and others have a name that suits their picture, perhaps with a year.
std::string MakeName(const Json& person) {
  static const Json names = ReadAsset("settings/BotNames.json");
  static const std::vector<Json> years = {"98",   "1370", "1365", "1361", "1998", "2003", "1970", "1985", "1385",
                                          "1390", "1995", "1991", "1990", "1989", "1400", "1377", "1379"};
  if (Chance().Range(1, 500) > 350) {
    const std::string name = Pick(names[person["names"].As<std::string>()].Entries());
    return Chance().Range(1, 100) > 70 ? name + Pick(years) : name;
  }
  return Chance().Range(1, 500) > 100 ? "Guest" + std::to_string(Chance().Range(1000, 9999))
                                      : person["en"].As<std::string>();
}

std::string MakeId() {
  constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  std::string id = "bot_";
  for (int i = 0; i < 4; ++i) {
    id += letters[static_cast<std::size_t>(Chance().Range(0, static_cast<int>(letters.size())))];
  }
  return id;
}

}  // namespace

models::List<RoomOnlinePlayer> GenerateBots(int count) {
  // In test builds, computer players also get made-up results of earlier games, so that cards can be dealt according to
  // the players' strength.
  std::optional<models::GameHistory> history;
  if (Application::IsDebug()) {
    std::vector<std::string> maps;
    for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) maps.push_back(map->id);
    history = GenerateGameHistory(GameHistoryAiLevel::GoodPlayer, maps);
  }
  std::vector<Json> people = ReadAsset("settings/AiPlayers.json").Entries();
  if (people.empty()) throw Error("there are no computer players");
  Chance().Shuffle(people);
  models::List<RoomOnlinePlayer> bots;
  for (std::size_t i = 0; bots.size() < static_cast<std::size_t>(count); ++i) {
    // Two computer players share an avatar only when there are more players than avatars.
    const Json& person = people[i % people.size()];
    RoomOnlinePlayer& bot = bots.emplace_back();
    bot.name = MakeName(person);
    bot.avatar = person["avatar"].As<int>();
    bot.firstJoinOrder = static_cast<std::uint8_t>(Chance().Range(minAIStartJoinOrder, 2 * minAIStartJoinOrder));
    do {
      bot.playerId = MakeId();
    } while (std::ranges::count(bots, bot.playerId, &RoomOnlinePlayer::playerId) > 1);
    bot.border = Chance().Range(0, 100);
    bot.playerType = models::OnlinePlayerType::Bot;
    bot.playerState = models::OnlinePlayerState::Synced;
    bot.level = 100;
    bot.gameHistory = history;
  }
  return bots;
}

models::GameHistory GenerateGameHistory(GameHistoryAiLevel level, const std::vector<std::string>& gameModes) {
  constexpr int winsInHundred[] = {31, 51, 71};
  models::GameHistory history;
  history.modes = models::List<models::GameHistoryMode>();
  for (const std::string& gameMode : gameModes) {
    models::GameHistoryMode& mode = history.modes.emplace_back();
    mode.gameMode = gameMode;
    mode.history = models::List<models::GameHistoryType>();
    for (int i = 0; i < resultsPerMode; ++i) {
      const bool isWin = Chance().Range(0, 100) < winsInHundred[static_cast<int>(level)];
      mode.history.push_back(isWin ? models::GameHistoryType::Win : models::GameHistoryType::Lose);
      ++(isWin ? history.wins : history.lose);
    }
  }
  return history;
}

}  // namespace veloria
