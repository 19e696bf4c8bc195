/*
 * Checks the way from the lobby to an online table: which map a list opens at, which questions
 * come before a game, and what keeps a player out. OpenHouse stands in for the server and notes
 * the id of each map that was entered, so an empty or unchanged `entered` shows that a question or
 * a refusal came first. Open() takes the player's way through the lobby, while Card() builds a
 * single card for a record that the test has prepared. Levels, coins, tickets and catalogue
 * records are set before the list opens, because its starting map depends on them.
 */
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/OnlineDoor.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/CategoryManager.h"
#include "rooms/lobby/OnlineGameMode.h"
#include "rooms/lobby/OnlineMaps.h"
#include "rooms/lobby/OnlineUIManager.h"
#include "rooms/lobby/TutorialManager.h"
#include "services/settings/GameSettings.h"
#include "shop/membership/VipPanel.h"
#include "tests/MainScene.h"
#include "tests/rooms/lobby/OpenHouse.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class OnlineLobby : public MainScene {
 protected:
  // The waiting times are static and outlive the scene. Without this, a map left in one test could
  // still be closed in the next.
  ~OnlineLobby() override { OnlineDoor::coolsUntil.clear(); }

  // Opens the lobby of online games, and there the list of tables for one card or board game.
  OnlineMaps& Open(MapType game) {
    // The order counts: the lobby is opened first and gets a second to appear, and only then is
    // one of its games chosen.
    CategoryManager::instance->PlayOnline();
    Run(1);
    CategoryManager::instance->Online().RejoinToCategory(game);
    Run(0.5);
    return *World::Get().ActiveScene().FindBelow<OnlineMaps>();
  }
  // The card gets a shared pointer, not a copy of the map, so a test can go on changing the record
  // that it passed in.
  OnlineGameMode& Card(OnlineMapRecord map) {
    OnlineGameMode& card = Instantiate("main/online-card", &Ui().GetObject()).Get<OnlineGameMode>();
    card.OnlineInit(std::move(map));
    return card;
  }

  // Its constructor registers it as OnlineDoor::play before the body of a test runs, and each test
  // starts with an empty `entered`.
  OpenHouse house;
};

TEST_F(OnlineLobby, LeadsANewcomerToTheMapThatFitsAndAsksOnlyWhatItMust) {
  OnlineMaps& maps = Open(MapType::Hokm);
  maps.StartPresentMap();
  EXPECT_TRUE(TutorialManager::instance->popupTutorial->IsShown());
  // The player taps the start button again while the game asks whether to explain the rules. This tap doesn't answer
  // the question.
  maps.StartPresentMap();
  // Going back closes the question but isn't an answer, so nothing is remembered.
  TutorialManager::instance->popupTutorial->Get<TutorialPanel>().OnBack();
  EXPECT_FALSE(TutorialManager::instance->popupTutorial->IsShown());

  // The question about the rules comes again, because the player has closed it without an answer.
  maps.StartPresentMap();
  EXPECT_TRUE(TutorialManager::instance->popupTutorial->IsShown());
  // Declining is an answer. Since the map is free, the same tap leads straight to the table,
  // without a second question.
  TutorialManager::instance->decline->Get<Button>().OnTap({});
  EXPECT_THAT(house.entered, testing::ElementsAre("LavizanPark")) << "the last one that the player may enter, and free";

  maps.StartPresentMap();  // now the game doesn't offer to explain the rules any more, but only asks whether to start
  EXPECT_TRUE(PopupManager::instance->popUp->IsShown());
  // Saying no must not enter, so the count stays at 1 until the question is asked again and
  // accepted.
  PopupManager::instance->OnSubmit(false);
  EXPECT_EQ(house.entered.size(), 1u);
  maps.StartPresentMap();
  PopupManager::instance->OnSubmit(true);
  EXPECT_EQ(house.entered.size(), 2u);
}

TEST_F(OnlineLobby, NobodyPaysWithoutAQuestion) {
  Open(MapType::HokmThree).StartPresentMap();
  TutorialManager::instance->decline->Get<Button>().OnTap({});
  // Declining the rules is no consent to pay. For a map with a fee, the question whether to start
  // still follows.
  EXPECT_TRUE(house.entered.empty());
  PopupManager::instance->OnSubmit(true);
  EXPECT_THAT(house.entered, testing::ElementsAre("Zagros"));
}

