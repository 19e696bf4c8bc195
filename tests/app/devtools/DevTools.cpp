/*
 * Runs the developers' tools in their own scenes and checks what they show, refuse and save. One
 * tool writes into the game's settings, so each test works on a temporary folder of assets that is
 * deleted afterwards. `SetUp` must start the application with that folder before the world is set
 * up, and `Open` then loads a scene and returns its tool.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "app/devtools/FindAllParticles.h"
#include "app/devtools/TestPredictCupReward.h"
#include "app/devtools/TestShuffledCard.h"
#include "engine/draw/Group.h"
#include "engine/draw/Particles.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "games/table/cards/PreparedDeals.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class DevToolsTest : public WorldTest {
 protected:
  void SetUp() override {
    // `mkdtemp` writes the final name into this array, so it can't be a constant string.
    char pattern[] = "/tmp/veloria-devtools-XXXXXX";
    folder = mkdtemp(pattern);
    // `CopyAssets` runs before this start, as one of its arguments, and so still reads the
    // original assets.
    Application::Start({.dataFolder = folder, .assetsFolder = CopyAssets(folder + "/assets"), .isDebug = true});
    UseSceneFiles(world);
    WorldTest::SetUp();
  }
  void TearDown() override {
    WorldTest::TearDown();
    // This deletes the links themselves and doesn't follow them, so the original assets stay.
    std::filesystem::remove_all(folder);
  }

  // Makes a folder of game assets for the tests. The files that the developers' tools change are copied, and the others
  // are only linked.
  static std::string CopyAssets(const std::string& copy) {
    // Names no assets folder, so that the loop doesn't read the copy of an earlier test, which is
    // deleted by now.
    Application::Start({.dataFolder = copy});
    std::filesystem::create_directories(copy);
    for (const auto& entry : std::filesystem::directory_iterator(Application::AssetsFolder())) {
      const std::filesystem::path place = copy / entry.path().filename();
      if (entry.path().filename() == "settings") {
        std::filesystem::copy(entry, place);
      } else {
        std::filesystem::create_symlink(entry, place);
      }
    }
    return copy;
  }

  template <typename Tool>
  Tool& Open(const char* scene) {
    world.LoadScene(scene);
    Step(10);
    return *world.Find("tools")->FindBelow<Tool>();
  }

  Input input{world};
  std::string folder;
};

TEST_F(DevToolsTest, DealsAreChangedAndKept) {
  auto& tool = Open<TestShuffledCard>("gallery-deals");
  // A copy, because the taps change the deal inside the tool.
  const rules::DeckOrder before = tool.Current().cardsIndex;
  const auto tap = [&](int seat) { tool.hands[seat]->FindBelow<TestCard>()->cardBtn->tap.Invoke(); };
  const int first = tool.hands[0]->FindBelow<TestCard>()->index, second = tool.hands[2]->FindBelow<TestCard>()->index;
  tap(0);
  // The second tap swaps the two chosen cards. The hand of seat 1 must stay as it was.
  tap(2);
  Step(10);
  const rules::DeckOrder& after = tool.Current().cardsIndex;
  EXPECT_THAT(rules::HandOf(after, 0), testing::Contains(second));
  EXPECT_THAT(rules::HandOf(after, 2), testing::Contains(first));
  EXPECT_EQ(rules::HandOf(after, 1), rules::HandOf(before, 1));

  // Both values lie just outside 0 to 100.
  for (const char* chance : {"101", "-1"}) {
    tool.chanceInput->SetText(chance);
    tool.SaveShuffle();
  }
  tool.indexInput->SetText("0");
  tool.ShowShuffle();
  EXPECT_THAT(complaints,
              ElementsAre(HasSubstr("Invalid Chance"), HasSubstr("Invalid Chance"), HasSubstr("Invalid Index,Err: ")));

  // Developers can save hands of cards with a tool of the game. Offline games then use these hands together with those
  // that are part of the game.
  const std::vector<rules::PreparedDeal> known = PreparedDeals();
  ASSERT_FALSE(known.empty());
  // With this toggle set, the tool shows a prepared deal, here the first one.
  tool.type[1]->Set(true);
  tool.ShowShuffle();
  EXPECT_EQ(tool.Current().cardsIndex, known[0].cardsIndex);
  tool.chanceInput->SetText("40");
  tool.SaveShuffle();
  ASSERT_EQ(PreparedDeals().size(), known.size() + 1);
  const Json kept = ReadAsset("settings/OfflineShuffleCards.json");
  ASSERT_EQ(kept.Size(), known.size() + 1);
  // The saved deal goes to the end of the list, with the new chance and the cards of entry 0.
  EXPECT_EQ(kept[known.size()]["chance"].As<int>(), 40);
  EXPECT_EQ(kept[known.size()]["cardsIndex"], kept[0]["cardsIndex"]);
}

TEST_F(DevToolsTest, PrizesOfGuessesAreWorkedOut) {
  auto& tool = Open<TestPredictCupReward>("gallery-trials");
  tool.SetRewardTest();
  EXPECT_THAT(tool.cupRewardList, ElementsAre(48, 48, 48, 48));
  tool.divide->SetText("5");
  tool.SetRewardTest();
  EXPECT_THAT(tool.cupRewardList, ElementsAre(9, 9, 9, 9));
  tool.divide->SetText("0");
  tool.SetRewardTest();
  // Dividing by 0 must leave no prizes, not even the 9s from the run before.
  EXPECT_TRUE(tool.cupRewardList.empty());

  world.Find("tools")->FindBelow<FindAllParticles>()->Get();
  EXPECT_EQ(world.Find("particles")->FindBelow<Particles>()->GetObject().Get<SortingLayer>().layer, "WaitnigPlayer");
}

}  // namespace
}  // namespace veloria
