/*
 * Turns one configuration entry into the record of an online game map, or into a tile that leads
 * to another application. A StepReader fetches the values, and the helper functions fill the same
 * OnlineGameModeInfo one after another. Their order matters: the common settings come first,
 * because the later steps cut down the number of seats, use the id to find the limits for custom
 * tables, or close a map that the entry had enabled. The store's restrictions come last, so that
 * nothing read from the entry can undo them.
 */
#include "games/maps/ReadOnlineMap.h"

#include "base/Error.h"
#include "base/Log.h"
#include "games/maps/StepReader.h"
#include "services/backend/VelorServices.h"
#include "services/settings/GameSettings.h"

namespace veloria {

using models::MapType;

namespace {

void ReadRewards(const StepReader& reader, OnlineGameModeInfo& map) {
  reader.ReadReward("ticket", map.reward);
  reader.ReadReward("tournament_point", map.tournamentRewardPercent);
  reader.Read("piggy_ticket_percent", map.piggyTicketPercent);
  reader.Read("lose_xp_reward_multiplier", map.loseXpRewardMultiplier);
}

// Reads from the configuration which players may enter an online game map. Closes the map if it isn't meant for the
// installed version of the game.
void ReadEntry(const StepReader& reader, OnlineGameModeInfo& map) {
  reader.Read("ignore_vip", map.ignoreVip);
  reader.Read("private", map.isPrivate);
  reader.Read("tournament", map.tournament);
  reader.Read("exclusive", map.exclusive);
  // Comes after the common settings were read, so it overrides both "enable" and "active" from the
  // entry.
  if (!reader.IsForThisVersion()) {
    map.isEnable = false;
    map.active = 0;
  }
}

// Reads the settings that all rooms of an online game map share, such as their number of seats.
void ReadRoom(const StepReader& reader, OnlineGameModeInfo& map) {
  // The kinds of room build on each other, so one number sets three switches. For example, 2 gives
  // a Revav Izodaro room with visitors that isn't started manually. Without a "type" the number
  // stays 0 and all three are off.
  int type = 0;
  reader.Read("type", type);
  map.isRevavIzodaroRoom = type > 0;
  map.haveVisitor = type > 1;
  map.startRoomManually = type > 2;
  reader.Read("speakers_count", map.speakersCount);
  reader.Read("listener_count", map.listenerCount);
  // Rooms store their numbers of seats in one byte each, so only the lowest byte of a larger number is kept.
  for (int* seats : {&map.playersCount, &map.speakersCount, &map.listenerCount}) *seats &= 0xFF;
  reader.Read("life_time", map.lifeTime);
  reader.Read("visitor_voice", map.haveVisitorVoice);
  reader.Read("player_voice", map.havePlayerVoice);
  reader.Read("lastPredictRound", map.lastPredictRound);
  reader.Read("predictFactor", map.predictionFactor);
  reader.Read("predict_amount", map.predictionAmount);
  reader.Read("ai_system", map.aiSystemId);
  reader.Read("opponent_bot", map.isOpponentBot);
  reader.Read("donation_steps", map.donationSteps);
  reader.Read("extra_time_steps", map.extraTimeSteps);
  reader.Read("notification_cost", map.notificationCost);
}

void ReadGame(const StepReader& reader, OnlineGameModeInfo& map) {
  reader.Read("sub_category_type", map.subMapType);
  reader.Read("gameHistoryShuffle", map.isGameHistoryShuffleEnabled);
  reader.Read("shuffle_type", map.shuffleType);
  reader.Read("shuffle_best_value", map.shuffleBestValue);
  reader.Read("shuffle_simulate_ratio", map.simulateShuffleRatio);
  // Comes from the game's settings and not from the entry, so an entry can't change it for its own
  // map.
  map.ludoPlayTime = GameSettings::Setting("ludo_play_time", 3);
  reader.Read("saras_naras", map.haveSarasNaras);
}

// Reads one ready-made choice for a custom table. The map's number of seats and tournament
// percentage are copied before the entry is read, so they serve as defaults: on a map with 4
// seats, a preset without "players_count" also gets 4.
CustomOnlineGameModeInfo ReadPreset(const Challenge::Step& step, const OnlineGameModeInfo& map) {
  const StepReader reader(step);
  CustomOnlineGameModeInfo preset;
  preset.tournamentRewardWinPercentPoint = map.tournamentRewardPercent;
  preset.playersCount = map.playersCount;
  reader.Read("winCondition", preset.rounds);
  reader.Read("min_fee", preset.minFee);
  reader.Read("max_fee", preset.maxFee);
  reader.Read("min_xp", preset.minXp);
  reader.Read("max_xp", preset.maxXp);
  reader.Read("min_cup", preset.minCup);
  reader.Read("max_cup", preset.maxCup);
  reader.Read("lastPredictRound", preset.lastPredictRound);
  reader.Read("predictFactor", preset.predictionFactor);
  reader.Read("predict_amount", preset.predictionAmount);
  reader.Read("players_count", preset.playersCount);
  reader.Read("reward_multiplier", preset.rewardMultiplier);
  reader.Read("ludo_game_type", preset.ludoGameType);
  reader.Read("have_yasa", preset.haveYasaInShelem);
  reader.Read("have_score_difference", preset.haveScoreDifferenceInShelem);
  return preset;
}

void ReadCustomRooms(const StepReader& reader, const std::vector<Challenge>& records, OnlineGameModeInfo& map) {
  reader.Read("custom", map.isCustom);
  reader.Read("min_fee", map.minFee);
  reader.Read("max_fee", map.maxFee);
  reader.Read("min_round", map.minRound);
  reader.Read("max_round", map.maxRound);
  reader.Read("min_xp", map.minXp);
  reader.Read("max_xp", map.maxXp);
  reader.Read("min_cup", map.minCup);
  reader.Read("max_cup", map.maxCup);
  reader.Read("reward_percent", map.rewardPercentage);
  // The limits above are read for every map, but only custom maps have presets.
  if (!map.isCustom) return;
  // The id has no "_" in it, so an entry named "Duel_2" has the id "Duel" and looks for
  // "Duel_Config". If that record is missing, the map stays usable with its own limits and an
  // empty list of presets.
  const Challenge* const presets = Challenge::Find(records, map.id + "_Config");
  if (!presets) return log::Error("CheckCustomRoomProperties Err: there is no " + map.id + "_Config");
  for (const Challenge::Step& step : presets->steps) map.customOnlineGameModeInfos.push_back(ReadPreset(step, map));
}

// Adapts a game map to the app store for which this build was made: in some stores a map is hidden or has fewer
// features.
void ApplyMarket(const StepReader& reader, OnlineGameModeInfo& map) {
  const VelorServicesSetting::PurchaseType market = VelorServices::Setting().purchaseType;
  const std::string name = VelorServicesSetting::NameOf(market);
  const std::vector<std::string> botMarkets = GameSettings::OpponentBotMarkets();
  // Needs the bot, visitor and VIP switches that the earlier steps have read. If it ran before
  // them, the entry would turn the features on again. The kind of room itself stays as it is.
  if (map.isOpponentBot && std::ranges::find(botMarkets, name) != botMarkets.end()) {
    map.vip = map.vipm = map.haveVisitor = map.ignoreVip = map.startRoomManually = false;
  }
  std::string text;
  reader.Read("enable_market", text);
  // An entry without a list of stores is meant for all of them.
  if (text.empty()) return;
  const std::string number = std::to_string(static_cast<int>(market));
  // A store may be listed by its name or by its number. Whole parts are compared, so in "12-3" the
  // number 3 matches, but 1 and 2 don't.
  const auto isThisMarket = [&](const std::string& part) { return part == name || part == number; };
  if (std::ranges::none_of(SplitList(text), isThisMarket)) {
    log::Warning("Map [" + map.id + "] Disabled by MarketEnabled, EnableMarket are [" + text + "]");
    // This step can only close a map. A map that was closed earlier stays closed, even if its
    // store is in the list.
    map.isEnable = false;
  }
}

}  // namespace

OnlineGameModeInfo ReadOnlineMap(const Challenge::Step& step, const std::vector<Challenge>& records) {
  const StepReader reader(step);
  OnlineGameModeInfo map;
  reader.Read(map);
  // A map is paid for either with tickets or with coins, so this is simply the opposite of the
  // ticket check.
  map.coinFee = !ChallengeStepUtil::IsTicketPayType(&step);
  ReadRewards(reader, map);
  ReadEntry(reader, map);
  ReadRoom(reader, map);
  ReadGame(reader, map);
  // The number in "category_type" was converted to the enum without a check, so a number that
  // stands for no game gets this far. It is refused before the presets are looked up.
  if (!IsKnownGame(map.mapType)) throw Error("its game is unknown");
  reader.Read("map_color", map.color);
  ReadCustomRooms(reader, records, map);
  ApplyMarket(reader, map);
  return map;
}

IntentGameInfo ReadIntentGame(const Challenge::Step& step) {
  const StepReader reader(step);
  IntentGameInfo game;
  // The kind of game is given by the entry's name up to the first "_", and not by a
  // "category_type" as for online maps.
  game.categoryType = FromName<MapType>(reader.Id());
  game.title = reader.Name();
  reader.Read("intent_package", game.intentPackage);
  reader.Read("image_url", game.imageUrl);
  reader.Read("intent_url", game.intentUrl);
  reader.Read("intent_download_link", game.intentDownloadLink);
  reader.ReadDescription(game.description);
  return game;
}

}  // namespace veloria