TEST_F(OnlineLobby, AListOpensAtAMapThatIsntCovered) {
  // The level and the coins are high enough that neither decides here; only the reachable server
  // sets Sahand apart.
  Economy::SetLevel(50);
  Economy::SetCoin(1'000'000);
  Preferences::SetInt("hokm_tutorial", 1);
  for (OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (map->id == "Sahand") continue;
    // Changes a copy and puts it into the catalogue in place of the old record, which stays as it
    // was for whoever else holds it. This has to happen before the list opens.
    auto lost = std::make_shared<OnlineGameModeInfo>(*map);
    lost->isRevavIzodaroRoom = false;  // pretends that the server for games on this map can't be reached
    map = std::move(lost);
  }
  Open(MapType::Hokm).StartPresentMap();
  PopupManager::instance->OnSubmit(true);
  EXPECT_THAT(house.entered, testing::ElementsAre("Sahand"));
}

TEST_F(OnlineLobby, AListOpensWhereOneGameCostsLittleOfWhatThePlayerHas) {
  Economy::SetLevel(50);
  // The player could pay for the dearest map, but 1,000 of 1,050 tickets is about 95 percent of
  // what they have. The 50 for Damavand is about 5 percent.
  Economy::SetTicket(1050);
  Preferences::SetInt("hokm_tutorial", 1);
  Open(MapType::Hokm).StartPresentMap();
  PopupManager::instance->OnSubmit(true);
  EXPECT_THAT(house.entered, testing::ElementsAre("Damavand")) << "which costs 50; the dearest one costs 1,000";
}

TEST_F(OnlineLobby, AListOpensAtTheCheapestMapIfEachCostsMuchOfWhatThePlayerHas) {
  Economy::SetLevel(50);
  Economy::SetCoin(0);
  // Even the cheapest map takes 20 of 110 tickets, about 18 percent, which no longer counts as
  // little. The list then falls back to the lowest fee and not to the dearest map within reach.
  Economy::SetTicket(110);
  Open(MapType::HokmThree).StartPresentMap();
  TutorialManager::instance->decline->Get<Button>().OnTap({});
  PopupManager::instance->OnSubmit(true);
  EXPECT_THAT(house.entered, testing::ElementsAre("Alps")) << "which costs 20; the dearest one they can pay costs 100";
}

TEST_F(OnlineLobby, TheStartKeyLeadsToRoomsOnlyWhereOneTalks) {
  // This refers to a field of the OnlineMaps that the first Open() returned. The test relies on
  // the same object showing the second game, too.
  const Ref<Translation>& words = Open(MapType::ZoruZada).startWords;
  EXPECT_EQ(words->en, "See the rooms");
  Open(MapType::Hokm);
  EXPECT_EQ(words->en, "Start");
}

TEST_F(OnlineLobby, AClosedMapOrALevelTooLowIsRefused) {
  // A copy, so that the changes below don't reach the catalogue.
  auto map = std::make_shared<OnlineGameModeInfo>(*MapCatalogue::FindOnlineMap("Sahand"));
  map->ignoreVip = true;  // lets players without a VIP membership play on this map, too
  Preferences::SetInt("hokm_tutorial", 1);
  OnlineGameMode& card = Card(map);
  // The obstacles come one at a time: a closed map, then a level one too high, then a bad
  // connection. Each attempt has to fail for its own reason, so the previous obstacle is removed
  // before the next attempt.
  map->active = 0;
  card.CheckUserEnter();
  map->active = 1;
  map->lvlNeed = 2;
  card.CheckUserEnter();
  card.SetDisableCoverReason(OnlineGameMode::DisableReasonType::LowConnection, false);
  map->lvlNeed = 1;
  card.CheckUserEnter();
  EXPECT_TRUE(house.entered.empty());
  // Passing true lifts this reason again, and the same card lets the player in without being built
  // anew.
  card.SetDisableCoverReason(OnlineGameMode::DisableReasonType::LowConnection, true);
  card.CheckUserEnter();
  EXPECT_EQ(house.entered.size(), 1u);
}

