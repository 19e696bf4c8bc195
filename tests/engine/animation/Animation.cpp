/*
 * Plays clips, state graphs and tweens on one object and checks the object's properties at chosen
 * moments. Clips are read from short XML texts whose curves are easy to work out by hand, and
 * their events call a component that keeps the numbers it receives. Several tests hide the object
 * or a parent in the middle of playing, since an animation must then leave a finished state
 * behind. The time unit of `Step` here is a tenth of a second, not a frame.
 */
#include "engine/animation/Animation.h"

#include <limits>

#include "engine/animation/Animator.h"
#include "engine/animation/DecorationPace.h"
#include "engine/animation/Tween.h"
#include "engine/draw/Group.h"
#include "engine/draw/Particles.h"
#include "engine/platform/Motion.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;

class Hearer : public Component {
 public:
  std::vector<int> heard;
  void Hear(int what) { heard.push_back(what); }
  // Registers the function under the name by which the clips' events call it, as in
  // "Hearer.Hear(1)".
  static void Describe(Type& type) { type.Operation("Hear", &Hearer::Hear); }
};

class AnimationTest : public WorldTest {
 protected:
  // Moves x from 0 to 100 in 0.4 s, so 0.2 s give 50. The events at 0 and 0.3 s tell whether the
  // start and the later part were played.
  static std::shared_ptr<const Clip> Slide(const std::string& name) {
    const char* const xml = R"xml(<clip length="0.4">
      <track property="x" curve="0:0 0.4:100"/>
      <event at="0" call="Hearer.Hear(1)"/>
      <event at="0.3" call="Hearer.Hear(2)"/>
    </clip>)xml";
    return Clip::Read(xml, name, "test");
  }
  // Runs for so many tenths of a second, in frames as short as the game's.
  void Step(int tenths) {
    // Hides the fixture's `Step`. One tenth becomes four frames of 0.025 s, so `Step(2)` runs
    // eight frames, 0.2 s in all.
    for (int i = 0; i < tenths * 4; ++i) world.Step(0.025);
  }
  Object& object = Object::Create("object");
};

TEST_F(AnimationTest, AClipPlaysFromAnyPointAndBackward) {
  Animation& animation = object.Add<Animation>();
  object.Add<Hearer>();
  animation.clips = {Slide("slide")};
  // The starting point is a fraction of the clip: 0.5 of 0.4 s is 0.2 s, where x is 50. The object
  // is placed at once, without a frame.
  animation.PlayFrom("slide", 0.5f);
  EXPECT_NEAR(object.AnchoredPosition().x, 50, 0.01);
  // Starts at the end and runs backward, so 0.2 s lead to 50 again and the next 0.3 s pass the
  // beginning.
  animation.PlayFrom("slide", 1, true);
  Step(2);
  EXPECT_NEAR(object.AnchoredPosition().x, 50, 0.01);
  Step(3);
  EXPECT_NEAR(object.AnchoredPosition().x, 0, 0.01);
  EXPECT_FALSE(animation.IsPlaying());
  // Neither jumping over the event at 0 nor passing both events backward calls anything.
  EXPECT_THAT(object.Get<Hearer>().heard, testing::IsEmpty());
}

TEST_F(AnimationTest, OrnamentsRestWhileNobodyTouchesTheGameAndWakeWithTheNextTouch) {
  object.Add<Hearer>();
  Animation& animation = object.Add<Animation>();
  animation.lives = true;
  animation.Play(Slide("slide"));
  auto& dust = object.Add<Particles>();
  dust.lives = true;
  dust.lifetime = {0.3f, 0.3f};
  dust.Play();
  // Counts as a touch and starts the time of rest anew. Ornaments still move 10 s later and have
  // stopped after 13 s.
  DecorationPace::Wake();
  Step(100);
  EXPECT_TRUE(animation.IsPlaying());
  EXPECT_FALSE(dust.particles.empty());
  Step(30);
  EXPECT_FALSE(animation.IsPlaying());
  EXPECT_EQ(object.AnchoredPosition().x, 100);  // the clip was played to its end
  EXPECT_TRUE(dust.particles.empty());
  DecorationPace::Wake();
  Step(4);
  EXPECT_TRUE(animation.IsPlaying());
  EXPECT_FALSE(dust.particles.empty());
  // No longer an ornament that goes on by itself, the clip plays to its end once more and stops
  // there.
  animation.SetLives(false);
  Step(6);
  EXPECT_FALSE(animation.IsPlaying());
  EXPECT_EQ(object.AnchoredPosition().x, 100);
}

TEST_F(AnimationTest, WithLessMotionANoticeFadesInWhereItCanBeRead) {
  Motion::isReduced = true;
  const char* const notice = R"xml(<clip length="1">
      <track property="y" curve="0:70 0.2:-84 0.7:-84 1:70"/>
      <track property="opacity" curve="0:0 0.2:1"/>
    </clip>)xml";
  object.Add<Animation>().Play(Clip::Read(notice, "notice", "test"));
  auto& confetti = object.Add<Particles>();
  confetti.burst = 5;
  confetti.Play();
  Step(1);
  // The flag is global, so it is set back before the checks; other tests would otherwise run with
  // less motion.
  Motion::isReduced = false;
  // After 0.1 s the notice already stands at its resting place of -84 instead of being on its way
  // from 70. Only the opacity is still under way, about half of its 0.2 s.
  EXPECT_EQ(object.AnchoredPosition().y, -84);
  EXPECT_NEAR(object.Get<Opacity>().value, 0.5f, 0.2f);
  EXPECT_TRUE(object.Get<Animation>().IsPlaying());
  EXPECT_TRUE(confetti.particles.empty());
}

