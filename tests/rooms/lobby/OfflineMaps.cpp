/*
 * Checks the offline maps of the lobby against the real main scene: which records the stored
 * configuration leaves in MapCatalogue, which card the list opens at, what stands between a tap
 * and a game, and how the list scrolls. Serve() writes a configuration into the preferences and
 * loads the scene again, so pointers and references to cards have to be fetched after it. Tests
 * that don't call it work with the maps that the game ships. Scrolling takes game time, so the
 * tests let the scene run before they look at the result.
 */
#include "rooms/lobby/OfflineMaps.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "games/maps/MapCatalogue.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/CategoryManager.h"
#include "rooms/lobby/OfflineGameMode.h"
#include "tests/MainScene.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"

namespace veloria {
namespace {

class OfflineMapsTest : public MainScene {
 protected:
  // Starts the game again. `steps` describes the offline maps that its configuration contains.
  void Serve(const std::string& steps) {
    const std::string records = R"([{"name":"offline_maps_data","steps":[)" + steps + "]}]";
    // `game_data` holds JSON as text inside JSON. Write() escapes the quotes of the records, which
    // is why callers can pass plain JSON steps.
    Preferences::SetString("appConfig", Json(Json::Record{{"data", "{}"}, {"game_data", records}}).Write());
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }
  // Reads the catalogue and not the cards, so it shows the order of the records even while no card
  // is visible.
  static std::vector<std::string> Ids() {
    std::vector<std::string> ids;
    for (const OfflineMapRecord& map : MapCatalogue::offlineGameModeInfo) ids.push_back(map->id);
    return ids;
  }
};

TEST_F(OfflineMapsTest, AreThereWithoutAnyConfiguration) {
  EXPECT_GT(OfflineMaps::instance->offlineGameMode.size(), 10u);
  EXPECT_EQ(MapCatalogue::offlineGameModeInfo.at(1)->name.en, "Isfahan");
}

TEST_F(OfflineMapsTest, FollowTheOrderOfTheConfigurationAndKeepWhatItDoesNotName) {
  // Three steps go in and two maps come out: "EGYPT_2" ends up as the map EGYPT, and "atlantis"
  // matches none and is dropped. Shipped maps without a step, such as Isfahan, are gone as well.
  Serve(R"({"name":"EGYPT_2","price":"7","win_conditions":[{"item":"vip_m","item_count":"1"},
             {"item":"description_en","item_count":"Well-known"},{"item":"description_fa","item_count":"مشهور"}]},
           {"name":"atlantis","price":"1"},
           {"name":"dubai","price":"100","rewards":[{"item":"coin","item_count":"5"}]})");
  EXPECT_THAT(Ids(), testing::ElementsAre("EGYPT", "dubai"));
  const OfflineGameModeInfo& egypt = *MapCatalogue::offlineGameModeInfo[0];
  // The fee of 7 comes from the step. The name Cairo and level 9 appear nowhere in it, so they
  // must survive from the shipped record.
  EXPECT_TRUE(egypt.pay == 7 && egypt.vip && egypt.vipm && egypt.name.en == "Cairo" && egypt.lvlNeed == 9);
  EXPECT_EQ(egypt.description.en, "Well-known");
  EXPECT_EQ(egypt.particle, "dust");
  EXPECT_EQ(MapCatalogue::offlineGameModeInfo[1]->reward, 5);
  // The index counts the maps that were kept, not the steps: dubai is the third step but gets
  // index 1, because atlantis was dropped.
  EXPECT_EQ(MapCatalogue::offlineGameModeInfo[1]->index, 1);
}

TEST_F(OfflineMapsTest, AnUnreadableStepLeavesTheShippedOrder) {
  const std::vector<std::string> shipped = Ids();
  // The last part of "1-2-x" is no number. One such value has to discard the whole configuration;
  // otherwise dubai alone would be left.
  Serve(R"({"name":"dubai","price":"1","win_conditions":[{"item":"include_chances","item_count":"1-2-x"}]})");
  EXPECT_EQ(Ids(), shipped);
  EXPECT_FALSE(OfflineMaps::instance->offlineGameMode.empty());
}

TEST_F(OfflineMapsTest, AFeeThatIsTooHighIsRed) {
  const OfflineGameMode& card = *OfflineMaps::instance->offlineGameMode.at(1);
  // One coin less than the fee and then exactly the fee, so the test covers both sides of the
  // limit: a player who has just enough may pay.
  Economy::SetCoin(card.info->pay - 1);
  OfflineMaps::instance->MapActivate();
  // Copied, not referenced, because the next MapActivate() paints the same text again.
  const Color red = card.fee->color;
  Economy::SetCoin(card.info->pay);
  OfflineMaps::instance->MapActivate();
  EXPECT_LT(red.g, 0.6f);
  EXPECT_GT(card.fee->color.g, 0.9f);
}