TEST_F(OnlineLobby, AMapThatWasLeftCoolsDownFirst) {
  Preferences::SetInt("hokm_tutorial", 1);
  OnlineDoor::coolsUntil["LavizanPark"] =
      // The player has just left a table of this kind, so they must wait five seconds before they can enter one again.
      Time::SinceStart() + 5;
  OnlineMaps& maps = Open(MapType::Hokm);
  maps.StartPresentMap();
  EXPECT_FALSE(PopupManager::instance->popUp->IsShown());
  // Open() has already taken 1.5 seconds, so the first attempt falls into the five seconds of
  // waiting. Four more make 5.5, just past the end.
  Run(4);
  maps.StartPresentMap();
  EXPECT_TRUE(PopupManager::instance->popUp->IsShown());
}

TEST_F(OnlineLobby, AShortcutLeadsRightIntoADuel) {
  Economy::SetLevel(2);
  CategoryManager::instance->GotoDuelMap();
  Run(0.5);
  // Nothing is submitted or declined here: the shortcut has to enter without any question.
  EXPECT_THAT(house.entered, testing::ElementsAre("GlobalDuelV2"));
}

TEST_F(OnlineLobby, OnlyWhoHasTheRulesOfTheTableMayJoinIt) {
  Preferences::SetString("appConfig", R"({"data": "{\"uno_version\": \"2\", \"clan_version\": \"2\"}"})");
  // The scene isn't loaded again, so the new configuration has to be read by hand.
  GameSettings::Read();
  for (const char* id : {"UNO", "GlobalDuelV2", "Sahand"}) {
    auto map = std::make_shared<OnlineGameModeInfo>(*MapCatalogue::FindOnlineMap(id));
    // Takes the level out of the way, so that UNO and the duel can't be refused for it.
    map->lvlNeed = 1;
    Card(map).NewStartMap();
  }
  EXPECT_THAT(house.entered, testing::ElementsAre("Sahand"));
}

TEST_F(OnlineLobby, VipIsOfferedOnceOnTheWayToItsMaps) {
  auto map = std::make_shared<OnlineGameModeInfo>(*MapCatalogue::FindOnlineMap("LavizanPark"));
  map->vip = true;
  Preferences::SetInt("hokm_tutorial", 1);
  OnlineGameMode& card = Card(map);
  card.CheckUserEnter();
  EXPECT_TRUE(PopupManager::instance->popUp->IsShown() && house.entered.empty());
  // Accepting the offer opens the VIP panel instead of the table. The next attempt enters
  // directly, even though the player hasn't become a VIP.
  PopupManager::instance->OnSubmit(true);
  EXPECT_TRUE(VipPanel::instance->IsShown() && house.entered.empty()) << "the player looks at VIP first";
  card.CheckUserEnter();
  EXPECT_EQ(house.entered.size(), 1u);
}

TEST_F(OnlineLobby, ACustomMapShowsItsBounds) {
  auto map = std::make_shared<OnlineGameModeInfo>(*MapCatalogue::FindOnlineMap("Sahand"));
  map->isCustom = true;
  map->rewardPercentage = 20;
  // The larger values come first, so the card can't just take the first entry as the lower bound
  // and the last as the upper one.
  map->customOnlineGameModeInfos = {{.rounds = 7, .minFee = 300, .maxFee = 500, .playersCount = 6},
                                    {.rounds = 3, .minFee = 100, .maxFee = 200, .playersCount = 2}};
  const OnlineGameMode& card = Card(map);
  // The reward is the fee plus 20 percent: 100 becomes 120 and 500 becomes 600.
  EXPECT_EQ(card.coinReward->text, "120-600");
  EXPECT_EQ(card.winCondition->text, "3-7");
  EXPECT_EQ(card.playersCount->en, "2 to 6 players");
  // A multiplier takes the place of the percentage for its own entry only: 500 times 5 is 2,500,
  // while the lower bound of 120 still comes from the other entry.
  map->customOnlineGameModeInfos[0].rewardMultiplier = 5;
  EXPECT_EQ(Card(map).coinReward->text, "120-2,500");
}

