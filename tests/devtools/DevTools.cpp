/*
 * Runs the developer tools in their own scenes and checks their results. One test swaps cards
 * between hands, has wrong entries refused and stores a deal, and the other works out prizes and
 * lists particles. The fixture gives the application a temporary data folder before the world is
 * set up.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "devtools/FindAllParticles.h"
#include "devtools/TestPredictCupReward.h"
#include "devtools/TestShuffledCard.h"
#include "engine/draw/Group.h"
#include "engine/draw/Particles.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "games/cardtable/PreparedDeals.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class DevToolsTest : public WorldTest {
 protected:
  void SetUp() override {
    // mkdtemp replaces the X's in place, so the pattern has to be a writable array.
    char pattern[] = "/tmp/veloria-devtools-XXXXXX";
    folder = mkdtemp(pattern);
    Application::Start({.dataFolder = folder, .isDebug = true});
    UseSceneFiles(world);
    WorldTest::SetUp();
  }
  void TearDown() override {
    // The world is torn down first, so that its folder still exists while it closes.
    WorldTest::TearDown();
    std::filesystem::remove_all(folder);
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
  // This is a copy, because the taps below change the current deal.
  const rules::DeckOrder before = tool.Current().cardsIndex;
  const auto tap = [&](int seat) { tool.hands[seat]->FindBelow<TestCard>()->cardBtn->tap.Invoke(); };
  const int first = tool.hands[0]->FindBelow<TestCard>()->index, second = tool.hands[2]->FindBelow<TestCard>()->index;
  // The first tap picks a card and the second one exchanges it with a card of another seat. Seat 1
  // must keep its hand.
  tap(0);
  tap(2);
  Step(10);
  const rules::DeckOrder& after = tool.Current().cardsIndex;
  EXPECT_THAT(rules::HandOf(after, 0), testing::Contains(second));
  EXPECT_THAT(rules::HandOf(after, 2), testing::Contains(first));
  EXPECT_EQ(rules::HandOf(after, 1), rules::HandOf(before, 1));

  // Both values lie just outside the range of 0 to 100. Each leaves one complaint, and the index 0
  // adds the third.
  for (const char* chance : {"101", "-1"}) {
    tool.chanceInput->SetText(chance);
    tool.SaveShuffle();
  }
  tool.indexInput->SetText("0");
  tool.ShowShuffle();
  EXPECT_THAT(complaints,
              ElementsAre(HasSubstr("Invalid Chance"), HasSubstr("Invalid Chance"), HasSubstr("Invalid Index,Err: ")));

  // Those of the games at home are dealt from now on.
  tool.type[1]->Set(true);
  tool.chanceInput->SetText("40");
  tool.SaveShuffle();
  ASSERT_EQ(PreparedDeals().size(), 1u);
  EXPECT_EQ(PreparedDeals()[0].cardsIndex, after);
  EXPECT_EQ(PreparedDeals()[0].chance, 40);
  // A new shuffle replaces the current deal, so the comparison below holds only if ShowShuffle
  // brings the stored one back. The index is still the 0 entered above, which now leads to a deal.
  tool.CreateNewShuffle(false);
  tool.ShowShuffle();
  EXPECT_EQ(tool.Current().cardsIndex, PreparedDeals()[0].cardsIndex);
}

TEST_F(DevToolsTest, PrizesOfGuessesAreWorkedOut) {
  auto& tool = Open<TestPredictCupReward>("gallery-trials");
  tool.SetRewardTest();
  EXPECT_THAT(tool.cupRewardList, ElementsAre(48, 48, 48, 48));
  tool.divide->SetText("5");
  tool.SetRewardTest();
  EXPECT_THAT(tool.cupRewardList, ElementsAre(9, 9, 9, 9));
  // A divisor of 0 must empty the list, not leave the prizes of the previous run in it.
  tool.divide->SetText("0");
  tool.SetRewardTest();
  EXPECT_TRUE(tool.cupRewardList.empty());

  world.Find("tools")->FindBelow<FindAllParticles>()->Get();
  // The name of the layer is compared letter by letter, in just this spelling.
  EXPECT_EQ(world.Find("particles")->FindBelow<Particles>()->GetObject().Get<SortingLayer>().layer, "WaitnigPlayer");
}

}  // namespace
}  // namespace veloria
