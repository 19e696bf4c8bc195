/*
 * Drives objects, components and scenes through whole frames and compares what the engine did with
 * exact sequences. Test components append a line to one shared list for each engine call they
 * receive, so a test sets up objects, steps the world and reads the list, often emptying it in
 * between to look at a single phase. Calls made at once, such as waking on `Add`, show up before
 * the first step; starts, updates and scene changes need one. Other tests check references,
 * copies, parents and layout directly through getters.
 */
#include "Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Lives outside the fixture because a component made or copied by the engine has no link to the
// test. All witnesses write here, so the order of entries also shows the order between different
// objects.
std::vector<std::string> heard;

// A component for tests that writes down each of its functions that the engine calls.
class Witness : public Component {
 public:
  // Read anew for each note, so renaming a witness halfway shows which calls came after the
  // change.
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
  // The scene test relies on this value: it lets this type wake, start and update before a plain
  // `Witness` that was added earlier.
  static constexpr int awakeOrder = -1;
  // Set in the constructor because `Add` may call `Awake` before it returns, and that note should
  // already carry the name.
  EarlyWitness() { name = "early"; }
};

class Thrower : public Component {
 public:
  void Update() override { throw Error("expected"); }
};

class ObjectTest : public WorldTest {
 protected:
  // Entries from an earlier test would otherwise still be in the list, as it outlives every
  // fixture.
  ObjectTest() { heard.clear(); }
};

TEST_F(ObjectTest, TellsAComponentItsLifeInOrder) {
  Object& object = Object::Create("object");
  Witness& witness = object.Add<Witness>();
  EXPECT_THAT(heard, ElementsAre("w awake", "w enable"));
  // Waking and enabling happened inside `Add` under the old name; start and update wait for a
  // frame and therefore carry the new one.
  witness.name = "x";
  Step();
  witness.SetEnabled(false);
  Step();
  object.Destroy();
  // Destroying twice in one frame must lead to a single "x destroy". There is also no second "x
  // disable", since the witness was already disabled before.
  object.Destroy();
  Step();
  EXPECT_THAT(heard, ElementsAre("w awake", "w enable", "x start", "x update", "x disable", "x destroy"));
}

TEST_F(ObjectTest, HiddenOnesSleepUntilShown) {
  Object& parent = Object::Create("parent");
  parent.SetActive(false);
  Witness& witness = Object::Create("child", &parent).Add<Witness>();
  // Two things hold the witness back: the hidden parent delays `Awake`, and its own switch delays
  // `OnEnable` and all that follows. The test then lifts them one by one.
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
  // The same builder serves both "first" and "second", so the later list shows the old scene's
  // pair leaving and an equal pair arriving.
  world.sceneBuilder = [](const std::string&, Object& root) {
    Object::Create("a", &root).Add<Witness>();
    Object::Create("b", &root).Add<EarlyWitness>();
  };
  world.LoadScene("first");
  // The scene opens at the end of the first frame, after the updates. That is why two steps give
  // two starts but just one update for each component.
  Step(2);
  EXPECT_THAT(heard, ElementsAre("early awake", "early enable", "w awake", "w enable", "early start", "w start",
                                 "early update", "w update"));
  // If two scenes are loaded in the same frame, only the second one opens. The old scene is removed before the new one
  // starts.
  Object& kept = Object::Create("kept");
  // Takes the object out of the fate of the scene it was created in; the last line of the test
  // finds it again after that scene is gone.
  world.Keep(kept);
  heard.clear();
  const auto load = world.LoadSceneAsync("second");
  // Holds the loaded scene back: progress stops at 0.9 and "first" stays open and keeps updating
  // until this is set to true.
  load->allowsActivation = false;
  Step(3);
  EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
  EXPECT_TRUE(world.IsSceneLoaded("first"));
  // The old scene went on updating during the three frames of waiting, so those entries have to go
  // before the one frame of the change is examined.
  heard.clear();
  load->allowsActivation = true;
  Step();
  // The old scene still gets its update in this frame. Then all of its components are disabled
  // before the first is destroyed, in the order of creation and not of `awakeOrder`, and only then
  // does the new scene wake.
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
  // Until the frame ends, the count still includes the destroyed child, while `IsFree` and `Find`
  // already treat it as gone.
  EXPECT_EQ(parent.ChildCount(), 1u);
  EXPECT_TRUE(parent.IsFree());
  EXPECT_EQ(parent.Find("first"), nullptr);
  EXPECT_TRUE(ref);
  Step();
  EXPECT_FALSE(ref);
  EXPECT_THROW(ref->SetActive(true), Error);
  // Whatever place the new object gets, the old reference must not come back to life and point to
  // it.
  Object::Create("second", &parent);
  EXPECT_FALSE(ref);
}

