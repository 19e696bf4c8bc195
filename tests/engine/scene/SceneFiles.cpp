/*
 * Builds small scenes from XML and checks the objects that come out, their places and the faults
 * that are reported. Each test writes its files into a temporary folder, has SceneFiles build them
 * beneath a root of 720 by 1280, and then looks up objects by their path. Door and Sleeper are
 * components made for these tests: Door has a field of each kind that XML can fill, and Sleeper
 * notes when it is switched on and off. The language is shared by the whole program and decides on
 * mirroring, so the fixture sets it back to Persian after each test.
 */
#include "engine/scene/SceneFiles.h"

#include <filesystem>

#include "engine/draw/Group.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/ui/Event.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "tests/engine/Fixture.h"

namespace veloria {

// A component whose fields cover what an attribute can hold: an object, another component, a text
// and an event.
class Door : public Component {
 public:
  Ref<Object> handle;
  Ref<Object> bell;
  Ref<Door> next;
  std::string sign;
  Event<> opened;
  int knocks = 0;
  void Knock(int times) { knocks += times; }
  static void Describe(Type& type) {
    // A reference that is no OptionalField must find an object. Without an attribute it looks for
    // one with the field's own name, so a plain <Door/> needs an object called "handle".
    type.Field("handle", &Door::handle);
    type.OptionalField("bell", &Door::bell);
    type.OptionalField("next", &Door::next);
    type.Field("sign", &Door::sign);
    type.Field("opened", &Door::opened);
    // Lets an event in XML call the method by name, with its argument, as in "Door.Knock(2)".
    type.Operation("Knock", &Door::Knock);
  }
};
VELORIA_COMPONENT(Door)

class Sleeper : public Component {
 public:
  Ref<Object> dream;
  std::vector<std::string> heard;
  // Notes whether `dream` was bound already at this moment, which shows if a component wakes
  // before its references are filled.
  void OnEnable() override { heard.push_back(dream ? "awake with " + dream->name : "awake"); }
  void OnDisable() override { heard.push_back("asleep"); }
  static void Describe(Type& type) { type.OptionalField("dream", &Sleeper::dream); }
};
VELORIA_COMPONENT(Sleeper)

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class SceneFilesTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    for (const char* part : {"/scenes", "/templates"}) std::filesystem::create_directories(folder + part);
  }
  void TearDown() override {
    SetLanguage(Language::Persian);
    std::filesystem::remove_all(folder);
    WorldTest::TearDown();
  }
  std::vector<std::string> Build(const std::string& scene) {
    WriteFile(folder + "/scenes/main.xml", scene);
    return files.BuildScene("main", root);
  }
  // The lower left corner of an object within its parent, and the object's size.
  Rect PlaceOf(const std::string& path) {
    const Object& object = root.Get(path);
    const Rect own = object.LocalRect();
    const Rect parent = object.Parent()->LocalRect();
    // Positions count from pivot to pivot, so the object's own corner is added and the parent's is
    // taken away. An object of 100 by 40 at the centre of the root gives 0 - 50 + 360 = 310 and 0
    // - 20 + 640 = 620.
    const Vec2 corner = object.LocalPosition().Xy() + own.Corner() - parent.Corner();
    return {corner.x, corner.y, own.width, own.height};
  }

  const std::string folder = testing::TempDir() + "veloria-scene-files";
  // Declared after `folder`, because members are initialised in this order and this one needs the
  // path.
  SceneFiles files{folder};
  Object& root = []() -> Object& {
    Object& object = Object::Create("main");
    object.SetSize({720, 1280});
    return object;
  }();
};

TEST_F(SceneFilesTest, FieldsBindToObjectsByNameWhereverTheyStand) {
  // The first Door refers to "/second", which comes later in the file, so references can be bound
  // only once the objects exist. A path with a slash starts at the scene. "Door.Knock(5)" without
  // a path means the Door on the same object.
  EXPECT_THAT(Build(R"(<scene>
    <group name="first"><Door sign="one" next="/second" opened="/second:Door.Knock(2); Door.Knock(5) "/>
      <group name="handle"/></group>
    <group name="second"><Door handle="knob"/><group><group name="knob" hidden="true"/></group></group>
  </scene>)"),
              ElementsAre());
  const Door& first = root.Get("first").Get<Door>();
  EXPECT_EQ(first.handle->Path(), "main/first/handle");
  EXPECT_FALSE(first.bell);
  // "knob" lies two levels down and is hidden, and is found all the same.
  EXPECT_EQ(first.next->handle->name, "knob");
  EXPECT_FALSE(first.next->handle->IsActive());
  first.opened.Invoke();
  EXPECT_EQ(first.next->knocks, 2);
  EXPECT_EQ(first.knocks, 5);
}

