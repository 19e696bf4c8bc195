/*
 * Loads the server's configuration, checks what it sends to the game, and checks that damaged
 * files are refused with an error naming the file. Some tests read the configuration as it stands;
 * the others build a Spoiled copy under /tmp with one text changed and load that. Application
 * returns "game_data" and "data" as texts that hold JSON themselves, so tests parse these a second
 * time before looking inside. Named and Condition then pick entries out of the lists of "item" and
 * "item_count". Many expectations quote names and numbers from the configuration files, so editing
 * those files can fail tests here.
 */
#include "server/configuration/Configuration.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "base/Error.h"
#include "base/Version.h"
#include "server/clans/Wars.h"
#include "server/configuration/Steps.h"
#include "server/configuration/Things.h"
#include "tests/server/Fixture.h"

namespace veloria::configuration {

using testing::AllOf;
using testing::HasSubstr;

// Returns the first entry whose `key` equals the given text, or nullptr if there is none. The
// pointer leads into the list, so whoever keeps it must also keep the parsed record alive. Some
// callers test it first, others dereference it at once and therefore need the entry to exist.
const Json* Named(const Json& list, const std::string& key, const std::string& name) {
  for (const Json& entry : list.Entries()) {
    // Asking Has first lets a list contain entries without this key; they are passed over.
    if (entry.Has(key) && entry[key] == Json(name)) return &entry;
  }
  return nullptr;
}

TEST(Configuration, RecordsArriveAsTheGameReadsThem) {
  // The argument is a Unix time in seconds, and the expected text is that moment in UTC, written
  // month first: 1797966336 is 22 December 2026, 19:05:36.
  const Json sent = Configuration().Application(1797966336);
  EXPECT_EQ(sent["server_time"], Json("12/22/2026 19:05:36"));

  // The records travel as one text inside the answer, so they need a parse of their own. The
  // variable also keeps alive what the pointers below lead to.
  const Json records = Json::Parse(sent["game_data"].As<std::string>());
  const Json* maps = Named(records, "name", "offline_maps_data");
  ASSERT_TRUE(maps);
  const Json* isfahan = Named((*maps)["steps"], "name", "esfahan");
  ASSERT_TRUE(isfahan);
  // The map's file has the number 50 here, but the game gets every value compared in this test as
  // a text. A number in the answer would fail the comparison.
  EXPECT_EQ((*isfahan)["price"], Json("50"));
  EXPECT_EQ((*Named((*isfahan)["rewards"], "item", "coin"))["item_count"], Json("100"));
  EXPECT_EQ((*Named((*isfahan)["win_conditions"], "item", "enable"))["item_count"], Json("1"));
}

TEST(Configuration, ASouvenirMayHaveItsPriceInItsPackAlone) {
  // Not const, because AddPackSouvenirs appends to this copy. The size is noted before the call,
  // so that the new entry can be found at that place afterwards.
  Json catalogue = Configuration().GameData("souvenir_config");
  const std::size_t count = catalogue["steps"].Size();
  // The first souvenir has the id 0, which the catalogue already lists, so its price of 1 must be
  // ignored. The second, 301, is new and must become a step of its own.
  AddPackSouvenirs(catalogue, Json::Parse(R"({"souvenirs": [
    {"id": 0, "enable": true, "price": 1},
    {"id": 301, "enable": true, "price": 120, "priceType": "Coin", "maxCap": 50, "nameEn": "Goldfish"}]})"));
  // Stops the test if the count is wrong, because the next line reads the entry at `count`, which
  // exists only if exactly one was added.
  ASSERT_EQ(catalogue["steps"].Size(), count + 1) << "the operator's price comes first";
  const Json& goldfish = catalogue["steps"][count];
  EXPECT_EQ(goldfish["name"], Json("301"));
  EXPECT_EQ(goldfish["price"], Json("120"));
  // The pack writes its fields in another way than the catalogue: "priceType": "Coin" has to
  // become the condition "price_type" 4, and "maxCap" the condition "max_cap".
  EXPECT_EQ(Condition(goldfish, "price_type", 0), 4);
  EXPECT_EQ(Condition(goldfish, "max_cap", 0), 50);
}

