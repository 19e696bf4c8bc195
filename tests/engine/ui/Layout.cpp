/*
 * Checks the places and sizes that rows, columns and grids give to their children. The fixture
 * creates an owner of 300 by 200, a test adds one layout and some children, and after a Step or
 * LayoutNow, Lines reads the result along one axis. Persian is the language at the start, so the
 * first child of a row stands at the right.
 */
#include "engine/ui/Layout.h"

#include "engine/draw/Text.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;

class LayoutTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    UseLayouts(world);
    owner.SetSize({300, 200});
  }
  void TearDown() override {
    // The language outlives a test, so a test that has chosen English must not leave it to the
    // next one.
    SetLanguage(Language::Persian);
    WorldTest::TearDown();
  }
  // A child that doesn't grow gets no LayoutItem, so the layouts are also tried with plain
  // objects.
  Object& AddChild(Vec2 size, float grow = 0) {
    Object& child = Object::Create("child", &owner);
    child.SetSize(size);
    if (grow > 0) child.Add<LayoutItem>().grow = grow;
    return child;
  }
  // Lists for each child of the layout its position and its size along one axis, measured from the left or from below.
  std::vector<std::pair<float, float>> Lines(Layout::Axis axis) {
    std::vector<std::pair<float, float>> lines;
    for (const auto& child : owner.Children()) {
      const Rect rect = child->WorldRect();
      const Rect outer = owner.WorldRect();
      lines.push_back(axis == Layout::X ? std::pair(rect.x - outer.x, rect.width)
                                        : std::pair(rect.y - outer.y, rect.height));
    }
    return lines;
  }

  // Created while the fixture is being constructed, after its base class and before SetUp gives it
  // a size.
  Object& owner = Object::Create("owner");
};

TEST_F(LayoutTest, ARowBeginsWhereReadingDoesAndSharesItsRoom) {
  Row& row = owner.Add<Row>();
  row.gap = 10;
  row.padding = {20, 5};
  AddChild({50, 40});
  AddChild({1, 40}, 1);
  AddChild({1, 40}, 4);
  Step();
  // Of 300, the padding takes 40, the gaps 20 and the first child 50. The other 190 are shared 1
  // to 4, which gives 38 and 152.
  EXPECT_THAT(Lines(Layout::X), ElementsAre(std::pair(230, 50), std::pair(182, 38), std::pair(20, 152)));
  EXPECT_THAT(Lines(Layout::Y), testing::Each(std::pair(80, 40)));
  // The wish counts the sizes from before the growing: 50 + 1 + 1, two gaps of 10 and twice the
  // padding of 20.
  EXPECT_EQ(row.Wish(Layout::X), 112) << "what has grown needs no more than before";
  SetLanguage(Language::English);
  Step();
  EXPECT_EQ(Lines(Layout::X)[0], std::pair(20.0f, 50.0f));
}

TEST_F(LayoutTest, AColumnGrowsWithItsTextsAtOnceAlsoWhenHidden) {
  owner.SetActive(false);
  Column& column = owner.Add<Column>();
  column.fits = true;
  Object& line = AddChild({10, 10});
  LayoutItem& item = line.Add<LayoutItem>();
  item.fitsWidth = item.fitsHeight = true;
  Text& text = line.Add<RtlText>();
  text.wraps = true;
  text.text = "short";
  // Lays out at once, without a frame, and although the owner is hidden. A Step wouldn't show
  // that.
  LayoutNow(owner);
  const float height = owner.Size().y;
  EXPECT_EQ(line.Size(), Vec2(300, height));
  text.text = "a text that is much too long for one line of this column, and for two";
  LayoutNow(owner);
  EXPECT_GE(owner.Size().y, height * 2.9f);
}

TEST_F(LayoutTest, AGridFillsRowAfterRow) {
  Grid& grid = owner.Add<Grid>();
  grid.columns = 3;
  grid.gap = 15;
  grid.cell = {0, 40};
  for (int i = 0; i < 4; ++i) AddChild({5, 5});
  Step();
  // A cell width of 0 means an equal share: (300 - 2 * 15) / 3 = 90. The fourth child begins a new
  // row at the right, 15 below the first.
  EXPECT_THAT(Lines(Layout::X),
              ElementsAre(std::pair(210, 90), std::pair(105, 90), std::pair(0, 90), std::pair(210, 90)));
  EXPECT_THAT(Lines(Layout::Y),
              ElementsAre(std::pair(160, 40), std::pair(160, 40), std::pair(160, 40), std::pair(105, 40)));

  grid.cell.y = 0;
  for (int i = 0; i < 4; ++i) owner.Child(i).SetSize({5, i == 1 ? 60.0f : 20.0f});
  Step();
  // With a cell height of 0, the tallest child sets the height of its row. The second row
  // therefore begins at 200 - 60 - 15 = 125 and its child of 20 ends at 105.
  EXPECT_THAT(Lines(Layout::Y),
              ElementsAre(std::pair(180, 20), std::pair(140, 60), std::pair(180, 20), std::pair(105, 20)));

  grid.spread = LayoutAlign::Middle;
  grid.gap = 30;
  Step();
  // The columns are now (300 - 2 * 30) / 3 = 80 wide, and the lone child of the last row moves to
  // the middle.
  EXPECT_THAT(Lines(Layout::X),
              ElementsAre(std::pair(220, 80), std::pair(110, 80), std::pair(0, 80), std::pair(110, 80)));
}

TEST_F(LayoutTest, WhatShrinksHasRoomForAllInItsPlace) {
  Row& row = owner.Add<Row>();
  row.shrinks = true;
  row.spread = LayoutAlign::Middle;
  const Rect place = owner.WorldRect();
  for (int i = 0; i < 3; ++i) AddChild({200, 100});
  Step();
  // Three children of 200 need 600 but have 300, so they are drawn at half their size, 100 by 50,
  // and centered in the height of 200. The child that remains later fits and gets its full size
  // back.
  EXPECT_EQ(owner.Children()[0]->WorldRect(), Rect(place.x + 200, place.y + 75, 100, 50));
  EXPECT_EQ(owner.Children()[2]->WorldRect(), Rect(place.x, place.y + 75, 100, 50));
  for (int i = 0; i < 2; ++i) owner.Child(i).Destroy();
  for (int i = 0; i < 2; ++i) Step();
  EXPECT_EQ(owner.Child(0).WorldRect(), Rect(place.x + 50, place.y + 50, 200, 100));
}

TEST_F(LayoutTest, ChildrenMayMoveUntilSomethingChanges) {
  owner.Add<Column>();
  Object& first = AddChild({50, 50});
  AddChild({50, 50});
  Step();
  const Vec3 place = first.LocalPosition();
  // Moving a child by hand is no change to the layout, which lets an animation do so. Hiding a
  // sibling is one, and it puts the child back.
  first.SetLocalPosition({0, 0});
  Step(2);
  EXPECT_EQ(first.LocalPosition(), Vec3(0, 0));
  owner.Child(1).SetActive(false);
  Step();
  EXPECT_EQ(first.LocalPosition(), place);
}

}  // namespace
}  // namespace veloria