TEST_F(AnimationTest, ClipsMoveCallAndFollowEachOther) {
  object.Add<Hearer>();
  Animation& animation = object.Add<Animation>();
  animation.clips = {Slide("first"), Slide("second")};
  animation.Play();
  Step(2);
  EXPECT_NEAR(object.AnchoredPosition().x, 50, 0.01);
  animation.Play("first");  // starting an animation that is already playing has no effect
  // Waits for "first" to end. At 0.4 s "second" takes over, and x is back at 0.
  animation.Queue("second");
  Step(2);
  EXPECT_TRUE(animation.IsPlaying("second"));
  EXPECT_EQ(object.AnchoredPosition().x, 0);
  Step(4);
  EXPECT_FALSE(animation.IsPlaying());
  EXPECT_EQ(object.AnchoredPosition().x, 100);
  const auto type = [](const Object& o) { return o.Find<Hearer>()->heard; };
  // Two clips with two events each. A restart by the second `Play("first")` would have added
  // another 1.
  EXPECT_THAT(type(object), ElementsAre(1, 2, 1, 2));
  EXPECT_THROW(animation.Play("third"), Error);
}

TEST_F(AnimationTest, AClipMayHideItsOwnObject) {
  object.SetActive(false);
  Animation& animation = object.Add<Animation>();
  // The object is still active at 0.3 s and hidden from 0.31 s, before the clip's own end at 0.4
  // s.
  animation.clips = {Clip::Read(R"(<clip length="0.4"><track property="active" curve="0:1 0.3:1 0.31:0"/>
      <track property="x" curve="0:0 0.4:100"/></clip>)",
                                "news", "test")};
  // The second round starts with the object hidden by its own clip: `Play` has to show it at once
  // by the curve's first key.
  for (int time = 0; time < 2; ++time) {
    animation.Play();
    EXPECT_TRUE(object.IsShown());
    Step(5);
    EXPECT_FALSE(object.IsShown());
  }
}

TEST_F(AnimationTest, AClipWhoseObjectIsHiddenMidwayLeavesNothingHalfDone) {
  Object& page = Object::Create("page");
  object.SetParent(&page);
  Animation& animation = object.Add<Animation>();
  animation.clips = {Clip::Read(R"(<clip length="0.4"><track property="active" curve="0:1 0.3:1 0.4:0"/>
      <track property="x" curve="0:0 0.4:100"/></clip>)",
                                "news", "test")};
  // Hides the page and not the object, so that the object's own active flag remains what the clip
  // made of it.
  const auto hideMidway = [&](const auto& play) {
    play();
    Step(2);
    page.SetActive(false);
    page.SetActive(true);
  };
  hideMidway([&] { animation.Play(); });
  // Hidden after 0.2 s of 0.4 s, the clip jumps to its end: x is 100 and the object is switched
  // off.
  EXPECT_EQ(object.AnchoredPosition().x, 100);
  EXPECT_FALSE(object.IsShown());
  hideMidway([&] {
    animation.Play();
    // Begins at 0.7 * 0.4 = 0.28 s and runs backward, so after 0.2 s it is still under way. Being
    // hidden then takes it to the start, where x is 0.
    animation.PlayFrom("news", 0.7f, true);
  });
  EXPECT_EQ(object.AnchoredPosition().x, 0);
  hideMidway([&] {
    animation.Play();
    // An endless stay keeps the clip from its end even when the page is hidden; `Linger(0)` below
    // lets it run out.
    animation.Linger(std::numeric_limits<float>::infinity());
  });
  EXPECT_TRUE(object.IsShown()) << "it is still to be read";
  animation.Linger(0);
  Step(5);
  EXPECT_FALSE(object.IsShown());
}

TEST_F(AnimationTest, StatesAreLeftAlsoWhenTheObjectIsHidden) {
  Animator& animator = object.Add<Animator>();
  animator.graph = StateGraph::Read(R"(<animator start="closed"><state name="closed"/><state name="open"/>
      <change from="closed" to="open" on="open"/><change from="open" to="closed" on="stays" is="false"/></animator>)",
                                    "test");
  std::vector<std::string> heard;
  animator.entered.Add([&](const std::string& state) { heard.push_back("+" + state); });
  animator.exited.Add([&](const std::string& state) { heard.push_back("-" + state); });
  // Hiding it before any frame has run adds no "-closed"; the list begins with a single "+closed".
  object.SetActive(false);
  object.SetActive(true);
  // Must be set before the trigger, since "open" is left for "closed" as soon as "stays" is false.
  animator.SetBool("stays", true);
  animator.SetTrigger("open");
  Step(3);
  // Hiding leaves the current state, and showing begins again at the graph's start: "-open", then
  // "+closed".
  object.SetActive(false);
  object.SetActive(true);
  EXPECT_THAT(heard, ElementsAre("+closed", "-closed", "+open", "-open", "+closed"));
  // Removes the test's listener, because it writes into a list that is destroyed before the animated object.
  animator.exited.RemoveAll();
}

TEST_F(AnimationTest, TweensGoForwardAndBack) {
  TweenScale& tween = object.Add<TweenScale>();
  tween.duration = 0.2f;
  int ends = 0;
  tween.finished.Add([&] { ++ends; });
  tween.Restart();
  // `Restart` applies the starting scale at once, before a frame has passed.
  EXPECT_EQ(object.LocalScale().x, 0);
  Step(3);
  EXPECT_EQ(object.LocalScale().x, 1);
  tween.PlayReverse();
  Step(3);
  EXPECT_EQ(object.LocalScale().x, 0);
  // Reaching the end is told in both directions, once forward and once backward.
  EXPECT_EQ(ends, 2);
}

}  // namespace
}  // namespace veloria
