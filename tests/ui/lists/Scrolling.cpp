/*
 * Drives the scrolling helpers with a made-up finger or by direct calls, and reads where the
 * content ends up. Movements take several steps, so a test waits for them before it compares,
 * except where it wants to see the state in between. Most of the expected numbers follow from the
 * sizes in the scene: an offset is the distance of an item from the start of its content, less
 * half the view. The focus tests share one scene and a helper that runs a routine to its end.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "tests/ui/lists/Fixture.h"
#include "ui/lists/scrolling/CustomScroller.h"
#include "ui/lists/scrolling/InvisibleSlider.h"
#include "ui/lists/scrolling/PageTurner.h"
#include "ui/lists/scrolling/ScaleScrollerItem.h"
#include "ui/lists/scrolling/ScrollRectUtil.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using Kind = RawInput::Kind;

using ScrollingTest = ListTest;

TEST_F(ScrollingTest, ADragMovesTheViewThatCanFollowIt) {
  Object& root = Build(R"(<scroll name="pager" size="400 400" horizontal="true" vertical="false">
      <group name="content" size="1200 400">
        <scroll name="list" size="400 400" dock="right"><group name="content" size="400 1000"/></scroll>
      </group></scroll>)");
  auto& pager = root.Get("pager").Get<ScrollRect>();
  auto& list = root.Get("list").Get<ScrollRect>();
  std::string told;
  list.onBeginDrag.Add([&] { told += "list "; });
  pager.onEndDrag.Add([&] { told += "pager "; });
  const auto drag = [&](Vec2 to) {
    Drag({0, 0}, to);
    // Reads both places while the finger is still down, because the content may move on during the
    // steps after the release.
    const Vec2 moved{pager.content->AnchoredPosition().x, list.content->AnchoredPosition().y};
    Hear(Kind::PointerUp, to);
    Step(30);
    return moved;
  };
  // The finger moves further down than sideways, so the inner list takes the whole drag and the
  // pager doesn't move at all.
  EXPECT_EQ(drag({20, 60}), Vec2(0, 60));
  EXPECT_EQ(told, "list ");
  const Vec2 sideways = drag({100, 20});
  EXPECT_EQ(sideways.x, 100);
  // The second drag goes mainly sideways. The list around takes it, and the inner one isn't told
  // of a beginning.
  EXPECT_EQ(told, "list pager ");
}

class FocusTest : public ScrollingTest {
 protected:
  void SetUp() override {
    ScrollingTest::SetUp();
    root = &Build(R"(<scroll name="view" size="200 400"><group name="content" size="200 2000">
        <group name="first" at="0 0" size="200 100"/><group name="middle" at="0 950" size="200 100"/>
        <group name="later" at="0 1450" size="200 100"/></group></scroll>
        <group name="center" size="10"/>)");
    view = root->Get("view").Get<ScrollRect>();
  }
  float Run(Routine routine) {
    const RoutineHandle handle = view->StartRoutine(std::move(routine));
    // Gives up after 50 steps, so a routine that never ends fails the test instead of blocking it.
    for (int i = 0; i < 50 && handle.IsRunning(); ++i) Step();
    EXPECT_FALSE(handle.IsRunning());
    return view->content->AnchoredPosition().y;
  }
  Object* root = nullptr;
  Ref<ScrollRect> view;
};

TEST_F(FocusTest, AnItemComesIntoTheMiddleButNeverBeyondTheEnds) {
  const Object& middle = root->Get("middle");
  ScrollRectUtil::FocusOnItem(*view, middle);
  // The middle of the item is 1000 units below the start of the content, and half the view is 200,
  // which leaves 800.
  EXPECT_FLOAT_EQ(view->content->AnchoredPosition().y, 800);
  ScrollRectUtil::FocusOnItem(*view, root->Get("first"));
  // The first item would need an offset of 50 - 200 = -150, so the view stops at the start.
  EXPECT_FLOAT_EQ(view->content->AnchoredPosition().y, 0);
  // 1450 + 50 - 200 = 1300, which is still within the 1600 units that the content can scroll.
  EXPECT_FLOAT_EQ(Run(ScrollRectUtil::FocusOnItemCoroutine(view, root->Get("later"), 3)), 1300);
  view->content->SetSize({200, 300});
  // Content of 300 units in a view of 400 has nowhere to scroll, so the current position comes
  // back unchanged.
  EXPECT_EQ(ScrollRectUtil::CalculateFocusedScrollPosition(*view, Vec2{0, 0}), view->NormalizedPosition());
}

TEST_F(FocusTest, RoutinesEndOnTheirTarget) {
  int done = 0;
  const auto onDone = [&] { ++done; };
  const Ref<Object> center = root->Get("center");
  const Ref<Object> later = root->Get("later");
  // Each routine must start from the top again; otherwise it would already stand on its target and
  // prove nothing.
  const auto rewind = [&] { view->content->SetAnchoredPosition({}); };
  EXPECT_FLOAT_EQ(Run(ScrollRectUtil::IEVerticalScrollToTransformTarget(view, later, center, 0.5f, {}, onDone)), 1300);
  rewind();
  EXPECT_FLOAT_EQ(Run(ScrollRectUtil::IEVerticalFocusAtTransformTargetWithCenter(view, later, center, onDone)), 1300);
  rewind();
  const Curve curve(Curve::Ease::InOut);
  EXPECT_FLOAT_EQ(Run(ScrollRectUtil::IEVerticalScrollToTransformTarget(view, later, 0.5f, curve, 0.2f, onDone)), 1300);
  // Each of the three routines reports its end exactly once.
  EXPECT_EQ(done, 3);
}

TEST_F(ScrollingTest, AnInvisibleSliderFollowsTheFingerAndReturns) {
  Object& root = Build(R"(<group name="area" size="600"><TouchArea/><InvisibleSlider/></group>)");
  auto& slider = root.Get("area").Get<InvisibleSlider>();
  Vec2 told;
  slider.InitializeSlider({0.5f, 0.25f}, [&](Vec2 value) { told = value; });
  Drag({0, 0}, {20, 0});
  Hear(Kind::PointerMove, {30, 0});
  Step();
  EXPECT_TRUE(slider.IsDragging());
  // The first movement of the finger only begins the drag, and doesn't change the slider's value yet.
  EXPECT_EQ(slider.Value(), Vec2(0.5f, 0.25f));
  Hear(Kind::PointerMove, {130, -100});
  Step();
  // Only the way from (30, 0) counts, which is 100 units in each direction. The finger moves down,
  // yet both values grow.
  EXPECT_FLOAT_EQ(told.x, 0.75f);
  EXPECT_FLOAT_EQ(told.y, 0.7f);
  Hear(Kind::PointerUp, {130, -100});
  Step(9);
  // The slider keeps its value for a while after the release: nine steps later it hasn't moved
  // yet, and eight steps after that it is back.
  EXPECT_FLOAT_EQ(told.y, 0.7f);
  Step(8);
  // The listener hears the two parts of the starting value in the opposite order to Value().
  EXPECT_EQ(told, Vec2(0.25f, 0.5f));
}

TEST_F(ScrollingTest, ItemsGrowTowardsTheMiddle) {
  // The second item starts at 315 and is 10 wide, so its middle is at 320, while the middle of the
  // strip is at 300.
  Object& root = Build(R"(<group name="strip" size="600 100">
      <ScaleScrollerItem scaleType="Horizontal" scale="2 2 2" middleObj="middle" scroller="items"/>
      <group name="middle" size="10"/>
      <group name="items"><group size="10"/><group size="10" at="315 45"/><group size="10" hidden="true"/></group>
      </group>)");
  Step();
  const Object& items = root.Get("items");
  EXPECT_EQ(items.Child(0).LocalScale().x, 2);
  // The second item of the list isn't in the middle but 20 units beside it, so it isn't enlarged.
  EXPECT_EQ(items.Child(1).LocalScale().x, 1);
  // The third item lies in the middle like the first, but it is hidden and so keeps its size.
  EXPECT_EQ(items.Child(2).LocalScale().x, 1);
}

TEST_F(ScrollingTest, PagesTurnByTheirKeysAndTellWhichOneIsInView) {
  Object& root = Build(R"(<group name="book" size="600 400"><PageTurner list="pages"/>
      <list name="pages" size="200 200" horizontal="true" vertical="false"><People/>
        <group name="cell" size="200" hidden="true"><PersonCell/><text name="about"/></group></list>
      <group name="turner"><button name="previous" size="88"/><button name="next" size="88"/>
        <row name="dots"><group name="star" size="10"/><group size="10"/><group size="10"/><group size="10"/></row>
        <text name="pageText" fa="" en=""/></group></group>)");
  root.Get("pages").Get<People>().LoadData({{"1"}, {"2"}, {"3"}});
  auto& turner = root.Get("book").Get<PageTurner>();
  const auto shown = [&] {
    // Gives the list time to arrive at the page before the turner is read.
    Step(5);
    const Object& star = *turner.star;
    // The star marks the current page by its place among the dots, so its index is the page number
    // less one.
    return std::tuple(turner.pageText->en, star.SiblingIndex(), turner.previous->interactable,
                      turner.next->interactable);
  };
  EXPECT_EQ(shown(), std::tuple("Page 1 of 3", 0, false, true));
  turner.Next();
  EXPECT_EQ(shown(), std::tuple("Page 2 of 3", 1, true, true));
  turner.Next();
  // This call goes beyond the last page and must change nothing.
  turner.Next();
  EXPECT_EQ(shown(), std::tuple("Page 3 of 3", 2, true, false));
  // Three pages need the star and two dots, so the fourth child is switched off.
  EXPECT_FALSE(turner.dots->Child(3).IsActive());
  turner.totalPage = 5;
  Step();
  // The row has room for four pages only. With five, it disappears as a whole rather than show a
  // wrong count.
  EXPECT_FALSE(turner.dots->IsActive());
  turner.totalPage = 1;
  root.Get("pages").Get<People>().LoadData({{"1"}});
  Step(2);
  EXPECT_FALSE(turner.turner->IsActive());
}

TEST_F(ScrollingTest, AStripGlidesToTheMarkerAtItsMiddle) {
  // The positions are read in threes, one for each marker: "a" belongs to (7, 0, 0) and "b" to (9,
  // 0, 0).
  Object& root = Build(R"(<group name="zero" size="10"/><group name="strip" size="100">
      <CustomScroller gameModesTransform="a b" gameModesPositions="7 0 0 9 0 0" zero="/root/zero" speed="8"/>
      <group name="a" size="10"/><group name="b" size="10"/></group>)");
  auto& scroller = root.Get("strip").Get<CustomScroller>();
  // The markers must be in place before the distances are measured. "b" is 1.4 units from the zero
  // point and "a" 1.6, so the strip glides to the position of "b".
  root.Get("a").SetLocalPosition({0, 1.6f});
  root.Get("b").SetLocalPosition({0, 1.4f});
  scroller.MakeDistances();
  EXPECT_EQ(scroller.targetName->name, "b");
  Step(10);
  EXPECT_NEAR(root.Get("strip").LocalPosition().x, 9, 0.01f);
}

}  // namespace
}  // namespace veloria
