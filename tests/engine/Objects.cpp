#include "Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> heard;

// Writes down what it is told.
class Witness : public Component {
 public:
  std::string name = "w";
  Ref<Object> friendly;
  RoutineHandle routine;

  void Awake() override { Note("awake"); }
  void OnEnable() override { Note("enable"); }
  void Start() override { Note("start"); }
  void Update() override { Note("update"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }

 private:
  void Note(const char* what) { heard.push_back(name + " " + what); }
};

class EarlyWitness : public Witness {
 public:
  static constexpr int awakeOrder = -1;
  EarlyWitness() { name = "early"; }
};

class Thrower : public Component {
 public:
  void Update() override { throw Error("expected"); }
};

class ObjectTest : public WorldTest {
 protected:
  ObjectTest() { heard.clear(); }
};

TEST_F(ObjectTest, TellsAComponentItsLifeInOrder) {
  Object& object = Object::Create("object");
  Witness& witness = object.Add<Witness>();
  EXPECT_THAT(heard, ElementsAre("w awake", "w enable"));
  witness.name = "x";
  Step();
  witness.SetEnabled(false);
  Step();
  object.Destroy();
  object.Destroy();
  Step();
  EXPECT_THAT(heard, ElementsAre("w awake", "w enable", "x start", "x update", "x disable", "x destroy"));
}

TEST_F(ObjectTest, HiddenOnesSleepUntilShown) {
  Object& parent = Object::Create("parent");
  parent.SetActive(false);
  Witness& witness = Object::Create("child", &parent).Add<Witness>();
  witness.SetEnabled(false);
  Step();
  EXPECT_THAT(heard, ElementsAre());
  parent.SetActive(true);
  Step();
  EXPECT_THAT(heard, ElementsAre("w awake"));
  witness.SetEnabled(true);
  Step();
  EXPECT_THAT(heard, ElementsAre("w awake", "w enable", "w start", "w update"));
}

TEST_F(ObjectTest, AScenesWakesComeInOrderAndBeforeItsStarts) {
  world.sceneBuilder = [](const std::string&, Object& root) {
    Object::Create("a", &root).Add<Witness>();
    Object::Create("b", &root).Add<EarlyWitness>();
  };
  world.LoadScene("first");
  Step(2);
  EXPECT_THAT(heard, ElementsAre("early awake", "early enable", "w awake", "w enable", "early start", "w start",
                                 "early update", "w update"));
  // A second load replaces the first: the old scene ends before the new one wakes.
  Object& kept = Object::Create("kept");
  world.Keep(kept);
  heard.clear();
  const auto load = world.LoadSceneAsync("second");
  load->allowsActivation = false;
  Step(3);
  EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
  EXPECT_TRUE(world.IsSceneLoaded("first"));
  heard.clear();
  load->allowsActivation = true;
  Step();
  EXPECT_THAT(heard, ElementsAre("early update", "w update", "w disable", "early disable", "w destroy", "early destroy",
                                 "early awake", "early enable", "w awake", "w enable"));
  EXPECT_FALSE(world.IsSceneLoaded("first"));
  EXPECT_EQ(world.Find("kept"), &kept);
}

TEST_F(ObjectTest, DestroyedOnesStayForTheFrameButLeaveTheirPlace) {
  Object& parent = Object::Create("parent");
  Object& first = Object::Create("first", &parent);
  const Ref<Object> ref = first;
  first.Destroy();
  EXPECT_EQ(parent.ChildCount(), 1u);
  EXPECT_TRUE(parent.IsFree());
  EXPECT_EQ(parent.Find("first"), nullptr);
  EXPECT_TRUE(ref);
  Step();
  EXPECT_FALSE(ref);
  EXPECT_THROW(ref->SetActive(true), Error);
  Object::Create("second", &parent);
  EXPECT_FALSE(ref);
}

TEST_F(ObjectTest, CopiesPointIntoThemselves) {
  Object& outer = Object::Create("outer");
  Object& original = Object::Create("card");
  Object& face = Object::Create("face", &original);
  Witness& witness = original.Add<Witness>();
  witness.friendly = face;
  Witness& inner = face.Add<Witness>();
  inner.friendly = outer;
  inner.name = "changed";
  witness.routine = witness.StartRoutine([]() -> Routine { co_await Seconds(1); });
  original.SetLocalPosition({5, 6});
  heard.clear();

  Object& copy = Object::Copy(original, &outer);
  EXPECT_THAT(heard, ElementsAre("w awake", "w enable", "changed awake", "changed enable"));
  EXPECT_EQ(copy.LocalPosition(), Vec3(5, 6));
  EXPECT_EQ(copy.Get<Witness>().friendly.Get(), copy.Find("face"));
  EXPECT_EQ(copy.Get("face").Get<Witness>().friendly.Get(), &outer);
  EXPECT_FALSE(copy.Get<Witness>().routine.IsRunning());
  EXPECT_TRUE(witness.routine.IsRunning());
  EXPECT_EQ(witness.friendly.Get(), &face);
}

TEST_F(ObjectTest, ErrorsStayWithTheirComponent) {
  Object& object = Object::Create("object");
  object.Add<Thrower>();
  object.Add<Witness>();
  Step();
  EXPECT_THAT(complaints, ElementsAre(HasSubstr("object: ")));
  EXPECT_THAT(heard, testing::Contains("w update"));
}

TEST_F(ObjectTest, ANewParentKeepsThePlaceOnTheScreen) {
  Object& table = Object::Create("table");
  table.SetLocalPosition({100, 50});
  table.SetLocalEuler({0, 0, 90});
  table.SetLocalScale(2);
  Object& card = Object::Create("card");
  card.SetLocalPosition({30, -20});
  card.SetParent(&table);
  EXPECT_NEAR((card.Position() - Vec3(30, -20)).Length(), 0, 1e-3);
  EXPECT_NEAR(card.LocalScale().x, 0.5f, 1e-5);
  EXPECT_NEAR(card.LocalEuler().z, 270, 1e-2);
  EXPECT_THROW(table.SetParent(&card), Error);
}

TEST_F(ObjectTest, AnchorsPlaceAndStretch) {
  Object& panel = Object::Create("panel");
  panel.SetSize({400, 200});
  Object& bar = Object::Create("bar", &panel);
  bar.SetAnchors({0, 1}, {1, 1});
  bar.SetPivot({0.5f, 1});
  bar.SetSizeDelta({-20, 30});
  EXPECT_EQ(bar.Size(), Vec2(380, 30));
  EXPECT_EQ(bar.WorldRect(), Rect(-190, 70, 380, 30));
  bar.SetLocalPosition({0, 0});
  EXPECT_EQ(bar.AnchoredPosition(), Vec2(0, -100));
}

}  // namespace
}  // namespace veloria
