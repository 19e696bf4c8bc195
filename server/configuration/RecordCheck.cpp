#include <algorithm>
#include <map>

#include "base/DateTime.h"
#include "models/backend/GiftRewardType.h"
#include "models/backend/GiftType.h"
#include "models/backend/SouvenirPriceType.h"
#include "models/room/Types.h"
#include "server/configuration/Checks.h"
#include "server/configuration/Expected.h"
#include "server/configuration/Sent.h"
#include "server/configuration/Things.h"

namespace veloria::configuration {

namespace {

using Settings = std::vector<Expected>;

// The settings that every entry ("step") of the named configuration record must have.
const std::map<std::string, Settings> requiredConditions = {
    {"offline_maps_categories",
     {{"active", Kind::Flag},
      {"enable", Kind::Flag},
      {"category_type", Kind::Integer},
      {"name_en", Kind::Text},
      {"name_fa", Kind::Text}}},
    {"offline_maps_data",
     {{"active", Kind::Flag},
      {"enable", Kind::Flag},
      {"category_type", Kind::Integer},
      {"players_count", Kind::Integer},
      {"lvlUnlock", Kind::Integer},
      {"winCondition", Kind::Integer},
      {"map_icon", Kind::Text},
      {"name_en", Kind::Text},
      {"name_fa", Kind::Text}}},
    {"music_data", {{"item_id", Kind::Integer}, {"price_type", Kind::Integer}}},
    {"souvenir_config", {{"enable", Kind::Integer}, {"price_type", Kind::Integer}, {"max_cap", Kind::Integer}}},
    {"online_maps_categories",
     {{"active", Kind::Flag}, {"enable", Kind::Flag}, {"category_type", Kind::Integer}, {"name_fa", Kind::Text}}},
    {"online_maps_data_v2",
     {{"active", Kind::Flag},
      {"enable", Kind::Flag},
      {"type", Kind::Integer},
      {"category_type", Kind::Integer},
      {"players_count", Kind::Integer},
      {"winCondition", Kind::Integer},
      {"map_icon", Kind::Text},
      {"name_fa", Kind::Text}}},
    {"piggy_bank", {{"target_ticket", Kind::Integer}}},
};

// The settings that every preset for tables created by players must have: without them nobody could create a table, or
// the winner would get nothing.
const Settings presetConditions = {{"winCondition", Kind::Integer},
                                   {"players_count", Kind::Integer},
                                   {"max_fee", Kind::Integer},
                                   {"reward_multiplier", Kind::Number}};

// The optional settings of a map. Unknown settings are refused: the game would ignore them, so a typing mistake would
// change a game without any message.
const Settings mapConditions = {{"abnormal_dice_percent", Kind::Integer},
                                {"ad_count", Kind::Integer},
                                {"ai_system", Kind::Integer},
                                {"chanceToDef", Kind::Integer},
                                {"custom", Kind::Flag},
                                {"description_en", Kind::Text},
                                {"description_fa", Kind::Text},
                                {"donation_steps", Kind::Text},
                                {"enable_market", Kind::Text},
                                {"exclusive", Kind::Flag},
                                {"extra_time_steps", Kind::Text},
                                {"gameHistoryShuffle", Kind::Flag},
                                {"have_score_difference", Kind::Flag},
                                {"have_yasa", Kind::Flag},
                                {"ignore_vip", Kind::Flag},
                                {"include_chances", Kind::Text},
                                {"lastPredictRound", Kind::Integer},
                                {"life_time", Kind::Integer},
                                {"listener_count", Kind::Integer},
                                {"lose_xp_reward_multiplier", Kind::Number},
                                {"ludo_game_type", Kind::Integer},
                                {"lvlUnlock", Kind::Integer},
                                {"map_bg", Kind::Text},
                                {"map_color", Kind::Text},
                                {"map_particle", Kind::Text},
                                {"max_cap", Kind::Number},
                                {"max_cup", Kind::Integer},
                                {"max_fee", Kind::Integer},
                                {"max_round", Kind::Integer},
                                {"max_version", Kind::Text},
                                {"max_xp", Kind::Integer},
                                {"min_cap", Kind::Number},
                                {"min_cup", Kind::Integer},
                                {"min_fee", Kind::Integer},
                                {"min_round", Kind::Integer},
                                {"min_xp", Kind::Integer},
                                {"name_en", Kind::Text},
                                {"notification_cost", Kind::Integer},
                                {"opponent_bot", Kind::Flag},
                                {"payType", Kind::Text},
                                {"piggy_ticket_percent", Kind::Number},
                                {"player_voice", Kind::Flag},
                                {"predictFactor", Kind::Integer},
                                {"predict_amount", Kind::Integer},
                                {"private", Kind::Flag},
                                {"randomAi", Kind::Integer},
                                {"randomDef", Kind::Integer},
                                {"reward_percent", Kind::Integer},
                                {"saras_naras", Kind::Flag},
                                {"shuffle_best_value", Kind::Integer},
                                {"shuffle_simulate_ratio", Kind::Number},
                                {"shuffle_type", Kind::Integer},
                                {"since_version", Kind::Text},
                                {"speakers_count", Kind::Integer},
                                {"sub_category_type", Kind::Integer},
                                {"tournament", Kind::Flag},
                                {"vip", Kind::Flag},
                                {"vip_m", Kind::Flag},
                                {"visitor_voice", Kind::Flag},
                                {"xp_reward_multiplier", Kind::Number}};

const Settings borderConditions = {{"border_type", Kind::Integer},  {"coin_discount", Kind::Integer},
                                   {"coin_price", Kind::Integer},   {"discount", Kind::Integer},
                                   {"enable", Kind::Integer},       {"item_count", Kind::Integer},
                                   {"min_cap", Kind::Integer},      {"tournament_point", Kind::Integer},
                                   {"verification", Kind::Integer}, {"vip", Kind::Integer}};

// In the records of game tables ("maps") and of borders for players' pictures, an entry ("step") may only have the
// settings named here and the required ones. The entries of all other records may have any settings.
const std::map<std::string, const Settings*> knownConditions = {
    {"offline_maps_data", &mapConditions}, {"online_maps_data_v2", &mapConditions}, {"border_info", &borderConditions}};

void CheckConditions(const std::string& record, const Json& conditions) {
  if (record.ends_with("_Config")) {
    ExpectAll(conditions, presetConditions);
    const bool isOpen = conditions.GetOr("min_fee", 0) <= conditions["max_fee"].As<int>();
    if (!isOpen) throw Error("\"min_fee\" can't be more than \"max_fee\"");
  }
  Settings known;
  if (const auto required = requiredConditions.find(record); required != requiredConditions.end()) {
    known = required->second;
    ExpectAll(conditions, known);
  }
  const auto others = knownConditions.find(record);
  if (others == knownConditions.end()) return;
  known.insert(known.end(), others->second->begin(), others->second->end());
  for (const auto& [key, value] : conditions.Members()) {
    const auto expected = std::ranges::find(known, key, &Expected::key);
    if (expected == known.end()) throw Error("nobody reads \"" + key + "\"");
    Expect(conditions, *expected);
  }
}

void CheckPrize(const Json& conditions) {
  Expect(conditions, {"type", Kind::Text});
  const std::string type = conditions["type"].As<std::string>();
  if (!NamesOf(models::GiftType()).NumberOf(type)) throw Error("there is no prize \"" + type + "\"");
  if (const Json* const amount = conditions.Find("amount")) ExpectAmount(type, *amount, Place::Draw);
  if (conditions.Has("chance")) ExpectNumber(conditions, "chance");
}

// Checks the rewards for one day in the calendar of daily rewards. The game would skip a day that it can't read, and
// all later rewards would come a day too early.
void CheckDay(const Json& step, int day) {
  using enum models::GiftRewardType;
  static constexpr models::GiftRewardType unfit[] = {none,       coin_donate,        double_avatar,
                                                     NormalSpin, tournament_booster, cup};
  if (step["name"] != Json(std::to_string(day))) throw Error("\"name\" must be \"" + std::to_string(day) + "\"");
  const Json::Record& rewards = step["rewards"].Members();
  for (const auto& [name, amount] : rewards) {
    const auto type = NamesOf(none).NumberOf(name);
    const bool isFit = type && std::ranges::find(unfit, static_cast<models::GiftRewardType>(*type)) == std::end(unfit);
    if (!isFit) throw Error("\"" + name + "\" can't be a day's gift");
  }
  // The last reward of a calendar day must be a plain number, such as an amount of coins. Players who already own the
  // item that this day brings, such as an avatar, get that amount instead.
  ExpectNumber(step["rewards"], rewards.back().first);
}

// Checks the entry of a content pack. With a wrong address, the game would try in vain to load the pack at every start;
// with a wrong end date, it would never remove the pack's pictures.
void CheckPack(const Json& conditions) {
  const std::string end = conditions.GetChecked("splash_end", "");
  if (!end.empty() && !DateTime::ParseUtc(end, storedDatePattern)) {
    throw Error("\"splash_end\" must be month, day, year and time, such as \"01/05/2027 00:00:00\"");
  }
  const std::string url = conditions.GetChecked("android_url", "");
  if (!url.empty() && !url.starts_with("http")) throw Error("\"android_url\" must be an address, with http");
  const bool isHere = url.find("//127.0.0.1:8640/packs/") != url.npos;
  if (isHere && !FindPack(url)) throw Error("\"android_url\": no pack.json in server/packs names such a \"file\"");
}

void CheckMap(const Json& step, const Json& conditions, bool isAtHome) {
  // The name of a map can't contain "_", since the game would only recognise the part before it.
  if (step["name"].As<std::string>().find('_') != std::string::npos) throw Error("\"name\" can't have a \"_\"");
  if (conditions.Has("payType")) ExpectCurrency(conditions, "payType");
  const int game = conditions["category_type"].As<int>();
  if (NamesOf(models::MapType()).NameOf(game).empty()) throw Error("\"category_type\" is no game");
  // The games that can't be played on the match server, where each player's device runs the game itself.
  using enum models::MapType;
  constexpr models::MapType others[] = {Shelem, FourBarg, Mench, MenchClassic};
  // The game that clans play against each other on this map; 0 if the map isn't for duels between clans.
  const int duel = conditions.GetChecked("sub_category_type", 0);
  const auto played = static_cast<models::MapType>(duel != 0 ? duel : game);
  const bool isUnplayed = std::ranges::find(others, played) != std::end(others);
  const bool isMatched = !isAtHome && conditions["type"].As<int>() < 1;
  if (isMatched && isUnplayed) {
    throw Error("\"type\" can't be 0: the match server doesn't play this game");
  }
  const Json* const rewards = step.Find("rewards");
  if (game == static_cast<int>(ClanWars) && rewards && rewards->GetChecked("ticket", 0) > 0) {
    throw Error("\"ticket\" must be 0: clans play for cups");
  }
  // Checks the number of seats: at least two, as nobody plays alone; at most six at offline tables, and 255 online, as
  // rooms store this number in one byte.
  const int seats = conditions["players_count"].As<int>();
  const int most = isAtHome ? 6 : 255;
  const bool isForTwoTeams = played == Hokm || played == HokmThree || played == Shelem;
  if (isAtHome && isForTwoTeams && seats != 4) throw Error("\"players_count\" must be 4");
  const bool isFourStones = game == static_cast<int>(models::MapType::FourBarg);
  if (isAtHome && isFourStones && seats != 2 && seats != 4) throw Error("\"players_count\" must be 2 or 4");
  const bool isForFour = played == SevenDevils || played == UNO;
  if (isMatched && seats != 4 && (seats != 2 || isForFour)) {
    throw Error(std::string("\"players_count\" must be ") + (isForFour ? "4" : "2 or 4") + " at the match server");
  }
  if (seats < 2 || seats > most) throw Error("\"players_count\" must be from 2 to " + std::to_string(most));
  constexpr int mostSpeakers = 10;  // the most speakers in a talk room; with more, nobody could tell the voices apart
  if (conditions.GetChecked("speakers_count", 0) > mostSpeakers) {
    throw Error("\"speakers_count\" can't be more than 10");
  }
}

void CheckStep(const std::string& record, const Json& step) {
  Expect(step, {"name", Kind::Text});
  if (step.Has("rewards")) ExpectRewards(step, "rewards", record == "daily_reward" ? Place::Draw : Place::Map);
  // Game tables, and borders for players' pictures, must always have a price; other entries of the configuration may do
  // without one.
  if (knownConditions.contains(record) || step.Has("price")) ExpectNumber(step, "price");
  if (record == "souvenir_config") ExpectAmount("souvenir", step["name"]);
  const Json& conditions = step["win_conditions"];
  if (!conditions.IsRecord()) throw Error("\"win_conditions\" must be a record of settings");
  if (HoldsPhrases(record)) return;
  CheckConditions(record, conditions);
  ExpectSoundNumbers(conditions);
  if (record == "spin_normal" || record == "spin_gold") CheckPrize(conditions);
  if (record == "asset_bundles") CheckPack(conditions);
  constexpr int lastCurrency = static_cast<int>(SouvenirPriceType::Coin);
  if (conditions.GetOr("price_type", 0) > lastCurrency) {
    throw Error("\"price_type\" must be from 0 to " + std::to_string(lastCurrency));
  }
  if (conditions.Has("range")) ExpectAmount("range", conditions["range"], Place::Draw);
  if (record == "scheduled_notifications" && !DateTime::Parse(conditions.GetChecked("fire_time", ""), "H:m")) {
    throw Error("\"fire_time\" must be a time of day, such as \"20:30\"");
  }
  if (record == "categories_intent" && !NamesOf(models::MapType()).NumberOf(step["name"].As<std::string>())) {
    throw Error("\"name\" must be the game of a category, such as \"Hokm\"");
  }
  if (record == "offline_maps_data" || record == "online_maps_data_v2") {
    CheckMap(step, conditions, record == "offline_maps_data");
  }
}

}  // namespace

void CheckRecord(const std::string& name, const Json& record) {
  ExpectSteps(record, [&](const Json& step, int number) {
    CheckStep(name, step);
    if (name == "daily_reward") CheckDay(step, number);
  });
}

}  // namespace veloria::configuration
