/*
 * Plays made-up taps, drags, wheel turns and keys to buttons, sliders, text fields, scroll views
 * and lists. Hear puts raw events into Input, Step runs a frame in which they are handled, and the
 * tests then look at what the listeners were told. A frame lasts 0.1 s, so the number of steps
 * between two taps decides whether they count as one double tap. The language and some callbacks
 * are shared by the whole program and must be put back after use.
 */
#include "engine/draw/Box.h"
#include "engine/draw/DrawOrder.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/Translation.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using Kind = RawInput::Kind;

class WidgetTest : public WorldTest {
 protected:
  void TearDown() override {
    SetLanguage(Language::Persian);
    WorldTest::TearDown();
  }
  // Creates a button, field or other control for a test, with its middle at this point of the screen.
  template <typename T>
  T& Make(Vec2 place, Vec2 size, Object* parent = nullptr) {
    Object& object = Object::Create("widget", parent);
    object.SetSize(size);
    object.SetLocalPosition(place);
    T& widget = object.Add<T>();
    object.Add<TouchArea>();
    return widget;
  }
  // Only hands the event over; nothing reacts to it before the next Step.
  void Hear(Kind kind, Vec2 place, Vec2 delta = {}) { input.Add({.kind = kind, .position = place, .delta = delta}); }
  // Press and lift fall into two frames, so a tap takes 0.2 s.
  void Tap(Vec2 place) {
    Hear(Kind::PointerDown, place);
    Step();
    Hear(Kind::PointerUp, place);
    Step();
  }
  // The press shares a frame with the first move, because no Step lies between them. A drag from
  // -100 to 100 in 4 steps moves by 50 in each frame, and the lift gets a frame of its own.
  void Drag(Vec2 from, Vec2 to, int steps) {
    Hear(Kind::PointerDown, from);
    for (int i = 1; i <= steps; ++i) {
      Hear(Kind::PointerMove, Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
      Step();
    }
    Hear(Kind::PointerUp, to);
    Step();
  }
  // The key goes down and up within one frame, so the next call is a new press and not the
  // repetition of a held key.
  void Key(const std::string& name) {
    input.Add({.kind = Kind::KeyDown, .text = name});
    input.Add({.kind = Kind::KeyUp, .text = name});
    Step();
  }
  void Type(const std::string& text) {
    input.Add({.kind = Kind::Text, .text = text});
    Step();
  }

  Input input{world};
};

TEST_F(WidgetTest, TheTopmostButtonIsTapped) {
  std::string taps;
  const auto add = [&](const char* name, Vec2 place, Vec2 size, Object* parent = nullptr) -> Button& {
    Button& button = Make<Button>(place, size, parent);
    button.tap.Add([&taps, name] { taps += name; });
    return button;
  };
  add("a", {0, 0}, {300, 300});
  Button& b = add("b", {100, 0}, {100, 100});
  add("c", {0, 0}, {20, 20}, &b.GetObject());
  struct Case {
    Vec2 place;
    const char* taps;
  };
  // At {55, 0} both a and b are hit, and b, which was added later, wins. At {100, 40} the finger
  // is 30 beyond the edge of the small c and still taps it, so a small button can be touched in a
  // wider area than its own size.
  for (const Case& one : {Case{{-100, 0}, "a"}, Case{{55, 0}, "b"}, Case{{100, 40}, "c"}, Case{{0, 200}, ""}}) {
    taps.clear();
    Tap(one.place);
    EXPECT_EQ(taps, one.taps) << one.place.x;
  }
  // A disabled button still keeps taps from what lies below it; a hidden button doesn't.
  b.interactable = false;
  taps.clear();
  Tap({55, 0});
  EXPECT_EQ(taps, "");
  b.GetObject().SetActive(false);
  // Lets a second pass, because a tap at the same place right after the last one could be taken
  // for the rest of a double tap.
  Step(10);
  Tap({55, 0});
  EXPECT_EQ(taps, "a");
  // If the finger leaves the button before it is lifted, the button isn't pressed.
  Hear(Kind::PointerDown, {-100, 0});
  Step();
  Hear(Kind::PointerUp, {-300, 0});
  Step();
  EXPECT_EQ(taps, "a");
}

TEST_F(WidgetTest, AButtonThatItsOwnTapMadeUselessLiesFlat) {
  Box& face = Make<Box>({0, 0}, {300, 300});
  face.lip = 7;
  Button& button = face.GetObject().Add<Button>();
  button.tap.Add([&] { button.interactable = false; });
  // Calls by hand what happens to a button when a frame is drawn, since no window draws in this
  // test. The order itself is thrown away.
  const auto look = [&] {
    DrawOrder order;
    button.Join(order);
  };
  Hear(Kind::PointerDown, {0, 0});
  Step(2);
  look();
  Hear(Kind::PointerUp, {0, 0});
  Step();
  for (int i = 0; i < 4; ++i, Step()) look();
  EXPECT_EQ(face.lip, 0);
  button.interactable = true;
  look();
  // The box was drawn pressed and then flat in between, so the button must have kept the first
  // height of 7 to be able to give it back.
  EXPECT_EQ(face.lip, 7);
}

TEST_F(WidgetTest, TheSecondTapOfADoubleTapMeansNothingElse) {
  std::string taps;
  Make<Button>({0, 0}, {300, 300}).tap.Add([&] { taps += "below "; });
  Button& close = Make<Button>({50, 0}, {100, 100});
  close.tap.Add([&] {
    taps += "close ";
    close.GetObject().SetActive(false);
  });
  Tap({50, 0});
  // The first tap has hidden the upper button, so this one would hit the button below. It comes at
  // once and only 2 units away, and is therefore swallowed as the second half of a double tap. The
  // next tap is 36 units away and counts.
  Tap({52, 0});
  EXPECT_EQ(taps, "close ");
  Tap({16, 0});
  EXPECT_EQ(taps, "close below ") << "a quick tap beside it, as on the next card of a hand";
  Step(3);
  Tap({50, 0});
  EXPECT_EQ(taps, "close below below ");
}

TEST_F(WidgetTest, WhoeverTapsOnAfterSomethingHasClosedMeansNothingElse) {
  int below = 0;
  Make<Button>({0, 0}, {300, 300}).tap.Add([&] { ++below; });
  Button& close = Make<Button>({50, 0}, {100, 100});
  close.tap.Add([&] { close.GetObject().SetActive(false); });
  // The number of frames between two taps, so that they follow each other after 0.2 to 0.6 s.
  for (const int pause : {0, 1, 2, 4}) {
    close.GetObject().SetActive(true);
    // A tap takes two frames and the pause is added to them, so presses follow each other after 2
    // to 6 frames. The third tap must be swallowed as well, although the first one lies up to 1.2
    // s back by then: what counts is the time since the tap before it.
    for (int tap = 0; tap < 3; ++tap, Step(pause)) Tap({50, 0});
    EXPECT_EQ(below, 0) << pause;
    Step(10);
  }
  // A whole second without a tap ends the series, and the button below can be tapped again.
  Tap({50, 0});
  EXPECT_EQ(below, 1);
}

TEST_F(WidgetTest, AButtonThatAppearsOnTheLastOneIsMeantByTheNextTap) {
  std::string taps;
  Button& pause = Make<Button>({0, 0}, {100, 100});
  Button& film = Make<Button>({0, 0}, {300, 300});
  // It was created before the film and would lie below it, so it has to be moved to the top.
  pause.GetObject().MoveLast();
  pause.GetObject().SetActive(false);
  pause.tap.Add([&] { taps += "pause "; });
  film.tap.Add([&] {
    taps += "show ";
    pause.GetObject().SetActive(true);
  });
  Tap({0, 0});
  Tap({0, 0});
  EXPECT_EQ(taps, "show ") << "a double tap";
  // One more frame is enough here, unlike after something has closed: a button that has just
  // appeared under the finger is what the next tap is aimed at. Only the immediate second tap is
  // dropped.
  Step(1);
  Tap({0, 0});
  Step(2);
  Tap({0, 0});
  EXPECT_EQ(taps, "show pause pause ");
}

TEST_F(WidgetTest, ATurnOfTheWheelBetweenTwoClicksTellsThemApart) {
  int below = 0;
  Make<Button>({0, 0}, {300, 300}).tap.Add([&] { ++below; });
  Button& close = Make<Button>({0, 0}, {100, 100});
  close.tap.Add([&] { close.GetObject().SetActive(false); });
  Tap({0, 0});
  // Without this turn, the second tap would be swallowed like the quick taps in the tests above.
  // Using the wheel shows that the two clicks don't belong together.
  Hear(Kind::Wheel, {0, 0}, {0, -1});
  Step();
  Tap({0, 0});
  EXPECT_EQ(below, 1);
}

TEST_F(WidgetTest, WhatClosesByItselfTakesTheTapsAlongThatWereOnTheirWay) {
  int taps = 0;
  Make<Button>({0, 0}, {300, 300}).tap.Add([&] { ++taps; });
  Step(10);
  // Tells the input that a window has gone without a tap. A finger that was already on its way to
  // it would now hit the button below, so the tap one frame later is dropped. Two frames later, a
  // tap at another place counts.
  input.ForgetWindow();
  Step();
  Tap({0, 0});
  EXPECT_EQ(taps, 0);
  Step(2);
  Tap({100, 0});
  EXPECT_EQ(taps, 1);
}

TEST_F(WidgetTest, ADoubleTapLeavesTheFocusInTheFieldThatItHasOpened) {
  InputField& field = Make<InputField>({0, 500}, {300, 60});
  field.label = Object::Create("label", &field.GetObject()).Add<RtlText>();
  // The second tap lands beside the field and would end the typing there. ExpectNewTap, called by
  // the listener, keeps it from doing so.
  Make<Button>({0, 0}, {100, 100}).tap.Add([&] {
    field.Focus();
    input.ExpectNewTap();
  });
  Tap({0, 0});
  Tap({0, 0});
  Type("x");
  EXPECT_EQ(field.Text(), "x");
}

TEST_F(WidgetTest, KeysAndThePointerAreNewForOneFrame) {
  input.Add({.kind = Kind::KeyDown, .text = "Escape"});
  Hear(Kind::PointerDown, {5, 6});
  Step();
  // Being pressed is news for a single frame, while being held lasts until the pointer is lifted.
  EXPECT_TRUE(input.WasBackPressed() && input.WasPointerPressed() && input.IsPointerHeld());
  input.Add({.kind = Kind::KeyDown, .text = "Escape"});  // while a key is held, the system reports it again and again
  Step();
  EXPECT_FALSE(input.WasBackPressed() || input.WasPointerPressed());
  EXPECT_TRUE(input.IsPointerHeld());
}

TEST_F(WidgetTest, TheMouseShowsWhatItPointsAt) {
  Button& key = Make<Button>({0, 0}, {100, 100});
  Make<InputField>({0, 300}, {100, 100}).label = Object::Create("label", &key.GetObject()).Add<RtlText>();
  std::vector<std::string> seen;
  input.pointed = [&](bool isText, bool isKey) { seen.push_back(isText ? "text" : isKey ? "key" : "nothing"); };
  for (const float y : {0.0f, 300.0f, 600.0f, 0.0f}) {
    Hear(Kind::PointerMove, {0, y});
    Step(2);
    // Switched off after the first round, so that the last move, back to the same place, finds
    // nothing to tap. The list holds "nothing" twice, which shows that a move is reported even if
    // the answer is the same as before.
    key.interactable = false;
  }
  EXPECT_THAT(seen, ElementsAre("key", "text", "nothing", "nothing"));
}

TEST_F(WidgetTest, EveryFingerIsFollowedAlone) {
  const auto touch = [&](Kind kind, std::int64_t id, Vec2 place) {
    input.Add({.kind = kind, .position = place, .id = id});
  };
  touch(Kind::TouchDown, 1, {0, 0});
  touch(Kind::TouchDown, 2, {50, 0});
  touch(Kind::TouchMove, 2, {60, 5});
  touch(Kind::TouchMove, 2, {70, 5});
  Step();
  ASSERT_EQ(input.Touches().size(), 2u);
  // Both moves of the second finger came in one frame, so their ways add up: from 50 to 70 and
  // from 0 to 5. In the next frame it rests, and its delta must go back to zero.
  EXPECT_EQ(input.Touches()[1].delta, Vec2(20, 5));
  touch(Kind::TouchUp, 1, {0, 0});
  Step();
  ASSERT_EQ(input.Touches().size(), 1u);
  EXPECT_EQ(input.Touches()[0].id, 2);
  EXPECT_EQ(input.Touches()[0].delta, Vec2());
}

TEST_F(WidgetTest, AListenerEndsWithItsOwner) {
  Button& button = Make<Button>({0, 0}, {100, 100});
  Button& other = Make<Button>({0, 300}, {100, 100});
  int taps = 0;
  // Names another object as the owner of the listener. When that object is destroyed, the listener
  // must go too, or it would be called on behalf of something that is no longer there.
  button.tap.Add(other, [&] { ++taps; });
  Tap({0, 0});
  other.GetObject().Destroy();
  Step();
  Tap({0, 0});
  EXPECT_EQ(taps, 1);
}

TEST_F(WidgetTest, SilentChangesTellNobody) {
  std::vector<float> told;
  Slider& slider = Make<Slider>({0, 0}, {200, 40});
  slider.maximum = 10;
  slider.isWhole = true;
  slider.changed.Add([&](float value) { told.push_back(value); });
  // 7.4 is rounded to 7 and told to nobody. Setting 7 again changes nothing and is silent too,
  // while 30 is cut to the maximum and reported as 10.
  slider.SetSilently(7.4f);
  EXPECT_EQ(slider.Value(), 7);
  slider.Set(7);
  slider.Set(30);
  // In Persian the slider runs from right to left. The place -85 is 185 of 200 away from the right
  // edge, that is 9.25 of 10, and is rounded to 9.
  Drag({-100, 0}, {-85, 0}, 1);  // the slider moves as soon as the finger does
  Toggle& toggle = Make<Toggle>({0, 300}, {100, 100});
  toggle.changed.Add([&](bool isOn) { told.push_back(isOn ? 1 : 0); });
  toggle.SetSilently(true);
  Button::anyTap = [&] { told.push_back(-1); };  // writes down a -1 whenever the game would play the sound of a tap
  Tap({0, 300});
  // This callback belongs to all buttons and writes into a local list, so it has to be removed
  // before the test ends.
  Button::anyTap = {};
  EXPECT_THAT(told, ElementsAre(10, 9, 0, -1));
}

TEST_F(WidgetTest, AFieldKeepsWhatIsTypedWithinItsLimit) {
  InputField& field = Make<InputField>({0, 0}, {300, 60});
  Object& label = Object::Create("label", &field.GetObject());
  label.SetSize({300, 60});
  field.label = label.Add<RtlText>();
  field.limit = 6;
  std::vector<std::string> told;
  field.changed.Add([&](const std::string& text) {
    told.push_back(text);
    // Changes the text from within the listener. The field takes the new text but doesn't call the
    // listener again, so "ok" is missing from the list below and no endless loop can begin.
    if (text == "bad") field.SetText("ok");
  });
  field.Focus();
  Type("سلام");
  Key("Backspace");
  Type("😀😀");  // the text field has only room for one more emoji, because each counts as two characters
  EXPECT_EQ(field.Text(), "سلا😀");
  field.SetText("bad");
  EXPECT_EQ(field.Text(), "ok");
  EXPECT_THAT(told, ElementsAre("سلام", "سلا", "سلا😀", "bad"));
  // Checks that a tap beside the text field ends the typing.
  Tap({0, 500});
  Type("x");
  EXPECT_EQ(field.Text(), "ok");
  // If a window has only one text field, the player can type there as soon as the window opens.
  field.focused = true;
  field.GetObject().SetActive(false);
  field.GetObject().SetActive(true);
  Type("!");
  EXPECT_EQ(field.Text(), "ok!");
}

// A text field that has shown an error looks normal again when the game puts a new text into it.
TEST_F(WidgetTest, ARefusedFieldIsCalmAgainWhenItIsFilledAnew) {
  InputField& field = Make<InputField>({0, 0}, {300, 60});
  const Box& box = field.GetObject().Add<Box>();
  const Gradient calm = box.border;
  // Both ways of filling the field must clear the error, the silent one as well. The pointers to
  // the two methods let one loop test them, and the added letter makes it a new text each time.
  for (const auto& fill : {&InputField::SetText, &InputField::SetSilently}) {
    field.ShowError();
    ASSERT_NE(box.border, calm);
    (field.*fill)(field.Text() + "a");
    EXPECT_EQ(box.border, calm);
  }
}

TEST_F(WidgetTest, AFieldTakesAndGivesTheClipboard) {
  InputField& field = Make<InputField>({0, 0}, {300, 60});
  field.label = Object::Create("label", &field.GetObject()).Add<RtlText>();
  field.limit = 10;
  field.SetText("ab");
  field.Focus();
  Application::SetClipboard("1\n2");
  Key("Left");
  // The caret stands between a and b. This field has one line, so the line break from the
  // clipboard becomes a space.
  Key("Paste");
  EXPECT_EQ(field.Text(), "a1 2b");
  Key("SelectAll");
  Key("Copy");
  // The first paste replaces the selected text by itself and the second one appends it. That makes
  // exactly 10 characters, the limit.
  Key("Paste");
  Key("Paste");
  EXPECT_EQ(field.Text(), "a1 2ba1 2b");
  Key("SelectAll");
  Type("x");
  EXPECT_EQ(field.Text(), "x");
  Key("SelectAll");
  Key("Cut");
  EXPECT_EQ(field.Text(), "");
  EXPECT_EQ(Application::Clipboard(), "x");
}

TEST_F(WidgetTest, AFieldOfSeveralLinesKeepsItsBreaksAndGrowsWithThem) {
  InputField& field = Make<InputField>({0, 0}, {300, 50});
  Object& label = Object::Create("label", &field.GetObject());
  // Ties the label to the corners of the field, so that it grows along with it.
  label.SetAnchors({}, {1, 1});
  label.SetSize({300, 50});
  field.label = label.Add<RtlText>();
  field.label->wraps = true;
  field.lines = 3;
  field.tallest = 90;
  Rect typedAt;
  input.startTyping = [&](const Rect& place) { typedAt = place; };
  field.Focus();
  Application::SetClipboard("one\r\ntwo");
  Key("Paste");
  // The two characters of a Windows line break become a single one.
  EXPECT_EQ(field.Text(), "one\ntwo");
  EXPECT_GT(field.GetObject().Size().y, 50);
  Key("NewLine");
  Key("Paste");
  // After the second break the field has its three lines, so the break within the pasted text
  // becomes a space.
  EXPECT_EQ(field.Text(), "one\ntwo\none two");
  EXPECT_EQ(field.GetObject().Size().y, 90);
  // The place handed to startTyping must follow the growing field and not stay at the height of 50
  // that it had when it got the focus.
  EXPECT_EQ(typedAt.height, 90);  // a phone's keyboard leaves all of it free
  Key("Up");
  Key("Up");
  // The caret was at the end of the last line, and two lines up it stands at the end of "one".
  Type("x");
  EXPECT_EQ(field.Text(), "onex\ntwo\none two");
  // Down and Home lead to the start of "two", where Delete takes the t; End and Backspace take the
  // o. TextHome and TextEnd go to the start and end of the whole text, where the first o and the
  // last one are deleted.
  for (const char* key : {"Down", "Home", "Delete", "End", "Backspace", "TextHome", "Delete", "TextEnd", "Backspace"}) {
    Key(key);
  }
  EXPECT_EQ(field.Text(), "nex\nw\none tw");
  // In a text field with several lines, the Return key begins a new line, unless the game uses this key for sending the
  // text.
  field.SetText("a");
  Key("Return");
  EXPECT_EQ(field.Text(), "a\n");
  int sent = 0;
  field.submitted.Add([&] { ++sent; });
  Key("Return");
  EXPECT_EQ(field.Text(), "a\n");
  EXPECT_EQ(sent, 1);
}

TEST_F(WidgetTest, ATapBesideTheTextOfAFieldMeansItsEnd) {
  InputField& field = Make<InputField>({0, 0}, {300, 60});
  Object& label = Object::Create("label", &field.GetObject());
  label.SetSize({300, 60});
  field.label = label.Add<RtlText>();
  for (const Align side : {Align::Left, Align::Right}) {
    field.label->align = side;
    for (const char* text : {"0912", "سلام"}) {
      field.SetText(text);
      // Taps at the free side, far from the letters. Persian begins at the right, so beside a text
      // aligned to the left the nearest letter is its first one; the x must land at the end all
      // the same.
      Tap({side == Align::Left ? 140.0f : -140.0f, 0});
      Type("x");
      EXPECT_EQ(field.Text(), std::string(text) + "x") << static_cast<int>(side);
      Step(5);  // waits, because two quick taps would select the whole word
    }
  }
}

TEST_F(WidgetTest, KeysAndFingersSelectAPartOfAField) {
  InputField& field = Make<InputField>({0, 0}, {300, 60});
  Object& label = Object::Create("label", &field.GetObject());
  label.SetSize({300, 60});
  field.label = label.Add<RtlText>();
  field.Focus();
  struct Case {
    const char* text;
    std::vector<const char*> keys;
    const char* left;  // the text that must be left in the text field after the selected letters were replaced by an x
  };
  // Left and Right follow the screen and not the order of the letters: at the end of a Persian
  // text, SelectRight goes back into it. Digits run from left to right even there, so Left passes
  // the 2 before the 1. With a selection, a plain arrow only goes to that end of it. Backspace
  // takes a Persian vowel sign off its letter, but removes an emoji joined from several as a
  // whole.
  for (const Case& one : std::vector<Case>{
           {"one two three", {"SelectLeft", "SelectLeft"}, "one two thrx"},
           {"one two three", {"SelectWordLeft", "SelectWordLeft"}, "one x"},
           {"one two three", {"Home", "SelectWordRight", "SelectLeft"}, "x two three"},
           {"one two three", {"SelectHome", "Right", "WordBackspace"}, "one two x"},
           {"one two three", {"SelectWordLeft", "Left", "WordLeft", "Delete"}, "one xwo three"},
           {"one two", {"WordLeft", "SelectEnd", "Backspace"}, "one x"},
           {"سلام دنیا", {"SelectRight", "SelectRight"}, "سلام دنx"},
           {"سلام دنیا", {"SelectWordRight"}, "سلام x"},
           {"سلام دنیا", {"Home", "SelectWordLeft", "Delete"}, "xدنیا"},
           {"سلام 12", {"Home", "Left", "Left", "Left", "Left", "Left"}, "سلام 1x2"},
           {"لطفاً بیا", {"Home", "Left", "Left", "Left", "Left", "Left"}, "لطفاً xبیا"},
           {"لطفاً", {"Backspace"}, "لطفاx"},
           {"a👨‍👩‍👧🇮🇷👍🏽", {"Left", "Left", "Backspace", "Right", "Delete"}, "a🇮🇷x"},
       }) {
    field.SetText(one.text);
    for (const char* key : one.keys) Key(key);
    Type("x");
    EXPECT_EQ(field.Text(), one.left);
  }

  field.SetText("one two three");
  // One unit to the right of the caret, which puts the finger on the letter that follows it. The
  // field lies in the middle of the screen, so places in the label are also places on the screen.
  const auto placeOf = [&](std::size_t index) { return field.label->CaretAt(index) + Vec2{1, 0}; };
  Step(10);
  // Two quick taps on the w select the word around it without the spaces.
  Tap(placeOf(5));
  Tap(placeOf(5));
  Key("Cut");
  EXPECT_EQ(Application::Clipboard(), "two");
  // Dragging from the start to the fourth letter selects "one" and the space behind it.
  Drag(placeOf(0), placeOf(4), 3);
  Key("Copy");
  EXPECT_EQ(Application::Clipboard(), "one ");
  field.SetText("one two\nthree four");
  Step(10);
  // Place 9 is the h of "three" in the second line. The word must end at the line break, which has
  // to survive the cut.
  Tap(placeOf(9));
  Tap(placeOf(9));
  Key("Cut");
  EXPECT_EQ(field.Text(), "one two\n four");
}

TEST_F(WidgetTest, TabLeadsToTheNextFieldThatCanBeTapped) {
  InputField& first = Make<InputField>({0, 400}, {300, 60});
  Make<InputField>({0, 300}, {300, 60}).interactable = false;
  Make<InputField>({0, 200}, {300, 60});
  // A button that covers a text field, as an open window would do; the Tab key must skip this field.
  Make<Button>({0, 200}, {400, 90});
  InputField& last = Make<InputField>({0, 100}, {300, 60});
  first.Focus();
  // The first Tab skips the disabled and the covered field and reaches the last one. The second
  // Tab goes round to the first field, and BackTab leads from there to the last again, so the
  // letters arrive as x, x, x and y in turn.
  for (const char* key : {"Tab", "Tab", "BackTab"}) {
    Type("x");
    Key(key);
  }
  Type("y");
  EXPECT_EQ(first.Text(), "xx");
  EXPECT_EQ(last.Text(), "xy");
}

TEST_F(WidgetTest, TheReturnKeyAnswersNothingBelowAWindow) {
  InputField& field = Make<InputField>({0, 0}, {300, 60});
  Object& window = Make<Button>({0, 0}, {400, 400}).GetObject();
  window.SetActive(false);
  int submitted = 0;
  field.submitted.Add([&] {
    ++submitted;
    window.SetActive(true);
  });
  field.Focus();
  // Two presses of Return arrive in the same frame. The first one opens the window over the field,
  // and from then on the field must not answer, neither to the second press nor to a later key,
  // although it still has the focus.
  input.Add({.kind = Kind::KeyDown, .text = "Return"});
  Key("Return");
  Key("NewLine");
  EXPECT_EQ(submitted, 1);
  // With the window gone, the field answers again without a new tap.
  window.SetActive(false);
  Key("Return");
  EXPECT_EQ(submitted, 2);
}

TEST_F(WidgetTest, TextsFollowTheLanguageUntilCodeWritesThem) {
  Object& object = Object::Create("text");
  RtlText& text = object.Add<RtlText>();
  Translation& translation = object.Add<Translation>();
  translation.fa = "سلام";
  translation.en = "Hello";
  ApplyLanguage(object);
  EXPECT_EQ(text.text, "سلام");
  SetLanguage(Language::English);
  EXPECT_EQ(text.text, "Hello");
  // This is neither of the two translations, so the change of language below must leave it alone.
  text.text = "3 players";
  SetLanguage(Language::Persian);
  EXPECT_EQ(text.text, "3 players");
}

TEST_F(WidgetTest, SentencesKeepTheirDirectionWhateverLettersANameHas) {
  Object& object = Object::Create("text");
  RtlText& text = object.Add<RtlText>();
  Translation& translation = object.Add<Translation>();
  // Compares where the caret stands before the first and after the last letter.
  const auto readsFromLeft = [&] { return text.CaretAt(0).x < text.CaretAt(text.text.size()).x; };
  // Each sentence begins with a name in the other script. Its direction must come from the
  // language of the sentence, not from its first letter.
  translation.Set({.fa = "Guest of Shiraz رفت", .en = "مهمان شیراز left"});
  EXPECT_FALSE(readsFromLeft());
  SetLanguage(Language::English);
  EXPECT_TRUE(readsFromLeft());
  // A text that a player has written, which is the same in both languages of the game.
  translation.SetBoth("یک دوست old");
  // The language is English now, yet the text reads from the right, because with SetBoth its own
  // letters decide.
  EXPECT_FALSE(readsFromLeft());
}

class ScrollTest : public WidgetTest {
 protected:
  ScrollRect& MakeView(float length) {
    ScrollRect& view = Make<ScrollRect>({0, 0}, {200, 400});
    view.content = Object::Create("content", &view.GetObject());
    view.content->SetSize({200, length});
    // The content was set after the view was created, so the view has to arrange it for the
    // current language once more.
    view.OnLanguage();
    return view;
  }
};

TEST_F(ScrollTest, ContentFollowsTheFingerGlidesOnAndStops) {
  ScrollRect& view = MakeView(2000);
  int changes = 0;
  view.changed.Add([&](Vec2) { ++changes; });
  // 1 is the start of the content and 0 its end.
  EXPECT_EQ(view.NormalizedPosition().y, 1);
  Drag({0, -100}, {0, 100}, 4);
  const float released = view.content->AnchoredPosition().y;
  EXPECT_GT(released, 150);
  EXPECT_GT(view.velocity.y, 100);
  // Counted before the finger's speed carries the list on, so that the changes during the glide
  // can be told from those of the drag.
  const int changesByHand = changes;
  Step(60);
  EXPECT_GT(view.content->AnchoredPosition().y, released + 50);
  EXPECT_GT(changes, changesByHand + 3);
  EXPECT_EQ(view.velocity.y, 0);
  view.SetVerticalNormalizedPosition(0.25f);
  // A view of 400 can move a content of 2000 by 1600, and a quarter from the end is 0.75 * 1600 =
  // 1200.
  EXPECT_FLOAT_EQ(view.content->AnchoredPosition().y, 1200);
}

TEST_F(ScrollTest, AListThatATapHasOpenedCanBeSwipedAtOnce) {
  ScrollRect& view = MakeView(2000);
  Tap({0, -100});
  // Without waiting, a press at the same place follows the tap. It must be able to drag the list
  // and not be dropped as half of a double tap.
  Input::Get().ExpectNewTap();
  Drag({0, -100}, {0, 100}, 4);
  EXPECT_GT(view.content->AnchoredPosition().y, 150);
}

TEST_F(ScrollTest, AFingerThatStopsTheListTapsNothingAndCanDragOn) {
  ScrollRect& view = MakeView(4000);
  int taps = 0;
  // Covers the whole content, so that a tap hits it wherever the list has glided to.
  Make<Button>({0, 0}, {200, 4000}, view.content.Get()).tap.Add([&] { ++taps; });
  Drag({0, -100}, {0, 100}, 4);
  Step();
  // The list still glides, so this touch stops it and the button must hear nothing. The next tap
  // finds it at rest and counts.
  Tap({0, 0});
  EXPECT_EQ(taps, 0);
  EXPECT_EQ(view.velocity, Vec2());
  Tap({0, 0});
  EXPECT_EQ(taps, 1);
  Drag({0, -100}, {0, 100}, 4);
  const float thrown = view.content->AnchoredPosition().y;
  // Catches the gliding list and drags on with the same touch, which must neither lose its way nor
  // count as a tap.
  Drag({0, -100}, {0, 100}, 4);
  EXPECT_GT(view.content->AnchoredPosition().y, thrown + 150);
  EXPECT_EQ(taps, 1);
}

TEST_F(ScrollTest, RowsThatGoAreTappedOneAfterTheOtherButNotTheKeysOfOne) {
  // Stands for a list whose rows move up when one goes. Setting `shiftedAt` tells the input that
  // something else has come under the finger on purpose.
  struct Rows : Component, ShiftingKeys {
    std::optional<Vec2> Follow(Vec2 place) const override { return place; }
  };
  ScrollRect& view = MakeView(400);
  Rows& rows = view.content->Add<Rows>();
  for (const bool doRowsGo : {true, false}) {
    int taps = 0;
    // Three buttons lie at the same place, and hiding the top one uncovers the next. If rows go,
    // the three taps count one by one; if not, the second and third are swallowed as the rest of a
    // double tap.
    for (int i = 0; i < 3; ++i) {
      Button& key = Make<Button>({0, -200}, {200, 100}, view.content.Get());
      key.tap.Add([&] {
        ++taps;
        key.GetObject().SetActive(false);
        if (doRowsGo) rows.shiftedAt = Time::SinceStart();
      });
    }
    for (int i = 0; i < 3; ++i, Step(3)) Tap({0, 0});
    EXPECT_EQ(taps, doRowsGo ? 3 : 1);
    Step(10);
  }
}

TEST_F(ScrollTest, ATapMaySlipWhereNothingFollowsIt) {
  ScrollRect& view = MakeView(2000);
  int taps = 0;
  Button& row = Make<Button>({0, 0}, {200, 2000}, view.content.Get());
  row.tap.Add([&] { ++taps; });
  struct Case {
    Vec2 slip;
    bool isTap;
    // Whether the touch also counts as a tap if the button lies on pages that can be dragged sideways. The finger moves
    // by `slip` before it is lifted.
    bool isTapInPages;
  };
  for (const bool isInPages : {false, true}) {
    view.horizontal = isInPages;
    // A slip of 15 along the list is still a tap, but 30 is a drag. Going 35 sideways disturbs
    // only a view that can move sideways, and 80 is too far in both. The row reaches 100 to either
    // side, so the finger doesn't leave it in these cases.
    for (const Case& one : {Case{{0, 15}, true, true}, Case{{0, 30}, false, false}, Case{{35, 10}, true, false},
                            Case{{80, 0}, false, false}}) {
      taps = 0;
      Drag({0, 0}, one.slip, 2);
      EXPECT_EQ(taps, isInPages ? one.isTapInPages : one.isTap) << one.slip.x << " " << one.slip.y;
      Step(5);
    }
  }
}

TEST_F(ScrollTest, APullBeyondTheEndComesBack) {
  ScrollRect& view = MakeView(800);
  Hear(Kind::PointerDown, {0, 100});
  Hear(Kind::PointerMove, {0, -100});
  Step();
  EXPECT_GT(view.NormalizedPosition().y, 1);
  // When a list is dragged beyond its end, it follows the finger only for a part of the way.
  EXPECT_LT(view.NormalizedPosition().y, 1.5f);
  Hear(Kind::PointerUp, {0, -100});
  Step(40);
  EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 1);
  // Far more than the list has room for: the wheel must stop exactly at the end and not pull
  // beyond it.
  Hear(Kind::Wheel, {0, 0}, {0, -100});
  Step();
  EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 0);
}