TEST(Configuration, EveryMapIsAPlaceThatIsWorthItsFee) {
  Configuration configuration;
  configuration.AddMatchServer(1);
  // Lives across both passes of the loop, so an online map may not reuse the id of an offline one.
  // The categories, in contrast, are collected anew for each lobby.
  std::set<std::string> ids;
  for (const char* lobby : {"offline_maps", "online_maps"}) {
    const bool isOnline = std::string(lobby) == "online_maps";
    std::set<std::string> categories;
    // Reads one "item_count" from a step's list as text, and gives an empty text if the item is
    // absent. A map without an icon thus leads to a file name that is just ".svg", and the check
    // for the picture reports it.
    const auto value = [](const Json& step, const char* list, const char* item) {
      const Json* found = Named(step[list], "item", item);
      return found ? (*found)["item_count"].As<std::string>() : "";
    };
    // The categories must be complete before the maps are looked at, because each map is checked
    // against them.
    for (const Json& step : configuration.GameData(std::string(lobby) + "_categories")["steps"].Entries()) {
      categories.insert(value(step, "win_conditions", "category_type"));
    }
    // The two lobbies name their records differently: "offline_maps_data", but
    // "online_maps_data_v2".
    for (const Json& step :
         configuration.GameData(lobby + std::string(isOnline ? "_data_v2" : "_data"))["steps"].Entries()) {
      const std::string id = step["name"].As<std::string>();
      const std::string icon = value(step, "win_conditions", "map_icon");
      const std::string category = value(step, "win_conditions", "category_type");
      // Each map needs its own id, because the game counts the player's wins for each id. Only talk rooms may share
      // one, because nobody wins there.
      EXPECT_TRUE(category == "200" || ids.insert(id).second) << id << " is there twice";
      // The paths are relative, so the tests must run in the folder that contains "assets".
      EXPECT_TRUE(std::filesystem::exists("assets/pictures/places/" + icon + ".svg")) << id;
      const std::string effect = value(step, "win_conditions", "map_particle");
      EXPECT_TRUE(std::filesystem::exists("assets/templates/effects/" + effect + ".xml")) << id;
      EXPECT_TRUE(categories.contains(category)) << id;
      // Games between clans are won for cups and not for coins or tickets, so there is no prize to check.
      if (category == "50" || category == "200") continue;
      // Fee and prize can only be compared in the same currency. Offline both are coins. Online
      // the prize is read in tickets, so a map whose "payType" isn't "ticket" is left out of the
      // comparison.
      const bool paysAsItTakes = !isOnline || value(step, "win_conditions", "payType") == "ticket";
      const int prize = Json(value(step, "rewards", isOnline ? "ticket" : "coin")).As<int>();
      // The prize must be more than the fee, not just equal to it. Esfahan passes offline, with a
      // fee of 50 coins and a prize of 100.
      if (paysAsItTakes) EXPECT_GT(prize, step["price"].As<int>()) << id;
    }
  }
  // Guards against a run that passes because the lists were nearly empty. Maps of category 200
  // don't count here, since the check above skips the insertion for them.
  EXPECT_GT(ids.size(), 70u);
}

// In seconds, 604800, like the times that Application and Challenges take.
constexpr std::int64_t week = 7 * 24 * 3600;
// Tuesday, 3 November 2026, 10:00 UTC. The start matters: seven weeks later it is 22 December, the
// one date on which the offer at place 4 is expected.
constexpr std::int64_t november = 1793700000;

TEST(Configuration, EveryWeekHasAnotherOffer) {
  const Configuration configuration;
  std::set<std::size_t> seen;
  std::set<std::string> sold;
  // No offer has the place 5, since the places go from 0 to 4. So the first week has nothing to be
  // equal to.
  std::size_t last = 5;
  // Twelve weeks, from 3 November to 19 January. The range has to include 22 December, or the
  // place 4 would never be seen and the count at the end would stay at 4.
  for (std::int64_t time = november; time < november + 12 * week; time += week) {
    const std::string date = DateText(time);
    const Json data = Json::Parse(configuration.Application(time)["data"].As<std::string>());
    const Json& items = data["shop"]["items"];
    ASSERT_EQ(items.Size(), 5u) << "the place of an offer is its layout";
    std::vector<std::size_t> live;
    // All five offers are sent every week, and the flag "offer" tells which one is on sale. Their
    // positions are collected, so that none or several at once would be noticed.
    for (std::size_t i = 0; i < items.Size(); ++i) {
      if (items[i]["offer"] == Json(true)) live.push_back(i);
    }
    // Has to stop the test when it fails, because the lines below read live[0].
    ASSERT_EQ(live.size(), 1u) << date;
    // std::exchange gives back last week's place and stores this week's in the same step, so two
    // weeks in a row must differ.
    EXPECT_NE(live[0], std::exchange(last, live[0])) << date;
    EXPECT_EQ(live[0] == 4, date.starts_with("12/22")) << date << ": the longest night has its own";
    // Compares the whole content of the live offer as text. A place may come up again within the
    // twelve weeks, but then it must sell something else.
    EXPECT_TRUE(sold.insert(items[live[0]]["data"].Write()).second) << date << ": who bought it would get it again";
    seen.insert(live[0]);
  }
  // Every one of the five places was on sale at least once.
  EXPECT_EQ(seen.size(), 5u);
}

// Goes through three weeks in a row, each with exactly one challenge, and expects three different
// names. It also weighs every step: its reward must be worth something, but less than the price of
// skipping the step.
TEST(Configuration, ChallengesTakeTurnsAndPayEachTime) {
  const Configuration configuration;
  std::set<std::string> seen;
  for (int i = 0; i < 3; ++i) {
    const Json sent = configuration.Challenges(november + i * week);
    ASSERT_EQ(sent.Size(), 1u);
    seen.insert(sent[0]["name"].As<std::string>());
    for (const Json& step : sent[0]["steps"].Entries()) {
      const std::string name = step["name"].As<std::string>();
      // Gives 0 for an item that the step doesn't have, so a missing reward adds nothing and a
      // missing chance means that nothing is raffled.
      const auto number = [&](const char* list, const char* item) {
        const Json* found = Named(step[list], "item", item);
        return found ? (*found)["item_count"].As<int>() : 0;
      };
      // Adds up the rewards that players get for one step of a challenge, in tickets. A ticket is worth 100 coins.
      const int tickets = number("rewards", "ticket") + number("rewards", "coin") / 100;
      // The division drops the remainder: 1000 coins count as 10 tickets, but 99 coins as none. A
      // step that pays only a few coins therefore fails here.
      EXPECT_GT(tickets, 0) << name << ": a cup can be had once";
      // If the reward reached the price of skipping, players could pay their way through a step
      // and lose nothing, or even gain.
      EXPECT_LT(tickets, number("win_conditions", "step_skip_below_500")) << name << ": who skips it must not gain";
      const bool isRaffled = number("win_conditions", "step_extra_chance_base_below_500") > 0;
      // Holds in both directions: a raffled step has the cup as its first reward, and a step
      // without a raffle must not. The position counts, because only entry 0 is looked at.
      EXPECT_EQ(step["rewards"][0]["item"] == Json("chamber_cup"), isRaffled) << name;
    }
  }
  EXPECT_EQ(seen.size(), 3u);
}