TEST_F(ObjectTest, CopiesPointIntoThemselves) {
  Object& outer = Object::Create("outer");
  Object& original = Object::Create("card");
  Object& face = Object::Create("face", &original);
  Witness& witness = original.Add<Witness>();
  // This reference leads to a child of the copied object, so in the copy it must lead to the
  // copied child. The one to `outer` below leads outside and must stay as it is.
  witness.friendly = face;
  Witness& inner = face.Add<Witness>();
  inner.friendly = outer;
  inner.name = "changed";
  // A running routine belongs to the original: the copy gets a handle that isn't running, and the
  // original's goes on.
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

// A component that can't be copied. In this test it is the last component of its object.
class Unique : public Component {
 public:
  Unique() = default;
  Unique(const Unique&) = delete;
};

// A component that adds elements to its list of references while it is being copied.
class Gatherer : public Component {
 public:
  std::vector<Ref<Object>> found;
  Gatherer() = default;
  Gatherer(const Gatherer& other) : Component(other) {
    // Adding one by one without reserving makes the vector move references that were already
    // copied, so the place where each one was first constructed isn't where it ends up.
    for (const Ref<Object>& one : other.found) found.push_back(one);
  }
};

TEST_F(ObjectTest, CopiesSurviveMovingReferencesAndFailures) {
  Object& original = Object::Create("original");
  Gatherer& gatherer = original.Add<Gatherer>();
  for (int i = 0; i < 9; ++i) gatherer.found.emplace_back(Object::Create(std::to_string(i), &original));
  Object& copy = Object::Copy(original, nullptr);
  for (int i = 0; i < 9; ++i) EXPECT_EQ(copy.Get<Gatherer>().found[i].Get(), &copy.Child(i));
  // The ninth child is the last, so the copy fails after much of it has been made. The original's
  // references must still point to its own children afterwards.
  original.Child(8).Add<Unique>();
  EXPECT_THROW(Object::Copy(original, nullptr), Error);
  EXPECT_EQ(gatherer.found[0].Get(), &original.Child(0));
}

class Asker : public Component {
 public:
  Callback<> onAnswer;
};

TEST_F(ObjectTest, ACopyCallsNobodyBack) {
  Asker& asker = Object::Create("asker").Add<Asker>();
  asker.onAnswer = [] {};
  // `Object::Copy` leaves the callback empty, so a copy can't answer to the original's listener,
  // whereas plain copying of a `Callback`, as below, keeps it.
  EXPECT_FALSE(Object::Copy(asker.GetObject(), nullptr).Get<Asker>().onAnswer);
  const Callback<> kept = asker.onAnswer;
  EXPECT_TRUE(kept);
}

TEST_F(ObjectTest, ALoopMayMoveTheChildrenItIsOver) {
  Object& hand = Object::Create("hand");
  Object& table = Object::Create("table");
  for (int i = 0; i < 5; ++i) Object::Create("card", &hand);
  // Each step takes a child out of the list being walked. If the loop ran over the live list by
  // index, it would move cards 0, 2 and 4 and leave two in the hand.
  for (Object* card : hand.Children()) card->SetParent(&table);
  EXPECT_EQ(hand.ChildCount(), 0u);
  EXPECT_EQ(table.ChildCount(), 5u);
}

TEST_F(ObjectTest, AnUnloadedSceneIsGoneAndAnotherOneTakesNewObjects) {
  world.sceneBuilder = [](const std::string& name, Object& root) {
    Object::Create("in " + name, &root).Add<Witness>();
  };
  world.LoadScene("first");
  // With `true` the scene is added to the one that is open; without it, "first" would be replaced.
  world.LoadScene("second", true);
  Step();
  world.SetActiveScene("second");
  heard.clear();
  world.UnloadScene("second");
  Step();
  // Both scenes start and update in this frame, and only then is the one unloaded scene disabled
  // and destroyed.
  EXPECT_THAT(heard, ElementsAre("w start", "w start", "w update", "w update", "w disable", "w destroy"));
  EXPECT_FALSE(world.IsSceneLoaded("second"));
  EXPECT_EQ(world.Find("in second"), nullptr);
  EXPECT_EQ(Object::Create("new").Root().name, "first");
}

TEST_F(ObjectTest, ErrorsStayWithTheirComponent) {
  Object& object = Object::Create("object");
  // Added before the witness, so its error comes first, and the witness's update shows that the
  // frame went on.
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
  // The card stays at (30, -20) in the world while its local values absorb the table's: scale 1 /
  // 2 = 0.5 and angle 0 - 90, read back as 270.
  EXPECT_NEAR((card.Position() - Vec3(30, -20)).Length(), 0, 1e-3);
  EXPECT_NEAR(card.LocalScale().x, 0.5f, 1e-5);
  EXPECT_NEAR(card.LocalEuler().z, 270, 1e-2);
  // A parent can't become the child of its own child, as that would close a loop.
  EXPECT_THROW(table.SetParent(&card), Error);
}

TEST_F(ObjectTest, AnchorsPlaceAndStretch) {
  Object& panel = Object::Create("panel");
  panel.SetSize({400, 200});
  Object& bar = Object::Create("bar", &panel);
  // Ties the bar to the whole top edge of the panel. Its width is then 400 - 20 = 380 and its
  // height 0 + 30. With the pivot at the top centre, y = 100, it spans 70 to 100.
  bar.SetAnchors({0, 1}, {1, 1});
  bar.SetPivot({0.5f, 1});
  bar.SetSizeDelta({-20, 30});
  EXPECT_EQ(bar.Size(), Vec2(380, 30));
  EXPECT_EQ(bar.WorldRect(), Rect(-190, 70, 380, 30));
  // Moves the pivot to the panel's centre, which lies 100 below the anchored top edge; hence the
  // anchored position of -100.
  bar.SetLocalPosition({0, 0});
  EXPECT_EQ(bar.AnchoredPosition(), Vec2(0, -100));
}

}  // namespace
}  // namespace veloria