TEST_F(ScrollTest, ArrowsMoveAListWhereNobodyWrites) {
  ScrollRect& view = MakeView(2000);
  // Moves the mouse pointer away from the list, which the arrow keys must scroll all the same.
  Hear(Kind::PointerMove, {0, 600});
  const auto press = [&](const char* key) {
    Key(key);
    return view.content->AnchoredPosition().y;
  };
  // An arrow key moves the list by 80 and a page key by 640, from 80 to 720.
  EXPECT_EQ(press("Down"), 80);
  EXPECT_EQ(press("PageDown"), 720);
  EXPECT_EQ(press("Up"), 640);
  InputField& field = Make<InputField>({0, 500}, {300, 60});
  field.label = Object::Create("label", &field.GetObject()).Add<RtlText>();
  field.Focus();
  // The keys belong to the field while it has the focus, so the list stays where it was.
  EXPECT_EQ(press("Down"), 640);
}

TEST_F(ScrollTest, ADragMovesTheViewAroundWhatFitsOrIsAtItsEnd) {
  ScrollRect& page = MakeView(2000);
  ScrollRect& part = MakeView(300);
  part.GetObject().SetParent(page.content.Get());
  struct Case {
    float length;
    float place;
    bool movesPage;
  };
  // A content of 300 fits into the view of 400 and leaves the drag to the page. One of 900 follows
  // the finger from its start, but at its end it has no way left in this direction, and the page
  // moves again.
  for (const Case& one : {Case{300, 1, true}, Case{900, 1, false}, Case{900, 0, true}}) {
    part.content->SetSize({200, one.length});
    part.SetVerticalNormalizedPosition(one.place);
    Drag({0, -100}, {0, 100}, 4);
    EXPECT_EQ(page.content->AnchoredPosition().y > 100, one.movesPage) << one.length << " " << one.place;
    // The page may still glide from the drag, so it is stopped before it is put back; otherwise it
    // would move away again during the next case.
    page.StopMovement();
    page.SetVerticalNormalizedPosition(1);
  }
}