// Makes a copy of the configuration with an error in it: one text in one file is replaced by another.
class Spoiled {
 public:
  // Copies the whole folder first and changes the copy, so the real configuration stays as it is.
  // Each object has a folder of its own, which lets a test hold several.
  Spoiled(const std::string& file, const std::string& text, const std::string& replacement) {
    // Must be a writable array and not a pointer to a literal, because mkdtemp puts the final name
    // in place of the six X.
    char pattern[] = "/tmp/veloria-configuration-XXXXXX";
    folder = mkdtemp(pattern);
    std::filesystem::copy(Folder(), folder, std::filesystem::copy_options::recursive);
    server::ChangeFile(folder / file, text, replacement);
  }
  // Deletes the copy with everything in it. Whatever uses the folder should be declared after this
  // object, so that it is destroyed before the folder disappears.
  ~Spoiled() { std::filesystem::remove_all(folder); }

  std::filesystem::path folder;
};

// A text may be written once for each language or as one plain text for both. The test changes one
// map in each way and follows the texts to the places where the game reads them.
TEST(Configuration, TextsInTwoLanguagesArriveAsTheGameReadsThem) {
  const Spoiled changed("game_data/offline_maps_data/1-hokm.json", "\"en\": \"Everybody",
                        "\"en\": \"A well-known place. Everybody");
  // Puts a plain text in place of the record with two languages. The old record stays under the
  // name "former", so the file remains valid JSON; other tests use the same trick to empty a list.
  server::ChangeFile(changed.folder / "game_data/offline_maps_data/7-ludo.json", "\"description\": {",
                     "\"description\": \"A well-known board\", \"former\": {");
  // Reads the files on construction, so both changes have to be made before this line.
  const Configuration configuration(changed.folder);
  const Json maps = configuration.GameData("offline_maps_data")["steps"];
  // The single text must arrive under both languages.
  for (const char* key : {"description_en", "description_fa"}) {
    const Json* const description = Named((*Named(maps, "name", "FreeClassicLudo"))["win_conditions"], "item", key);
    ASSERT_TRUE(description);
    EXPECT_EQ((*description)["item_count"], Json("A well-known board"));
  }
  const Json tehran = *Named(maps, "name", "FreeHokm");
  EXPECT_THAT((*Named(tehran["win_conditions"], "item", "description_en"))["item_count"].As<std::string>(),
              testing::StartsWith("A well-known place"));
  // The description joins both languages with a hyphen, English first.
  EXPECT_THAT(tehran["description"].As<std::string>(), HasSubstr("no fee.-همه"));
  const Json data = Json::Parse(configuration.Application(0)["data"].As<std::string>());
  // Names are joined with an underscore instead, here with the Persian part first and in the
  // offers with the English one first. This is why an underscore inside an offer's name is
  // refused, as in the case "A new_avatar" below.
  EXPECT_TRUE(Named(data["shopping_center"]["shops"][0]["steps"], "name", "کوچک_Small"));
  EXPECT_TRUE(Named(data["shop"]["items"], "name", "A new avatar_یک آواتار تازه"));
}

