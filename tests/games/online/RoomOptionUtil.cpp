/*
 * Checks how a wish for a game becomes the options of a room, and the helpers that supply bots,
 * ranks and settings. GenerateRoomOption combines the recipe with the player's settings and
 * traits, and the result carries its properties as packed text, which RoomRecords unpacks again.
 * The first test changes one recipe step by step, so each block depends on what the blocks before
 * it have left there.
 */
#include "games/online/room/RoomOptionUtil.h"

#include "games/online/core/RejoinRecord.h"
#include "games/online/room/AIPlayerUtil.h"
#include "tests/games/online/Fixture.h"

namespace veloria {
namespace {

using models::MapType;
using models::RoomType;

class RoomOptionTest : public OnlineTest {
 protected:
  void SetUp() override {
    OnlineTest::SetUp();
    Preferences::SetString("VOICE_ADDRESSES", "127.0.0.1:9");
  }
  // Built before SetUp runs, so the voice address set there is available to the calls in the tests
  // but not to this constructor.
  OnlinePlayer player{"a"};
};

TEST_F(RoomOptionTest, SeatsTimesAndClanFollowTheRecipe) {
  player.core.settings.visitorCount = 10;
  player.core.settings.duelPlayerTtl = 30;
  player.core.describePlayer = [] { return PlayerTraits{.level = 10, .clanId = "lions"}; };
  models::OnlineGameModeData recipe;
  recipe.playersCount = 4;
  recipe.categoryType = recipe.categorySubType = MapType::Hokm;
  net::RoomOption option = GenerateRoomOption(recipe, player.core);
  EXPECT_EQ(option.maxPlayer, 4);
  EXPECT_EQ(option.playersTtl, 60);
  EXPECT_EQ(option.properties->at("min_play_time"), "3000");
  EXPECT_EQ(option.properties->at("max_play_time"), "5000");
  // The player has belonged to a clan from the start, but a normal game of Hokm doesn't mention
  // it. The duel below does.
  EXPECT_EQ(option.properties->count("clan_id"), 0u);
  const RoomRecords records(*option.properties);
  EXPECT_EQ(records.Get<models::RoomMetaData>().generatedBots.size(), 10u);
  EXPECT_TRUE(records.Get<models::RoomMetaData>().haveFirstPlayAi);

  recipe.haveVisitor = true;
  recipe.categoryType = MapType::Mench;
  recipe.password = "secret";
  // The delay is given in seconds and stored in whole milliseconds, so 6.5 becomes 6500.
  player.core.ludoStartDelay = [] { return 6.5f; };
  option = GenerateRoomOption(recipe, player.core);
  // Spectators now need places too, so the limit rises from the four seats to 15.
  EXPECT_EQ(option.maxPlayer, 15);
  EXPECT_EQ(option.properties->at("min_play_time"), "11000");
  EXPECT_EQ(option.properties->at("max_play_time"), "15000");
  const auto meta = RoomRecords(*option.properties).Get<models::RoomMetaData>();
  EXPECT_FALSE(meta.haveFirstPlayAi);
  EXPECT_EQ(meta.ludoStartDelayInMilliseconds, 6500) << "the server waits until its pieces stand";

  recipe.categoryType = MapType::Duel;
  option = GenerateRoomOption(recipe, player.core);
  // A duel takes its time from `duelPlayerTtl`, which is 30 here, instead of the usual 60.
  EXPECT_EQ(option.playersTtl, 30);
  EXPECT_EQ(option.properties->at("clan_id"), "lions");

  recipe.categoryType = MapType::Hokm;
  recipe.playersCount = 2;
  // Two players at Hokm count as a duel as well, until the room type becomes Custom.
  EXPECT_EQ(GenerateRoomOption(recipe, player.core).playersTtl, 30);
  recipe.roomType = RoomType::Custom;
  EXPECT_EQ(GenerateRoomOption(recipe, player.core).playersTtl, 60) << "no duel, but a table of one's own";
}

TEST_F(RoomOptionTest, RoomsOfOnesOwnBelongToTheChosenGame) {
  EXPECT_EQ(GetRoomClass(RoomType::Duel), "DuelRoom");
  EXPECT_EQ(GetRoomClass(RoomType::King), "FourPlayerStandardRoom");
  EXPECT_EQ(GetRoomClass(RoomType::Custom), "FourPlayerStandardRoom");
  // For a custom room the class depends on this stored game mode and not on the argument alone:
  // the same call gives another class afterwards.
  RejoinRecord::gameMode.Set(RejoinGameModeEnum::SevenDevil);
  EXPECT_EQ(GetRoomClass(RoomType::Custom), "SevenDevilsRoom");
}

TEST_F(RoomOptionTest, ComputerPlayersLookLikeDifferentPeople) {
  const auto bots = GenerateBots(10);
  // Sets drop duplicates, so ten entries for ten bots prove that no two share a face or an id.
  std::set<int> faces;
  std::set<std::string> ids;
  for (const models::RoomOnlinePlayer& bot : bots) {
    faces.insert(bot.avatar);
    ids.insert(bot.playerId);
    EXPECT_FALSE(bot.name.empty());
    EXPECT_TRUE(bot.playerId.starts_with("bot_") && bot.playerId.size() == 8);
    EXPECT_TRUE(bot.firstJoinOrder >= 50 && bot.firstJoinOrder < 100);
  }
  EXPECT_EQ(faces.size(), 10u);
  EXPECT_EQ(ids.size(), 10u);
  // With this many bots faces have to repeat, so only the number of bots is checked.
  EXPECT_EQ(GenerateBots(100).size(), 100u) << "more than there are faces";
}

TEST_F(RoomOptionTest, ComputerPlayersHaveNamesThatSuitTheirFaces) {
  constexpr int sara = 1, akbar = 13;
  std::map<int, std::set<std::string>> names;
  // So many bots are made that both faces get a good choice of names. Guest names are left out
  // because they aren't tied to a face.
  for (const models::RoomOnlinePlayer& bot : GenerateBots(10000)) {
    if (!bot.name.starts_with("Guest")) names[bot.avatar].insert(bot.name);
  }
  // Reading a face that never came up would create an empty set, and the comparison below would
  // then pass without comparing anything.
  ASSERT_GT(names[sara].size(), 20u);
  ASSERT_GT(names[akbar].size(), 20u);
  for (const std::string& name : names[sara]) EXPECT_FALSE(names[akbar].contains(name)) << name;
}

TEST_F(RoomOptionTest, SpectatorsAreRankedByWhatTheyHave) {
  const auto score = [](int level, models::VerificationType badge, int border) {
    models::RoomOnlinePlayer who;
    who.level = level;
    who.verificationType = badge;
    who.border = border;
    return GetPlayerScore(who);
  };
  // The level counts as it is and the rest is added to it: gold brings 6000, blue 2000 and border
  // -4 brings 350, so level 20 gives 6020, 2020 and 370. Green, and the borders -1, 12 and -9, add
  // nothing.
  EXPECT_EQ(score(20, models::VerificationType::Gold, -1), 6020);
  EXPECT_EQ(score(20, models::VerificationType::None, -4), 370);
  EXPECT_EQ(score(20, models::VerificationType::Blue, 12), 2020);
  EXPECT_EQ(score(20, models::VerificationType::Green, -9), 20);
}

TEST_F(RoomOptionTest, UnreadableSettingsLeaveTheirDefaults) {
  const OnlineSettings settings(Json::Parse(
      R"({"turn_time": "7", "visitor_count": "many", "global_donate": 2, "donate_clients": "[\"a\", \"b\"]",)"
      R"("dealer_min": 5, "onlie_users_update_time": 12})"));
  // A number written as text is still read, while the word "many" leaves the visitor count at its
  // default of 10.
  EXPECT_EQ(settings.turnTime, 7);
  // A lower limit of 5 would lie above the upper limit of 3, so the pair keeps its defaults.
  EXPECT_EQ(std::pair(settings.minCap, settings.maxCap), std::pair(0.5f, 3.0f));
  EXPECT_EQ(settings.visitorCount, 10);
  EXPECT_EQ(settings.countersPause, 12);
  EXPECT_FALSE(settings.canAllPlayerDonate);
  // The list arrives as text that itself holds JSON, so it is parsed a second time.
  EXPECT_THAT(settings.donateClients, testing::ElementsAre("a", "b"));
  const OnlineSettings broken(Json::Parse(R"({"donate_clients": "nobody", "table_donations": [7, "some"]})"));
  EXPECT_THAT(broken.donateClients, testing::IsEmpty());
  // One unreadable entry is enough to reject the whole list, including the valid 7.
  EXPECT_EQ(broken.donateAmounts, OnlineSettings().donateAmounts);
}

}  // namespace
}  // namespace veloria
