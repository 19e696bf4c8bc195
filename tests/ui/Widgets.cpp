/*
 * Tries out small layout widgets one at a time, each on an object made for that test alone. A test
 * sets sizes, places or the window by hand, adds the widget, and then lets a step pass or calls
 * the widget directly before it compares the geometry. Places count from the middle of the screen,
 * so a negative x lies to the left.
 */
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Mirror.h"
#include "tests/engine/Fixture.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"
#include "ui/widgets/Arrangement.h"
#include "ui/widgets/BesidePage.h"
#include "ui/widgets/EndsAtPage.h"
#include "ui/widgets/FixWidth.h"
#include "ui/widgets/FontReSize.h"
#include "ui/widgets/TallPage.h"
#include "ui/widgets/WithinSides.h"

namespace veloria {
namespace {

class WidgetsTest : public WorldTest {
 protected:
  Object& object = Object::Create("strip");
};

TEST_F(WidgetsTest, AStripIsAsWideAsItsShownChildren) {
  // Cards 0, 2 and 4 are shown, so three cards make up the width of 600 and the two hidden ones
  // take no room.
  for (int i = 0; i < 5; ++i) Object::Create("card", &object).SetActive(i % 2 == 0);
  FixWidth& strip = object.Add<FixWidth>();
  strip.rectTransform = object;
  Step();
  EXPECT_EQ(object.Size(), (Vec2{600, 300}));
  object.DestroyChildren();
  Step();
  strip.FitContent();
  EXPECT_EQ(object.Size().x, 0);
}

TEST_F(WidgetsTest, ATextBoxGrowsAtEachLook) {
  object.SetSize({100, 40});
  object.Add<Text>().text = "four";
  FontReSize& sizer = object.Add<FontReSize>();
  sizer.CheckFontLen();
  sizer.CheckFontLen();
  // The two looks add 40 units together and leave the height alone.
  EXPECT_EQ(object.Size(), (Vec2{140, 40}));
}

TEST_F(WidgetsTest, ATallPageReachesBothEdges) {
  object.SetSize({720, 1280});
  object.Add<TallPage>();
  world.view = {720, 1600};
  Step();
  EXPECT_EQ(object.Size(), (Vec2{720, 1600}));
}

TEST_F(WidgetsTest, OnlyAWideWindowShowsWhatIsBesideThePageAndCutsRows) {
  object.SetSize({718, 1280});
  object.Add<EndsAtPage>();
  Image& row = Object::Create("row", &object).Add<Image>();
  // The row reaches to x = 1500, while half the page is only 359 wide. A point at x = 500
  // therefore hits the row as long as nothing is cut, and hits nothing once the wide window cuts
  // rows at the page's edge.
  row.GetObject().SetSize({3000, 100});
  Object& sides = Object::Create("sides");
  sides.Add<BesidePage>();
  Object& garden = Object::Create("garden", &sides);
  garden.Add<Image>();
  garden.SetAnchoredPosition({700, 0});
  for (const auto& [width, isWide] : {std::pair(720.0f, false), std::pair(2276.0f, true)}) {
    world.view = {width, 1280};
    DrawOrder order;
    order.Collect(world);
    EXPECT_EQ(order.entries.size(), isWide ? 2u : 1u) << width;
    EXPECT_EQ(order.At({500, 0}), isWide ? nullptr : &row) << width;
  }
}

TEST_F(WidgetsTest, AWidePlateMovesAwayFromTheSideAndBack) {
  object.Add<WithinSides>();
  object.SetAnchoredPosition({-300, 0});
  for (const auto& [width, place] :
       {std::pair(90.0f, -300.0f), std::pair(150.0f, -273.0f), std::pair(90.0f, -300.0f)}) {
    // At x = -300, a plate 150 wide would reach to -375, so it moves until its left edge is at
    // -348. A plate 90 wide reaches only -345 and gets its own place back.
    object.SetSize({width, 40});
    Step();
    EXPECT_EQ(object.AnchoredPosition().x, place) << width;
  }
}

TEST_F(WidgetsTest, ThingsReturnToTheirPlacesAlsoInTheOtherLanguage) {
  SetLanguage(Language::Persian);
  Object& thing = Object::Create("time", &object);
  thing.SetAnchoredPosition({200, 0});
  thing.Add<Mirror>().turnsPlace = true;
  Arrangement& arrangement = object.Add<Arrangement>();
  arrangement.early = Object::Create("early", &object);
  // The two objects are paired by their name: this one lends its place to the other "time" in the
  // early arrangement.
  Object::Create("time", arrangement.early.Get()).SetAnchoredPosition({0, 300});
  arrangement.Show(0);
  EXPECT_EQ(thing.AnchoredPosition(), (Vec2{0, 300}));
  SetLanguage(Language::English);
  arrangement.Show(1);
  // The place of 200 was given in Persian, so the way back has to mirror it for English.
  EXPECT_EQ(thing.AnchoredPosition(), (Vec2{-200, 0}));
  SetLanguage(Language::Persian);
  arrangement.Show(1);
  EXPECT_EQ(thing.AnchoredPosition(), (Vec2{200, 0}));
}

}  // namespace
}  // namespace veloria