// Each case makes one mistake in an otherwise good configuration, so the error can only come from
// that change. To add a rule, add a case with the smallest edit that breaks it.
TEST(Configuration, ABadRecordIsNamedWithItsFile) {
  const struct {
    const char* file;
    const char* text;
    const char* replacement;
    // A part of the expected message. Steps count from 1 and are followed by their name: the price
    // "fifty" in the second map must be reported as step 2 ("esfahan"): "price".
    const char* complaint;
  } cases[] = {
      {"game_data/offline_maps_data/1-hokm.json", "\"price\": 50,", "\"price\": \"fifty\",",
       "step 2 (\"esfahan\"): \"price\""},
      {"game_data/offline_maps_data/1-hokm.json", "\"winCondition\": 2,", "",
       "step 2 (\"esfahan\"): \"winCondition\" is missing"},
      {"game_data/offline_maps_data/1-hokm.json", ", \"en\": \"Everybody", ", \"fr\": \"Everybody",
       "FreeHokm\": \"description\": there is no \"en\""},
      {"offers.json", "\"en\": \"A new avatar\"", "\"en\": \"A new_avatar\"", "\"name\": the game would cut"},
      {"startup.json", "\"VN_PROTOCOL\": \"1\"", "\"VN_PROTOCOL\": \"1.5\"", "VN_PROTOCOL"},
      {"startup.json", "\"VNFS_URL\"", "\"VNFS\"", "\"VNFS_URL\" is missing"},
      {"application.json", "\"active_version\"", "\"versions\"", "active_version"},
      {"application.json", "{", "", "line 2"},
      {"game_data/daily_reward.json", "\"coin\"", "\"coins\"", "step 1 (\"1\"): \"rewards\" has \"coins\""},
      {"game_data/daily_reward.json", "{\"coin\": 500}", "500", "step 1 (\"1\"): \"rewards\" must be a record"},
      {"game_data/spin_normal.json", "\"Ticket\"", "\"Tickets\"", "there is no prize \"Tickets\""},
      {"game_data/online_maps_data_v2/1-hokm.json", "predictFactor", "predictionFactor", "\"predictionFactor\""},
      {"shops/main.json", "\"lucky\"", "\"luck\"", "no reward"},
      {"offers.json", "\"items\"", "\"offers\"", "\"items\" is missing"},
      {"refused_words.json", "\"words\"", "\"word\"", "\"words\" is missing"},
      {"startup.json", "8640/api/", "8640/api", "\"BASE_URL_V2\" must end"},
      {"startup.json", "\"VN_PROTOCOL\": \"1\"", "\"VN_PROTOCOL\": \"7\"", "VN_PROTOCOL"},
      {"startup.json", "OPEN", "LINK", "ANDROID_LINK_URL"},
      {"application.json", "visitor_predict_factor", "predict_factor", "\"visitor_predict_factor\" is missing"},
      {"application.json", "[5, 10", "[\"few\", 10", "table_donations"},
      {"offers.json", "{\"item\": \"lucky\"", "{\"item\": \"vip\"", "\"offer_one\": this place can't hold \"vip\""},
      {"offers.json", "\"lucky\", \"item_count\": 10}", "\"sticker_pack\", \"item_count\": 1}", "beside"},
      {"offers.json", "\"discount\": 24000", "\"discount\": 0", "\"discount\""},
      {"offers.json", "{\"day\": \"12/21\"", "{}, {\"day\": \"12/21\"", "entry 5"},
      {"offers.json", "[44, 41, 38]", "[44, 401, 38]", "no \"avatar\" 401"},
      {"game_data/daily_reward.json", "\"xp\"", "\"tournament_point\"", "\"tournament_point\" can't be a day's gift"},
      {"game_data/daily_reward.json", "\"name\": \"2\"", "\"name\": \"second\"", "step 2"},
      {"game_data/daily_reward.json", "\"dice\": 3", "\"dice\": 30", "no \"dice\" 30"},
      {"game_data/spin_gold.json", "4-7", "40-70", "no \"BackCard\""},
      {"game_data/offline_maps_data/4-four-stones.json", "\"players_count\": 2", "\"players_count\": 3", "2 or 4"},
      {"leaderboards.json", "\"weekly\"", "\"weeklly\"", "\"weekly\" is missing"},
      {"leaderboards.json", "\"diamonds\"", "\"diamond\"", "\"tournament\": \"diamonds\" is missing"},
      {"leaderboards.json", "5000,", "\"5,000\",", "\"daily\": \"coins\": \"coin\" must be a whole number"},
      {"refused_words.json", "[", "[\"\",", "\"words\" has \"\""},
      {"clans.json", "\"rewards\": [", "\"rewards\": [{\"coin\": 9, \"gem\": 9, \"cup\": 6}], \"former\": [", "three"},
      {"clans.json", "\"share_days\": 4", "\"share_days\": -4", "\"share_days\""},
      {"challenges/1-hokm.json", "\"coin\": 1000", "\"coin\": \"1,000\"", "step 1 (\"aces\"): \"coin\" must be"},
      {"challenges/1-hokm.json", "play_14", "paly_14", "step 1 (\"aces\"): the goal \"paly_14\""},
      {"challenges/1-hokm.json", "{\"chamber_cup\": 1, ", "{", "step 1 (\"aces\"): the first of the \"rewards\""},
      {"gifts.json", "\"coin\": 500,", "\"coin\": \"5,000\",", "entry 1: \"coin\" must be a whole number"},
      {"gifts.json", "\"coin\": 500,", "\"cup\": 5,", "\"cup\", which no gift brings"},
      {"referral.json", "{\"double_avatar\": \"12-40\"}", "{\"avatar\": \"12-40\"}", "entry 3: \"avatar\""},
      {"offers.json", "\"currency\": \"coin\"", "\"currency\": \"coins\"", "\"currency\" must be"},
      {"offers.json", "\"ticket\", \"item_count\": 150", "\"ticket\", \"item_count\": -150", "\"ticket\" must be"},
      {"shops/main.json", "\"coin\": 2000", "\"coin\": -2000", "pack \"coin_1\": \"coin\" must be"},
      {"shops/main.json", "coin_1", "coin_7", "pack \"coin_7\": the game has no place"},
      {"shops/main.json", "{\"coin\": 2000}", "{}", "pack \"coin_1\": \"rewards\" is empty"},
      {"shops/main.json", "\"price\": 25,", "", "pack \"coin_1\": \"price\" is missing"},
      {"shops/tournament_booster.json", "2_1.5", "2-1.5", "pack \"booster_1\": \"tournament_booster\""},
      {"shops/newbie_packages.json", "\"back_card\": 8", "\"dice\": 3", "pack \"newbie_start\" can't hold \"dice\""},
      {"startup.json", "OPEN", "CLOSE", "\"STATUS\""},
      {"application.json", "\"turn_time\": 15", "\"turn_time\": 0", "\"turn_time\" must be at least"},
      {"game_data/offline_maps_data/1-hokm.json", "\"price\": 50,", "\"price\": -50,", "(\"esfahan\"): \"price\""},
      {"game_data/OwnHokm_Config.json", "\"max_fee\": 500, ", "", "step 1 (\"3\"): \"max_fee\" is missing"},
      {"game_data/OwnHokm_Config.json", "\"min_fee\": 10", "\"min_fee\": -10", "step 1 (\"3\"): \"min_fee\""},
      {"game_data/music_data.json", "\"price\": 250", "\"price\": \"2,50\"", "step 1 (\"isfahan\"): \"price\""},
      {"game_data/offline_maps_data/7-ludo.json", "\"players_count\": 2", "\"players_count\": 1", "from 2 to 6"},
      {"game_data/online_maps_data_v2/9-daro-rize.json", "\"speakers_count\": 6", "\"speakers_count\": 11", "than 10"},
      {"game_data/change_cost.json", "\"second\": 20", "\"second\": \"2,000\"", "(\"name\"): \"second\" can't be"},
      {"clans.json", "\"base_price\": 3000", "\"base_price\": -3000", "\"base_price\" can't be -3000"},
      {"game_data/online_maps_data_v2/1-hokm.json", "\"ticket\", \"lvl", "\"tickets\", \"lvl", "\"payType\" must be"},
      {"game_data/online_maps_data_v2/1-hokm.json", "\"Sahand\"", "\"Sahand_2\"", "(\"Sahand_2\"): \"name\""},
      {"game_data/music_data.json", "\"nightingale\"", "\"isfahan\"", "\"isfahan\" is there twice"},
      {"game_data/piggy_bank.json", "\"target_ticket\": 500", "\"tickets\": 500", "\"target_ticket\" is missing"},
      {"cinema.json", "\"id\": 3", "\"id\": 1", "\"id\" 1 is there twice"},
      {"gifts.json", "SATH-10-YALDA", "SATH-5-ANAR", "\"SATH-5-ANAR\" is there twice"},
      {"gifts.json", "SATH-10-YALDA", "Sath-5-Anar", "\"Sath-5-Anar\" is there twice"},
      {"match_server/online_maps_data_v2.json", "OldBazaar", "Sahand", "step 2 (\"Sahand\"): \"name\""},
      {"match_server/online_maps_data_v2.json", "\"category_type\": 3", "\"category_type\": 5", "\"type\" can't be 0"},
      {"game_data/online_maps_data_v2/9-clan-wars.json", "\"type\": 1", "\"type\": 0",
       "(\"FourStonesDuel\"): \"type\""},
      {"referral.json", "\"item_count\": \"5000\"", "\"item_count\": \"500\"", "isn't the \"coin\" 500"},
      {"leaderboards.json", "\"tickets\": []", "\"tickets\": [7]", "\"daily\": place 1 has coins and tickets"},
      {"leaderboards.json", "\"special\": [", "\"notes\": [\"A board\"], \"special\": [", "\"notes\" has \"A board\""},
      {"leaderboards.json", "percent\": \"10\"", "percent\": \"10%\"", "must be a number, not \"10%\""},
      {"clans.json", "{\"level\": 2,", "{\"level\": 3,", "\"levels\" must count from 1"},
      {"match_server/online_maps_data_v2.json", "\"category_type\": 3", "\"category_type\": 3, \"players_count\": 2",
       "step 4 (\"OldCellar\"): \"players_count\" must be 4"},
      {"shops/main.json", "{\"coin\": 30000, \"tournament_point\": 25}", "{\"tournament_point\": 25, \"coin\": 30000}",
       "pack \"coin_4\": \"coin\" must come first"},
      {"game_data/asset_bundles.json", "01/05/2027 00:00:00", "2027-01-05", "): \"splash_end\""},
      {"game_data/asset_bundles.json", "yalda.pack", "yalda2.pack", "): \"android_url\""},
      {"game_data/online_maps_data_v2/9-clan-wars.json", "\"ticket\": 0", "\"ticket\": 20",
       "step 1 (\"HokmDuel\"): \"ticket\" must be 0"},
      {"game_data/categories_intent.json", "[]", "[{\"name\": \"Chess\"}]", "\"name\" must be the game of a category"},
      {"game_data/souvenir_config.json", "\"max_cap\": 500", "\"max_cap\": \"500 or so\"",
       "step 1 (\"0\"): \"max_cap\""},
      {"game_data/souvenir_config.json", "\"name\": \"1\"", "\"name\": \"1b\"",
       "step 2 (\"1b\"): \"souvenir\" must be"},
      {"game_data/scheduled_notifications.json", "20:30", "8:30 PM",
       "step 1 (\"evening_game\"): \"fire_time\" must be"},
      {"game_data/chat_tiers.json", "20-50", "50-20", "step 2 (\"players\"): \"range\" must be"},
      {"game_data/spin_normal.json", "150-300", "300-150", "step 1 (\"1\"): \"SmallGold\" must be"},
      {"game_data/OwnHokm_Config.json", "\"min_fee\": 10", "\"min_fee\": 1000", "\"min_fee\" can't be more"},
      {"application.json", "\"visitor_count\": 10", "\"visitor_count\": \"ten\"", "\"visitor_count\" must be"},
      {"cinema.json", "2026-12-21T18:30:00+03:30", "12/21/2026", "\"create_time\" must be"},
      {"cinema.json", "http://127.0.0.1:8640/packs/films", "films", "\"content_url\" must be an address"},
      {"game_data/souvenir_config.json", "\"price_type\": 4", "\"price_type\": 9", "step 1 (\"0\"): \"price_type\""},
      {"cinema.json", "\"content_type\": 2", "\"content_type\": 9", "\"content_type\" must be"},
      {"shops/main.json", "\"discount\": 8", "\"discount\": 150", "pack \"ticket_n_big\" has a \"discount\""},
      {"game_data/offline_maps_data/1-hokm.json", "\"players_count\": 4", "\"players_count\": 2", "must be 4"},
      {"game_data/piggy_bank.json", "\"target_ticket\": 40,", "\"target_ticket\": 400,",
       "step 1 (\"piggy_bank_1\"): \"target_ticket\" is 400"},
      {"residents.json", "\"members\": [8, 2", "\"members\": [], \"former\": [8, 2", "\"members\" is empty"},
      {"residents.json", "\"members\": [8, 2", "\"members\": [45, 2", "\"members\" 45 is nobody"},
      {"residents.json", "\"words\": [", "\"words\": [], \"former\": [",
       "\"topics\", \"real\": \"words\" must be texts"},
      {"residents.json", "\"name\": \"Shirin_7\"", "\"name\": \"شیرین ۷\"", "\"name\" must be English letters"},
      {"residents.json", "\"visitor\": 296", "\"visitor\": \"many\"", "\"people\", \"Shirin_7\": \"visitor\" must be"},
      {"residents.json", "\"requests\": 3", "\"requests\": 39", "\"friends\" and \"requests\" are more than all"},
      {"cities.json", "\"owner\": 2", "\"owner\": 45", "\"owner\" 45 is nobody"},
      {"cities.json", "\"owner\": 2", "\"owner\": 0", "\"owner\""},
      {"cities.json", "\"souvenirs\": [", "\"souvenirs\": [[4, 4, 4, 2], ", "no room for the souvenir [4,4,4,2]"},
      {"cities.json", "\"souvenirs\": [", "\"souvenirs\": [[4, -5, -5, 1], [7, -5, -5, 2], ", "[7,-5,-5,2]"},
  };
  for (const auto& [file, text, replacement, complaint] : cases) {
    const Spoiled spoiled(file, text, replacement);
    try {
      // With `true` the file of computer players is read too. Without it the cases for
      // "residents.json" would not be refused.
      Configuration(spoiled.folder, true);
      // Reached only if nothing was thrown. It reports the case and lets the loop go on, so one
      // run shows every mistake that slips through.
      ADD_FAILURE() << file << " without " << text << " was accepted";
    } catch (const Error& error) {
      // Both parts are needed: an operator has to learn which file is wrong as well as what is
      // wrong in it.
      EXPECT_THAT(error.what(), AllOf(HasSubstr(file), HasSubstr(complaint)));
    }
  }
}