TEST_F(OfflineMapsTest, TheListOpensAtTheLastMapThatCostsLittleByThenOrAtTheOneToWhichSomethingLed) {
  // Opens the panel as a player would, and returns the id of the map at which the list then
  // stands.
  const auto present = [this] {
    Ui().OpenPanel(Ui().gameMode);
    Run(0.1);
    return OfflineMaps::instance->offlineGameMode.at(OfflineMaps::instance->snapScrollHelper->ActiveIndex())->info->id;
  };
  Economy::SetLevel(4);
  // The player gets more coins while the game is running; this must not scroll the list of maps.
  Economy::SetCoin(3000);
  EXPECT_EQ(present(), "dubai");
  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  // Chooses a map before the panel is open. Opening it in present() must not replace this choice
  // by the map that suits the player's coins.
  CategoryManager::instance->GotoOfflineMap(MapType::Hokm, 1);
  EXPECT_EQ(present(), OfflineMaps::instance->offlineGameMode.at(1)->info->id);
}

TEST_F(OfflineMapsTest, AGameWithoutPrizeAsksFirst) {
  Serve(R"({"name":"dubai","price":"0","rewards":[{"item":"coin","item_count":"0"}],
            "win_conditions":[{"item":"lvlUnlock","item_count":"1"},{"item":"active","item_count":"0"}]})");
  Preferences::SetInt("hokm_tutorial", 1);
  Ui().OpenPanel(Ui().gameMode);
  // The refusal comes in two stages. The tap only opens the question, without an error yet, and
  // the closed map is reported after the player has accepted.
  OfflineMaps::instance->offlineGameMode.at(0)->CheckUserEnter();
  EXPECT_TRUE(OfflineMaps::instance->enterMapPopUp->IsShown());
  EXPECT_FALSE(Ui().errorPanel->IsShown());
  OfflineMaps::instance->AcceptMapEnter();
  Run(0.1);
  EXPECT_TRUE(Ui().errorPanel->IsShown()) << "the closed map tells that it is closed";
  // The flag is static and so shared by all cards. A start that was refused has to leave it set.
  EXPECT_TRUE(OfflineGameMode::CanOpenMap);
}

TEST_F(OfflineMapsTest, NoWayLeadsIntoAClosedGame) {
  CategoryManager& lobby = *CategoryManager::instance;
  CategoryItem& closed = *lobby.offlineCategoryItems.back();
  closed.model.isActive = false;
  const int open = OfflineMaps::instance->snapScrollHelper->index;
  // If the list already stood at the closed game, an unchanged index would prove nothing.
  ASSERT_NE(open, closed.categoryIndex);
  lobby.GotoOfflineMap(closed.model.categoryType, 0);
  EXPECT_EQ(OfflineMaps::instance->snapScrollHelper->index, open);
  EXPECT_TRUE(Ui().errorPanel->IsShown()) << "the player reads why";
}

TEST_F(OfflineMapsTest, OnlyThePictureInTheMiddleMoves) {
  Economy::SetLevel(40);
  Ui().OpenPanel(Ui().gameMode);
  SnapScrollHelper& list = *OfflineMaps::instance->snapScrollHelper;
  // The second round matters most: the effects of card 4, which played in the first round, must
  // have stopped when card 1 is in the middle.
  for (const int index : {4, 1}) {
    list.StartRoutine(list.GoToMap(index, true));
    Run(3);
    for (const auto& card : OfflineMaps::instance->offlineGameMode) {
      if (!card->IsShown()) continue;
      // The list knows its children as plain objects, so the card in the middle is found by
      // comparing addresses.
      const bool isPresent = &card->GetObject() == list.children[static_cast<std::size_t>(index)].Get();
      for (const Particles* effect : card->mapImage->GetObject().AllBelow<Particles>()) {
        EXPECT_EQ(effect->IsPlaying(), isPresent) << card->info->id;
      }
    }
  }
}

TEST_F(OfflineMapsTest, ACodedScrollRunsOnceAndOnlyWhenItMay) {
  Ui().OpenPanel(Ui().gameMode);
  SnapScrollHelper& list = *OfflineMaps::instance->snapScrollHelper;
  // Scrolls by code, waits until the movement is over, and returns where the list stands then.
  const auto goTo = [&](int index, bool canSnap) {
    list.StartRoutine(list.GoToMap(index, canSnap));
    Run(3);
    return list.ActiveIndex();
  };
  const int first = list.ActiveIndex();
  // Without permission to snap, the request must leave the list where it was.
  EXPECT_EQ(goTo(4, false), first);
  EXPECT_EQ(goTo(4, true), 4);
  EXPECT_NEAR(list.DistanceFromSnapTarget(*list.children[4]), 0, 0.1);
  // The neighbour of the card in the middle is drawn smaller, at 0.84 of its size.
  EXPECT_NEAR(list.children[5]->LocalScale().x, 0.84, 0.01);
  // This index is one past the last child. It leads to the first map, which is also where the
  // wheel test below starts.
  EXPECT_EQ(goTo(static_cast<int>(list.children.size()), true), 0);

  // One notch of the mouse wheel moves the list of offline tables to the next or the previous one.
  for (const float notch : {-1.0f, -1.0f, -1.0f, 1.0f}) {
    // A negative notch leads to the next map. From 0, three of them lead to 3, and the positive
    // one leads back to 2. They come only 0.05 seconds apart, so none may get lost while the list
    // still moves.
    list.scrollRect->OnWheel({.delta = {0, notch}});
    Run(0.05);
  }
  Run(1);
  EXPECT_EQ(list.ActiveIndex(), 2);
  EXPECT_NEAR(list.DistanceFromSnapTarget(*list.children[2]), 0, 0.1);
}

}  // namespace
}  // namespace veloria