TEST_F(SceneFilesTest, StylesAndTemplatesFillNamesAndGiveWay) {
  // "tall" builds on "wide" and replaces its height. The label "none" is a default that the user
  // of the style may replace, and an element with `if` is left out when its name has no value.
  WriteFile(folder + "/theme.xml", R"(<theme>
    <style name="wide" width="300" height="50" label="none"><group name="$label"/></style>
    <style name="tall" style="wide" height="90"><group if="$extra" name="extra"/><Door if="$extra" handle="extra"/></style>
  </theme>)");
  WriteFile(folder + "/templates/entry.xml",
            R"(<group name="entry" style="wide" owner="nobody"><Door sign="$owner's" handle="$label"/></group>)");
  EXPECT_THAT(Build(R"(<scene>
    <group name="plain" style="tall" label="hello"/>
    <group name="more" style="tall" width="200" extra="yes"/>
    <group name="square" style="tall" size="70"/>
    <use template="entry" owner="Sara"><group name="own"/></use>
  </scene>)"),
              ElementsAre());
  // The width of 300 comes from "wide" and the height of 90 from "tall". An object's own
  // attributes win over both: width 200 on "more", size 70 on "square".
  EXPECT_EQ(PlaceOf("plain").Size(), Vec2(300, 90));
  EXPECT_TRUE(root.Find("plain/hello"));
  EXPECT_FALSE(root.Find("plain/extra"));
  EXPECT_FALSE(root.Get("plain").Find<Door>());
  EXPECT_EQ(PlaceOf("more").Size(), Vec2(200, 90));
  EXPECT_TRUE(root.Find("more/extra"));
  EXPECT_EQ(PlaceOf("square").Size(), Vec2(70, 70));
  // The owner given by <use> replaces "nobody" from the template.
  EXPECT_EQ(root.Get("entry").Get<Door>().sign, "Sara's");
  // One child comes from the style "wide", named "none" by its default label, and the other is
  // "own", added within <use>.
  EXPECT_EQ(root.Get("entry").ChildCount(), 2u);
}

TEST_F(SceneFilesTest, EveryFaultIsToldWithItsLine) {
  const auto errors = Build(R"(<scene>
    <Window/>
    <group colour="red"/>
    <group style="missing"/>
    <group><Door/></group>
    <group name="handle" size="5 x"/>
    <blob/>
    <group at="1 2"/>
    <group><Door handle="." sings="x" opened="Door.Fly"/></group>
    <use template="../scenes/main"/>
    <text fa="سلام"/>
  </scene>)");
  EXPECT_THAT(errors, testing::UnorderedElementsAre(
                          HasSubstr("main.xml:2: there is no component Window"),
                          HasSubstr("main.xml:3: <group> has no attribute"), HasSubstr("main.xml:4: there is no style"),
                          HasSubstr("main.xml:5: handle: there is no object"), HasSubstr("main.xml:6: size:"),
                          HasSubstr("main.xml:7: there is no element <blob>"),
                          HasSubstr("main.xml:8: an object with a place needs a size"),
                          HasSubstr("main.xml:9: <Door> has no attribute sings"),
                          HasSubstr("main.xml:9: opened: Door has no operation Fly"),
                          HasSubstr("main.xml:10: \"../scenes/main\" is no plain name"),
                          HasSubstr("main.xml:11: <text> has a text in Persian alone")));
  WriteFile(folder + "/scenes/torn.xml", "<scene>\n<group>\n</scene>");
  EXPECT_THAT(files.CheckAll(), testing::Contains(HasSubstr("torn.xml:3")));
}

TEST_F(SceneFilesTest, ATextWithoutPersianWordsIsShownInEnglishAndListed) {
  WriteFile(folder + "/theme.xml",
            R"(<theme><style name="key"><text name="label" fa="$fa" en="$en"/></style></theme>)");
  EXPECT_THAT(Build(R"(<scene>
    <group name="save" style="key" en="Save"/>
  </scene>)"),
              ElementsAre());
  EXPECT_EQ(root.Get("save/label").Get<Translation>().fa, "Save");
  // The entry names the line in main.xml where the words are given, not the style in theme.xml
  // that holds the <text>.
  EXPECT_THAT(files.Untranslated(), ElementsAre(HasSubstr("main.xml:2: \"Save\"")));
}

TEST_F(SceneFilesTest, PlacesCountFromTheTopLeftAndMirrorInEnglish) {
  EXPECT_THAT(Build(R"(<scene>
    <group name="measured" at="46 202" size="628 686"/>
    <group name="corner" dock="bottom right" at="24 16" size="88"/>
    <group name="middle" size="100 40"/>
    <group name="stretched" margin="10 20 30 40"/>
    <group name="all" mirrored="false"><group name="seat" at="0 0" size="100"/></group>
    <group name="faded" mirrors="true"><Mask fadeSides="0 90"/></group>
  </scene>)"),
              ElementsAre());
  // Leaves the language at English, on which the check of the Mask at the end relies.
  const auto expect = [&](const char* name, Rect persian, Rect english) {
    SetLanguage(Language::Persian);
    EXPECT_EQ(PlaceOf(name), persian) << name;
    SetLanguage(Language::English);
    EXPECT_EQ(PlaceOf(name), english) << name;
  };
  // XML counts from the top and PlaceOf from the bottom: 1280 - 202 - 686 = 392. Mirroring changes
  // nothing here, as 46 remain on the right as well.
  expect("measured", {46, 392, 628, 686}, {46, 392, 628, 686});
  // In Persian x is 720 - 24 - 88 = 608. In English the same distance of 24 counts from the left.
  expect("corner", {608, 16, 88, 88}, {24, 16, 88, 88});
  expect("middle", {310, 620, 100, 40}, {310, 620, 100, 40});
  // The margins are left, top, right and bottom: the width is 720 - 10 - 30 = 680 and the height
  // 1280 - 20 - 40 = 1220. English swaps left and right, so x becomes 30.
  expect("stretched", {10, 40, 680, 1220}, {30, 40, 680, 1220});
  expect("all", {0, 0, 720, 1280}, {0, 0, 720, 1280});
  // mirrored="false" on the parent holds for its children, too.
  expect("all/seat", {0, 1180, 100, 100}, {0, 1180, 100, 100});
  // The sides are given as 0 and 90. They have changed places, because the language is English now
  // and the group has mirrors="true".
  EXPECT_EQ(root.Get("faded").Get<Mask>().fade.low, 90);
}

TEST_F(SceneFilesTest, RowsDrawApartWhereAPageIsHigher) {
  EXPECT_THAT(Build(R"(<scene>
    <group name="opposite" at="294 170" size="132 164" row="1" pivot="0.5 0.6"/>
    <group name="felt" at="46 202" size="628 686" row="1 3"/>
    <group name="layer" row="2"/>
    <group name="hand" dock="bottom" at="0 40" size="600 100" row="4"/>
  </scene>)"),
              ElementsAre());
  const auto expect = [&](const char* name, Rect canvas, Rect high) {
    root.SetSize({720, 1280});
    EXPECT_EQ(PlaceOf(name), canvas) << name;
    root.SetSize({720, 1600});
    EXPECT_EQ(PlaceOf(name), high) << name;
  };
  // The page gains 320, a quarter of which goes above each of the four rows. Counted from below,
  // row 1 rises by 240, row 2 by 160, row 3 by 80, and row 4 stays.
  expect("opposite", {294, 946, 132, 164}, {294, 1186, 132, 164});
  // Spans rows 1 to 3: its lower edge rises by 80 and its upper edge by 240, so it grows by 160,
  // from 686 to 846.
  expect("felt", {46, 392, 628, 686}, {46, 472, 628, 846});
  expect("layer", {0, 0, 720, 1280}, {0, 160, 720, 1280});
  expect("hand", {60, 40, 600, 100}, {60, 40, 600, 100});
}

TEST_F(SceneFilesTest, CopiesOfATemplateFollowItsPresentStateAndLanguage) {
  // Instantiate and BuildPart are given no folder, so the application has to know first where the
  // templates are.
  Application::Start({.dataFolder = folder, .assetsFolder = folder});
  WriteFile(folder + "/templates/card.xml",
            R"(<group name="card" size="100"><group name="mark" at="0 0" size="20"/><Door handle="mark"/></group>)");
  // The mark touches the left edge: -50 + 10 = -40 from the centre of the card. In English it
  // touches the right edge, at 40.
  EXPECT_EQ(Instantiate("card", &root).Get("mark").LocalPosition().x, -40);
  Template("card").Get<Door>().sign = "new";
  SetLanguage(Language::English);
  const Object& copy = Instantiate("card", &root);
  EXPECT_EQ(copy.Get<Door>().sign, "new");
  // The reference must lead to the mark of this copy, not to that of the template or of another
  // copy.
  EXPECT_EQ(copy.Get<Door>().handle->Parent(), &copy);
  EXPECT_EQ(copy.Get("mark").LocalPosition().x, 40);
  EXPECT_THROW(Instantiate("nothing", &root), Error);
  // Asked twice, because a first failure must not leave something behind that the second call
  // would take for a template.
  EXPECT_THROW(Instantiate("nothing", &root), Error);
}

TEST_F(SceneFilesTest, APartWakesWhenItIsWholeAndDisturbsNobody) {
  Application::Start({.dataFolder = folder, .assetsFolder = folder});
  EXPECT_THAT(Build("<scene><group name=\"pages\"><Sleeper/></group></scene>"), ElementsAre());
  Object& pages = root.Get("pages");
  const Sleeper& neighbour = pages.Get<Sleeper>();
  WriteFile(folder + "/templates/page.xml", R"(<group name="page"><Sleeper dream="sea"/><group name="sea"/></group>)");
  WriteFile(folder + "/templates/drawer.xml",
            R"(<group hidden="true"><Sleeper dream="sea"/><group name="sea"/></group>)");
  // "with sea" shows that the reference was bound before OnEnable ran, although the group "sea"
  // comes after the Sleeper in the file.
  EXPECT_THAT(BuildPart("page", pages).Get<Sleeper>().heard, ElementsAre("awake with sea"));
  EXPECT_THAT(BuildPart("drawer", pages).Get<Sleeper>().heard, ElementsAre());
  // A single entry: adding parts to `pages` must not switch its other components off and on again.
  EXPECT_THAT(neighbour.heard, ElementsAre("awake"));
}

}  // namespace
}  // namespace veloria