// The counterpart of the test above: it keeps the checks from becoming too strict. Some cases lie
// close to refused ones: -1 coins pass in "coin_to_ticket", while a shop's pack with -2000 coins
// doesn't, and "Hokm" may be listed twice as an intent, while a piece of music may not.
TEST(Configuration, WhatAnOperatorMayChangePasses) {
  const std::tuple<const char*, const char*, const char*> changes[] = {
      {"game_data/online_maps_data_v2/1-hokm.json", "\"price\": 100", "\"price\": 0"},
      {"game_data/daily_reward.json", "{\"coin\": 500}", "{\"coin\": \"300-700\", \"xp\": 5}"},
      {"challenges/1-hokm.json", "\"play_14\": 3", "\"CentralPerkCafe\": 1"},
      {"challenges/1-hokm.json", "\"new_price\": \"5\"", "\"new_price\": \"\", \"day\": \"03/21\""},
      {"clans.json", "\"play_days\": 14", "\"play_days\": 7"},
      {"clans.json", "\"cup\": 6}", "\"cup\": -1}"},
      {"gifts.json", "\"codes\": [",
       "\"codes\": [{\"code\": \"X\", \"reward\": {\"souvenir\": \"3_anonymous\", \"vip\": \"7\"}},"},
      {"leaderboards.json", "\"diamonds\": [", "\"diamonds\": [], \"former\": ["},
      {"shops/main.json", "\"coin\": 2000", "\"coin\": 2100"},
      {"game_data/coin_to_ticket.json", "\"coin\": 1000", "\"coin\": -1"},
      {"game_data/categories_intent.json", "[]", "[{\"name\": \"Hokm\"}, {\"name\": \"Hokm\"}]"},
      {"challenges/1-hokm.json", "\"play_14\": 3", "\"play_14\": 3, \"kot\": 1"},
      {"shops/main.json", "\"price\": 25,", "\"price\": \"25\","},
      // Damages the file about computer players who chat; the server only reads it if it is started with --people.
      {"residents.json", "{", ""},
  };
  for (const auto& [file, text, replacement] : changes) {
    const Spoiled changed(file, text, replacement);
    // Loads without the computer players, which is why even a "residents.json" that is no longer
    // valid JSON passes.
    EXPECT_NO_THROW(Configuration{changed.folder}) << file << " with " << replacement;
  }
  // A city's text may lack its English version, even when the computer players are read as well.
  const Spoiled untranslated("cities.json", "\"text_en\"", "\"former\"");
  EXPECT_NO_THROW(Configuration(untranslated.folder, true));
}