TEST_F(ScrollTest, TheWheelTurnsWhatCanFollowIt) {
  ScrollRect& page = MakeView(2000);
  ScrollRect& part = MakeView(300);
  part.GetObject().SetParent(page.content.Get());
  // Gives the wheel directly to the inner view and returns where both contents are then. One notch
  // moves by 80.
  const auto turn = [&](Vec2 notches) {
    part.OnWheel({.delta = notches});
    return std::pair(page.content->AnchoredPosition().y, part.content->AnchoredPosition());
  };
  EXPECT_EQ(turn({0, -1}), std::pair(80.0f, Vec2())) << "a list that fits";
  part.content->SetSize({200, 900});
  EXPECT_EQ(turn({0, -1}), std::pair(80.0f, Vec2(0, 80)));
  part.SetVerticalNormalizedPosition(0);
  EXPECT_EQ(turn({0, -1}), std::pair(160.0f, Vec2(0, 500))) << "a list at its end";

  for (const Language language : {Language::English, Language::Persian}) {
    SetLanguage(language);
    // A row begins at the left in English and at the right in Persian, so its content moves in
    // opposite directions.
    const float away = language == Language::English ? -80 : 80;
    part.horizontal = true;
    part.vertical = false;
    part.content->SetSize({900, 400});
    part.OnLanguage();
    page.SetVerticalNormalizedPosition(1);
    EXPECT_EQ(turn({0, -1}), std::pair(80.0f, Vec2())) << "a row leaves the wheel to its page";
    // The sideways part is the larger one, so the row follows it and the 0.3 upwards is ignored.
    // The page stays at 80.
    EXPECT_EQ(turn({-away / 80, 0.3f}), std::pair(80.0f, Vec2(away, 0))) << "but not sideways";
    page.SetVerticalNormalizedPosition(0);
    EXPECT_EQ(turn({0, -1}).second, Vec2(away, 0)) << "nor is it turned at the page's end";
    page.vertical = false;
    EXPECT_EQ(turn({0, -1}).second, Vec2(away * 2, 0)) << "where nothing else can follow";
    // Lets the page move again for the second language.
    page.vertical = true;
  }
}