TEST_F(OnlineLobby, AMapWithoutAFeeSaysSoInEitherLanguage) {
  auto map = std::make_shared<OnlineGameModeInfo>(*MapCatalogue::FindOnlineMap("Sahand"));
  map->pay = 0;
  const OnlineGameMode& card = Card(map);
  EXPECT_EQ(card.fee->text, "رایگان");
  // The card isn't built again, so a text that is already shown has to follow the language.
  SetLanguage(Language::English);
  EXPECT_EQ(card.fee->text, "Free");
  // Leaves the language as the test found it.
  SetLanguage(Language::Persian);
}

TEST_F(OnlineLobby, TheColourOfThePingTellsHowGoodTheLinkIs) {
  CategoryManager::instance->PlayOnline();
  Run(1);
  Color last = {};
  // 800 and 801 lie on either side of a limit, and 400 falls into a better range than 800, so
  // three different colours are expected.
  for (const int milliseconds : {400, 800, 801}) {
    // The label with the delay to the server appears as soon as the first delay was measured.
    for (int i = 0; i < 2; ++i) OnlineDoor::pinged.Invoke(milliseconds);
    const Text& shown = World::Get().ActiveScene().Get("pingObj/number").Get<Text>();
    EXPECT_EQ(shown.text, std::to_string(milliseconds));
    // Keeps the new colour for the next round and compares it with the one before. The first round
    // only compares with an empty colour.
    EXPECT_NE(std::exchange(last, shown.color), shown.color);
  }
  // A negative delay means that there is no measurement. The label shows dots but stays visible.
  OnlineDoor::pinged.Invoke(-1);
  EXPECT_EQ(World::Get().ActiveScene().Get("pingObj/number").Get<Text>().text, "...");
  EXPECT_TRUE(World::Get().ActiveScene().Get("pingObj").IsShown());
}

TEST_F(OnlineLobby, AMapPromisesCupsOnceTheyCount) {
  OnlineGameMode& card = Card(MapCatalogue::FindOnlineMap("LavizanPark"));
  EXPECT_FALSE(card.cupObj->IsActive());
  Economy::SetLevel(5);
  // The card doesn't have to notice the new level by itself; ShowState() brings it up to date.
  card.ShowState();
  EXPECT_TRUE(card.cupObj->IsActive());
}

TEST_F(OnlineLobby, TilesTellWhyTheyCantBeOpened) {
  CategoryItem& tile = Instantiate("main/game-tile", &Ui().GetObject()).Get<CategoryItem>();
  // Sets all that a tile depends on, so no round relies on what the previous one left, and each
  // tile needs level 10.
  const auto refresh = [&](CategoryModel model, bool hasMaps, int level) {
    tile.model = std::move(model);
    tile.hasMaps = hasMaps;
    tile.levelNeed = 10;
    tile.Refresh(level);
  };
  // A game that is still to come is shown even without maps, but no level opens it, not even 99.
  refresh({.isComingSoon = true}, false, 9);
  EXPECT_TRUE(tile.GetObject().IsActive() && tile.covers[CategoryItem::ComingSoon]->IsActive() && !tile.CanOpen(99));
  // One level short of 10, the tile is covered and names the level. CanOpen() judges the level it
  // is given, so 10 passes although the tile was refreshed for 9.
  refresh({.isActive = true, .isEnable = true}, true, 9);
  EXPECT_TRUE(tile.covers[CategoryItem::LevelNeed]->IsActive() && tile.levelNeedText->text == "10");
  EXPECT_TRUE(!tile.texts->IsActive() && tile.CanOpen(10));
  refresh({.isActive = true, .isEnable = true}, false, 99);
  EXPECT_FALSE(tile.GetObject().IsActive()) << "a game without maps";
}

TEST_F(OnlineLobby, TilesShowThePictureOfTheLanguage) {
  CategoryItem& tile = Instantiate("main/game-tile", &Ui().GetObject()).Get<CategoryItem>();
  const Picture persian = Picture::Named("icons/coin"), english = Picture::Named("icons/gift");
  tile.Init(1, {.id = "Hokm", .iconEn = english, .iconFa = persian});
  EXPECT_EQ(tile.iconImage->picture, persian);
  SetLanguage(Language::English);
  // The tile has to keep both pictures from Init(), as only the language changes here.
  EXPECT_EQ(tile.iconImage->picture, english);
  SetLanguage(Language::Persian);
}

}  // namespace
}  // namespace veloria