// An operator's extra version keeps its place at the front, and the game's own version is still
// the last of the list and the one sent as "version".
TEST(Configuration, ANewVersionMayPlayBesideTheListedOnes) {
  const Spoiled changed("application.json", "\"active_version\": [", "\"active_version\": [\"0.9\",");
  const Json sent = Configuration(changed.folder).Application(november);
  EXPECT_EQ(sent["version"], Json(gameVersion));
  // A copy of the list, because the parsed answer it comes from is gone at the end of this line.
  const Json::List versions = Json::Parse(sent["data"].As<std::string>())["active_version"].Entries();
  EXPECT_EQ(versions.front(), Json("0.9"));
  EXPECT_EQ(versions.back(), Json(gameVersion));
}

// Operators may write a switch in several ways, but the game gets 1 or 0. The first loop tries the
// spellings on one setting of the application, the second follows single values through the
// records.
TEST(Configuration, SettingsAreSentAsTheGameObeysThem) {
  for (const auto& [written, sent] :
       {std::pair("true", 1), {"\"Yes\"", 1}, {"\"on\"", 1}, {"1", 1}, {"false", 0}, {"\"no\"", 0}, {"\"0\"", 0}}) {
    const Spoiled changed("application.json", "\"golden_spin\": 1", std::string("\"golden_spin\": ") + written);
    const Json data = Json::Parse(Configuration(changed.folder).Application(november)["data"].As<std::string>());
    EXPECT_EQ(data["golden_spin"].As<int>(), sent) << written;
  }
  // Whether a word is a switch depends on its field: "Yes" becomes "1" in "is_closed", but a title
  // "Yes" or a name "On" must stay a text. Likewise "1,001" is a fine title, though other cases
  // refuse such a number as a price. The last two cases show that a pack on another host, or an
  // address with a query, is accepted.
  const struct {
    // The name of the record, which is also its file name without ".json".
    const char* record;
    const char* text;
    const char* replacement;
    // The name of the step to look at, not its position.
    const char* step;
    const char* condition;
    const char* sent;
  } cases[] = {
      {"souvenir_config", "\"enable\": 1", "\"enable\": false", "0", "enable", "0"},
      {"souvenir_config", "\"max_cap\": 500", "\"max_cap\": \"500\"", "0", "max_cap", "500"},
      {"chat_configs", "\"is_closed\": false", "\"is_closed\": \"Yes\"", "Public", "is_closed", "1"},
      {"border_info", "\"price\": 3200, \"win_conditions\": {", "\"price\": \"3200\", \"win_conditions\": {", "0",
       "vip", "30"},
      {"OwnHokm_Config", "\"max_fee\": 500", "\"max_fee\": \"500\"", "3", "max_fee", "500"},
      {"music_data", "\"item_id\": 1, \"price_type\": 3", "\"item_id\": \"1\", \"price_type\": \"3\"", "isfahan",
       "price_type", "3"},
      {"music_data", "Nights of Isfahan", "On", "isfahan", "name_en", "On"},
      {"music_data", "Navaye Ney", "Yes", "isfahan", "title_en", "Yes"},
      {"music_data", "Navaye Ney", "1,001", "isfahan", "title_en", "1,001"},
      {"chat_message_data", R"({"fa": "ممنون", "en": "Thank you"})", "\"No\"", "2", "thanks", "No"},
      {"piggy_bank", "\"target_ticket\": 40,", "\"target_ticket\": \"40\",", "piggy_bank_1", "target_ticket", "40"},
      {"asset_bundles", "127.0.0.1:8640/packs/yalda.pack", "packs.example:8640/packs/spring.pack", "yalda-3", "name_en",
       "Yalda night"},
      {"asset_bundles", "yalda.pack", "yalda.pack?v=2", "yalda-3", "name_en", "Yalda night"},
  };
  for (const auto& [record, text, replacement, step, condition, sent] : cases) {
    const Spoiled changed("game_data/" + std::string(record) + ".json", text, replacement);
    const Configuration configuration(changed.folder);
    // FindStep's result is used unchecked, so a case must name a step that exists. Values are
    // compared as texts, so the limit 500 is expected as "500" whether the file has a number or a
    // text.
    EXPECT_EQ(Condition(*FindStep(configuration.GameData(record), step), condition, std::string()), sent)
        << replacement;
  }
}