class Numbers : public Component, public ListSource {
 public:
  int count = 0;
  Ref<ListCell> pattern;
  std::vector<int> bound;
  int CellCount(const ListView&) override { return count; }
  float CellSize(const ListView&, int) override { return 100; }
  ListCell* CellView(ListView& list, int dataIndex, int) override {
    // Notes which indexes the list asks for, so that a test can see whether it binds more cells
    // than it shows.
    bound.push_back(dataIndex);
    return &list.TakeCell(*pattern);
  }
};

TEST_F(ScrollTest, AListBindsOnlyWhatIsSeenAndUsesCellsAgain) {
  ListView& list = Make<ListView>({0, 0}, {200, 400});
  Object& owner = Object::Create("owner");
  Numbers& numbers = owner.Add<Numbers>();
  Object& pattern = Object::Create("pattern", &owner);
  // The pattern is there to be copied and must not be seen itself.
  pattern.SetActive(false);
  numbers.pattern = pattern.Add<ListCell>();
  numbers.count = 1000;
  const auto shown = [&] {
    std::vector<int> indexes;
    for (ListCell* cell : list.Cells()) indexes.push_back(cell->dataIndex);
    return indexes;
  };
  list.SetSource(&numbers);
  // A new source is shown with the next frame and not at once.
  EXPECT_THAT(shown(), ElementsAre());
  Step(2);
  EXPECT_THAT(shown(), ElementsAre(0, 1, 2, 3));
  EXPECT_THAT(numbers.bound, ElementsAre(0, 1, 2, 3));

  bool isDone = false;
  list.JumpTo(500, {.viewPart = 0.5f, .seconds = 0.3f, .onDone = [&] { isDone = true; }});
  Step(5);
  EXPECT_TRUE(isDone);
  // Half of the view of 400 lies before cell 500, so the view begins at 50000 - 200 = 49800, which
  // is cell 498.
  EXPECT_THAT(shown(), ElementsAre(498, 499, 500, 501));
  // Cells passed on the way to 500 were used again; otherwise hundreds of children would be left
  // here.
  EXPECT_LE(list.content->ChildCount(), 8u);

  const float position = list.Position();
  numbers.bound.clear();
  list.ReloadInPlace();
  EXPECT_FLOAT_EQ(list.Position(), position);
  // The visible cells were bound anew without a Step, in the place where they were.
  EXPECT_THAT(numbers.bound, ElementsAre(498, 499, 500, 501));
  list.Reload(1);
  EXPECT_THAT(shown(), ElementsAre(996, 997, 998, 999));
  numbers.count = 0;
  list.Reload();
  EXPECT_THAT(shown(), ElementsAre());
}