TEST(Configuration, ACopyBesideAMapsFileIsNoticed) {
  // Replacing nothing by nothing leaves the file as it was; only the private copy of the folder is
  // wanted here.
  const Spoiled spoiled("gifts.json", "", "");
  const std::filesystem::path maps = spoiled.folder / "game_data/offline_maps_data";
  // Every map of the file now exists twice, as when an operator leaves a backup beside the
  // original. All files of this folder are read, whatever their names.
  std::filesystem::copy(maps / "1-hokm.json", maps / "1-hokm-old.json");
  // ThrowsMessage calls what it is given, so the construction is wrapped in a lambda.
  EXPECT_THAT([&] { Configuration{spoiled.folder}; },
              testing::ThrowsMessage<Error>(AllOf(HasSubstr("1-hokm"), HasSubstr("is there twice"))));
}

// A missing file must be noticed at the start, by the name of its record, and not when a player
// first needs it.
TEST(Configuration, ARecordWithoutWhichNothingIsAnsweredIsMissed) {
  const Spoiled spoiled("gifts.json", "", "");
  std::filesystem::remove(spoiled.folder / "game_data/souvenir_config.json");
  EXPECT_THAT([&] { Configuration{spoiled.folder}; }, testing::ThrowsMessage<Error>(HasSubstr("souvenir_config")));
}