TEST_F(ScrollTest, AListComesToRestOnACell) {
  ListView& list = Make<ListView>({0, 0}, {200, 400});
  Numbers& numbers = Object::Create("owner").Add<Numbers>();
  Object& pattern = Object::Create("pattern", &numbers.GetObject());
  pattern.SetActive(false);
  numbers.pattern = pattern.Add<ListCell>();
  numbers.count = 50;
  list.snaps = true;
  std::vector<int> snapped;
  // The listener must get the very cell that belongs to the index.
  list.snapped.Add([&](ListView&, int, int index, ListCell* cell) {
    snapped.push_back(index);
    EXPECT_EQ(cell->dataIndex, index);
  });
  list.SetSource(&numbers);
  Step(2);
  Drag({0, -100}, {0, 130}, 4);
  Step(100);
  // Told once, when the list has come to rest, and not for the cells that it passes.
  ASSERT_EQ(snapped.size(), 1u);
  EXPECT_GT(snapped[0], 3);
  // When the list has stopped, one of its rows must lie exactly in the middle.
  const auto cells = list.Cells();
  // The view lies in the middle of the screen, so a cell in its middle has its center at y = 0.
  const auto rests = [](ListCell* cell) { return std::abs(cell->GetObject().WorldRect().Center().y) < 0.1f; };
  const auto resting = std::find_if(cells.begin(), cells.end(), rests);
  ASSERT_NE(resting, cells.end());
  EXPECT_EQ((*resting)->dataIndex, snapped[0]);

  // Several quick turns of the mouse wheel add up, and so do the small movements of a touchpad.
  for (const float notches : {-1.0f, -0.5f, -0.5f, 1.0f, -1.0f}) Hear(Kind::Wheel, {0, 0}, {0, notches});
  Step(100);
  EXPECT_EQ(snapped.back(), snapped[0] + 2);
  for (const float notches : {-1.0f, 1.0f}) Hear(Kind::Wheel, {0, 0}, {0, notches});
  Step(100);
  EXPECT_EQ(snapped.back(), snapped[0] + 2) << "there and back";
}

}  // namespace
}  // namespace veloria