TEST(Configuration, ClansHaveAMapForTheGameOfEachSeason) {
  // Takes away the map for one season's game by giving it another "sub_category_type". The file
  // stays well formed, so loading accepts it and only the preparation of the wars can notice the
  // gap.
  const Spoiled spoiled("game_data/online_maps_data_v2/9-clan-wars.json", "\"sub_category_type\": 300",
                        "\"sub_category_type\": 13");
  // Keeps its store inside the copied folder. Being declared second, the core is destroyed first,
  // before its files are deleted.
  server::Core core{spoiled.folder / "store", spoiled.folder, std::chrono::seconds(0)};
  // The core is built outside the expectation, so an error while loading would fail the test
  // instead of being taken for the expected one.
  EXPECT_THAT([&] { server::clans::PrepareWars(core); }, testing::ThrowsMessage<Error>(HasSubstr("MenchClassic")));
}

TEST(Configuration, AvatarsThatNoShopSellsAlsoComeFromPacksOnOffer) {
  // Three avatars for three outcomes: 901 is unique and its pack is on offer, 902 is in the same
  // pack but not marked as unique, and 903 is unique but in a pack that no step mentions.
  const std::vector<Json> packs = {
      Json::Parse(R"({"file": "new.pack", "avatars": [{"avatarId": 901, "avatarUnique": true}, {"avatarId": 902}]})"),
      Json::Parse(R"({"file": "old.pack", "avatars": [{"avatarId": 903, "avatarUnique": true}]})")};
  // A pack is on offer if the address in a step ends with its file name, here "new.pack".
  const Json step = Json::Parse(R"({"win_conditions": [{"item": "android_url", "item_count": "http://a/new.pack"}]})");
  const std::vector<int> avatars = UniqueAvatars({step}, packs);
  // 51 is in neither pack, so it shows that the avatars from elsewhere are still in the list.
  EXPECT_THAT(avatars, testing::AllOf(testing::Contains(51), testing::Contains(901),
                                      testing::Not(testing::Contains(902)), testing::Not(testing::Contains(903))));
}

TEST(Configuration, RefusedWordsAreFoundHoweverTheyAreTyped) {
  // Adds a word with a capital letter, to show that the case doesn't matter in the list or in the
  // message.
  const Spoiled changed("refused_words.json", "[", "[\"Gloomy\",");
  const Configuration configuration(changed.folder);
  EXPECT_EQ(configuration.Censored("a GLOOMY day"), "a ______ day");
  // A zero-width non-joiner inside the word doesn't hide it. Only the word is replaced: the ending
  // after it stays, with the letters as they were typed.
  EXPECT_EQ(configuration.Censored("چه كثا\u200Cفتي!"), "چه ______ي!");
  // Letters must not be joined across a space to form a refused word, and a byte that is not valid
  // UTF-8 must come back unchanged instead of causing an error.
  for (const char* fine : {"push it", "خط اشغال است", "\xFF"}) EXPECT_EQ(configuration.Censored(fine), fine);
}

// An empty list of offers is allowed, while a missing one is refused as an error. The game must
// then get an empty list and not a missing field.
TEST(Configuration, APlaceMayHaveNoOffers) {
  const Spoiled spoiled("offers.json", "\"items\": [", "\"items\": [], \"former\": [");
  const Json data = Json::Parse(Configuration(spoiled.folder).Application(november)["data"].As<std::string>());
  EXPECT_EQ(data["shop"]["items"], Json(Json::List()));
}

// If coins could buy tickets and tickets bring back more coins, players could repeat the exchange
// without end. The first two cases go just past the limit from either side: 251000 coins instead
// of 250000 in a pack, and a price lower by a single coin, 399999. The third gives two packs the
// same name.
TEST(Configuration, NoCircleOfPacksMakesMoney) {
  for (const auto& [text, replacement, complaint] :
       {std::tuple{"\"coin\": 250000", "\"coin\": 251000", "coin_6\" brings too many coins"},
        {"\"price\": 400000", "\"price\": 399999", "ticket_n_s_big\" sells its tickets too cheaply"},
        {"coin_6", "coin_5", "coin_5\" is there twice"}}) {
    const Spoiled spoiled("shops/main.json", text, replacement);
    EXPECT_THAT([&] { Configuration{spoiled.folder}; }, testing::ThrowsMessage<Error>(HasSubstr(complaint)));
  }
}

}  // namespace veloria::configuration
