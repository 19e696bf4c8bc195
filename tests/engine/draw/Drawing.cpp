/*
 * Checks what the window shows and which graphic a touch meets, at several levels. `DrawOrder`
 * collects the visible graphics of the world, `Painter` turns them into batches of quads, and
 * `Textures` renders pictures and hands out uploads; many tests use these without a window. Others
 * open an offscreen window and compare its pixels, often with those of a fresh window that has no
 * earlier frames to reuse. Input tests push SDL events or pass them in directly. Positions are in
 * canvas units, with the canvas 720 wide and 1280 high, its centre at (0, 0) and y pointing up.
 */
#include <SDL2/SDL.h>

#include <thread>

#include "base/Encoding.h"
#include "engine/draw/Box.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Particles.h"
#include "engine/draw/PictureSource.h"
#include "engine/draw/PixelFile.h"
#include "engine/draw/Text.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchShape.h"
#include "tests/engine/Fixture.h"

namespace veloria {

namespace {

constexpr Color red{1, 0, 0, 1};
constexpr Color green{0, 1, 0, 1};
constexpr Color blue{0, 0, 1, 1};

class DrawingTest : public WorldTest {
 protected:
  // The rectangle is left, bottom, width and height in the world, even with a parent, because
  // `SetPosition` sets the world position.
  Object& Put(Rect rect, Object* parent = nullptr) {
    Object& object = Object::Create("thing", parent);
    object.SetSize(rect.Size());
    object.SetPosition(rect.Center());
    return object;
  }
  Box& PutBox(Rect rect, Gradient fill, Object* parent = nullptr) {
    Box& box = Put(rect, parent).Add<Box>();
    box.fill = fill;
    return box;
  }
};

TEST_F(DrawingTest, TouchesMeetWhatIsSeenOnTop) {
  Graphic& low = PutBox({-100, -100, 200, 200}, red);
  // The green box reaches to x = 350, but its parent, which gets the mask below, covers only -50
  // to 50.
  Graphic& masked = PutBox({-50, -50, 400, 100}, green, &Put({-50, -50, 100, 100}));
  masked.GetObject().Parent()->Add<Mask>();
  DrawOrder order;
  // Collects anew for each question, since the test changes layers and angles in between.
  const auto topAt = [&](Vec2 point) {
    order.Collect(world);
    return order.At(point);
  };
  EXPECT_EQ(topAt({0, 0}), &masked);
  EXPECT_EQ(topAt({70, 0}), &low) << "behind the mask's edge";
  EXPECT_EQ(topAt({120, 0}), nullptr);

  // Lifts the lower box above the later one, which normally lies on top.
  SortingLayer& layer = low.GetObject().Add<SortingLayer>();
  layer.layer = "Video";
  EXPECT_EQ(topAt({0, 0}), &low);
  // The box stays on top to the eye but lets touches through to the masked one.
  layer.GetObject().Add<Opacity>().takesTouches = false;
  EXPECT_EQ(topAt({0, 0}), &masked);
  // Turned by 90 degrees about the vertical axis, the box has no width left to be touched.
  masked.GetObject().SetLocalEuler({0, 90, 0});
  EXPECT_EQ(topAt({0, 0}), nullptr) << "seen from the side";
}

TEST_F(DrawingTest, LayersBelowTheUsualOneLieBelowEverythingWithoutALayer) {
  Graphic& usual = PutBox({-50, -50, 100, 100}, red);
  // Created later, this box would lie on top if its layer didn't put it below.
  PutBox({-50, -50, 100, 100}, green).GetObject().Add<SortingLayer>().layer = "Clouds";
  DrawOrder order;
  order.Collect(world);
  EXPECT_EQ(order.At({0, 0}), &usual);
}

TEST_F(DrawingTest, TouchesBesideAShapeGoThroughToWhatLiesBehind) {
  Graphic& behind = PutBox({-50, -50, 100, 100}, red);
  TouchShape& diamond = Put({-50, -50, 100, 100}).Add<TouchShape>();
  // The corners are fractions of the object's size, here the middles of its four sides.
  diamond.points = {{0.5f, 0}, {1, 0.5f}, {0.5f, 1}, {0, 0.5f}};
  DrawOrder order;
  order.Collect(world);
  EXPECT_EQ(order.At({0, 40}), &diamond);
  // The diamond reaches 50 along each axis, so a point is inside if |x| + |y| is at most 50. (0,
  // 40) is; (30, 30) with 60 isn't. A growth of 1.5 raises the limit to 75.
  EXPECT_EQ(order.At({30, 30}), &behind);
  diamond.growth = 1.5f;
  EXPECT_EQ(order.At({30, 30}), &diamond);
}

TEST_F(DrawingTest, ADrawingOfFixedFinenessIsRenderedOnceForAllSizes) {
  Image& image = Put({-50, -50, 100, 100}).Add<Image>();
  image.picture = Picture::Decode(
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" viewBox="0 0 9 9"><path d="M0 0h9v9z"/></svg>)");
  // Limits how finely the drawing is rendered. The four scales below show it 40 to 400 units wide,
  // yet share two renderings.
  image.finest = 3;
  Textures textures;
  Painter painter(textures);
  DrawOrder order;
  std::size_t rendered = 0;
  for (const float scale : {0.4f, 1.0f, 1.7f, 4.0f}) {
    image.GetObject().SetLocalScale(scale);
    order.Collect(world);
    painter.Draw(order, 1);
    rendered += textures.TakeUploads().size();
  }
  EXPECT_EQ(rendered, 2u) << "as it is, and as fine as it can be";
}

TEST_F(DrawingTest, WhatOnlyTheCanvasCutsGoesOnInHigherWindows) {
  // The mask's lower edge lies exactly on the canvas's edge at -640, its upper edge at 460 well
  // inside. Only the first may give way in a higher window.
  Object& page = Put({-340, -640, 680, 1100});
  page.Add<Mask>();
  Graphic& row = PutBox({-340, -900, 680, 400}, green, &page);
  PutBox({-340, 400, 680, 200}, red, &page);
  DrawOrder order;
  order.Collect(world);
  EXPECT_EQ(order.At({0, -800}), &row) << "below the canvas";
  EXPECT_EQ(order.At({0, 500}), nullptr) << "behind the mask's own edge";

  row.GetObject().SetSize({2000, 400});
  // The mask now spans -640 to 40 and crosses the canvas's left edge at -360. It isn't widened
  // then: x = -600 is inside and x = -660 is cut off, although the row goes on to -1300.
  page.SetPosition({-300, -90});
  order.Collect(world);
  EXPECT_EQ(order.At({-600, -600}), &row);
  EXPECT_EQ(order.At({-660, -600}), nullptr) << "a mask that lies across an edge ends where it ends";
}

TEST_F(DrawingTest, AStillSceneGivesTheSameListAndKindsAreDrawnTogether) {
  const std::vector<std::uint8_t> pixels(4 * 4 * 4, 255);
  const Picture picture = Picture::FromPixels(4, 4, pixels);
  std::vector<Object*> cards;
  // The cards are 100 wide and 10 apart, so they overlap and can't be reordered freely. The boxes
  // further below are 12 wide and 18 apart, so they and their pictures can be drawn by kind.
  for (int i = 0; i < 52; ++i) {
    Box& card = PutBox({-300.0f + 10 * static_cast<float>(i), -100, 100, 150}, red);
    card.radius = 10;
    Put({-300.0f + 10 * static_cast<float>(i), -100, 50, 50}, &card.GetObject()).Add<Image>().picture = picture;
    cards.push_back(&card.GetObject());
  }
  for (int i = 0; i < 40; ++i) {
    Box& box = PutBox({-360.0f + 18 * static_cast<float>(i), 200, 12, 40}, red);
    Put({-360.0f + 18 * static_cast<float>(i), 210, 10, 10}, &box.GetObject()).Add<Image>().picture = picture;
  }
  Textures textures;
  Painter first(textures);
  Painter second(textures);
  DrawOrder order;
  order.Collect(world);
  first.Draw(order, 1);
  // A second painter that draws the same order must produce the same list, or a still scene would
  // count as changed.
  second.Draw(order, 1);
  EXPECT_TRUE(second.List().ChangesSince(first.List()).IsEmpty());
  // There are 92 boxes and 92 pictures. Drawn strictly in turn, they would change kind far more
  // than 40 times.
  EXPECT_LE(first.List().Batches().size(), 40u);
  cards[5]->SetLocalScale(1.1f);
  order.Collect(world);
  second.Draw(order, 1);
  EXPECT_FALSE(second.List().ChangesSince(first.List()).IsEmpty());
}

TEST_F(DrawingTest, WhatIsHiddenMayFadeForAMomentWithoutTakingTouches) {
  Box& box = PutBox({0, 0, 10, 10}, Color::Hex(0xFF0000));
  box.GetObject().Add<FadeOut>();
  world.Step(0.1);
  box.GetObject().SetActive(false);
  DrawOrder order;
  order.Collect(world);
  ASSERT_EQ(order.entries.size(), 1u);
  // While it fades, the hidden box is still in the list, but touches no longer meet it.
  EXPECT_FALSE(order.entries[0].takesTouches);
  world.Step(0.2);
  order.Collect(world);
  EXPECT_TRUE(order.entries.empty());
}

TEST_F(DrawingTest, APageThatIsLeftStaysWholeUntilTheNextOneCoversIt) {
  Object& next = PutBox({-360, -640, 720, 1280}, blue).GetObject();
  Object& last = PutBox({-360, -640, 720, 1280}, red).GetObject();
  next.Add<Opacity>().value = 0.5f;
  for (Object* page : {&next, &last}) page->Add<FadeOut>().isPage = true;
  Window window(world, {.width = 90, .height = 160, .isOffscreen = true});
  const auto shoot = [&] {
    const std::vector<std::uint8_t> pixels = window.Screenshot().Pixels();
    // Reads the first pixel and divides by ten, so small rounding differences don't matter: 255
    // becomes 25, and half of it, 127, becomes 12.
    return std::vector<int>{pixels[0] / 10, pixels[1] / 10, pixels[2] / 10};
  };
  // Tests two cases: the next page opens at once, or only after three frames in which no page was visible.
  for (const int unseen : {0, 3}) {
    next.SetActive(false);
    last.SetActive(true);
    // A whole second lets the fade of the previous round end before the red page is measured.
    world.Step(1);
    EXPECT_THAT(shoot(), testing::ElementsAre(25, 0, 0));
    for (int i = 0; i < unseen; ++i) world.Step(0.01);
    last.SetActive(false);
    next.SetActive(true);
    for (int i = 0; i < 3; ++i) {
      world.Step(0.01);
      // The blue page covers half, and the red one below it must still be whole: 127 red and 127
      // blue. If the red page faded too, its share would be smaller.
      EXPECT_THAT(shoot(), testing::ElementsAre(12, 0, 12)) << unseen << " " << i;
    }
    DrawOrder order;
    order.Collect(world);
    // Touches already belong to the new page while the old one can still be seen.
    EXPECT_EQ(&order.At({0, 0})->GetObject(), &next);
    world.Step(0.2);
    // Once the old page is gone, nothing is left behind the half-opaque blue one.
    EXPECT_THAT(shoot(), testing::ElementsAre(0, 0, 12));
  }
}

TEST_F(DrawingTest, GroundsAndBarsReachTheEdgesOfAWindowOfAnyShape) {
  Graphic& ground = PutBox({-360, -640, 720, 1280}, {red, green, blue});
  Graphic& bar = PutBox({-360, -640, 720, 150}, red);
  PutBox({-100, 0, 200, 60}, red);
  Textures textures;
  Painter painter(textures);
  DrawOrder order;
  order.Collect(world);
  // Counts the quads whose bounds contain a point when the canvas is drawn in a window of the
  // given size, in canvas units. This tells how far a graphic was extended and whether a hidden
  // one was left out.
  const auto countAt = [&](Vec2 point, Vec2 window) {
    painter.Draw(order, 1, {-window.x / 2, -window.y / 2, window.x / 2, window.y / 2});
    int count = 0;
    for (const Batch& batch : painter.List().Batches()) {
      for (const Quad& quad : batch.quads) {
        const Bounds area = BoundsOf(quad);
        count += area.left < point.x && point.x < area.right && area.bottom < point.y && point.y < area.top;
      }
    }
    return count;
  };
  // The window is 2276 wide, so it shows x from -1138 to 1138. At -1000 only the ground goes on;
  // the small box touches no edge and stays as it is.
  EXPECT_EQ(countAt({-1000, 200}, {2276, 1280}), 1);
  // The bar touches the left, right and lower edges and is therefore extended along with the
  // ground.
  EXPECT_EQ(countAt({1000, -600}, {2276, 1280}), 2) << "the bar";
  EXPECT_EQ(countAt({0, -780}, {720, 1600}), 2) << "below the bar";
  EXPECT_EQ(countAt({0, 780}, {720, 1600}), 1);
  EXPECT_EQ(order.At({0, 780}), &ground);
  EXPECT_EQ(order.At({0, -780}), &bar) << "touches meet what is seen";
  EXPECT_EQ(order.At({-1000, 200}), &ground);

  Graphic& page = PutBox({-360, -640, 720, 1280}, green);
  order.Collect(world);
  // An opaque page over the whole canvas makes the ground and the small box at this point
  // unnecessary, so one quad remains.
  EXPECT_EQ(countAt({0, 30}, {720, 1600}), 1) << "nobody sees what lies below a page";
  // Now that the page can be seen through, ground, box and page are all drawn: three quads.
  page.color.a = 0.5f;
  EXPECT_EQ(countAt({0, 30}, {720, 1600}), 3) << "while it comes";
}

TEST_F(DrawingTest, ParticlesLiveAsLongAsTheyShould) {
  Particles& sparks = Put({0, 0, 10, 10}).Add<Particles>();
  sparks.Clear();
  sparks.rate = 0;
  sparks.burst = 20;
  sparks.duration = 0.25f;
  sparks.speed = {100, 100};
  // 90 degrees points straight up, so at speed 100 a spark has risen by 30 after three frames of
  // 0.1 s.
  sparks.direction = {90, 90};
  sparks.Play();
  EXPECT_EQ(sparks.particles.size(), 20u);
  Step(3);
  // Playing ends after 0.25 s, but sparks already emitted live on; `IsOver` becomes true only when
  // they are gone too.
  EXPECT_FALSE(sparks.IsPlaying());
  EXPECT_NEAR(sparks.particles[0].position.y, 30, 0.1f);
  Step(8);
  EXPECT_TRUE(sparks.IsOver());
  sparks.Emit(2000);
  // Emitting more than the limit fills up to `most` and drops the rest.
  EXPECT_EQ(sparks.particles.size(), Particles::most);
}

TEST_F(DrawingTest, DrawingOnlyWhatChangedGivesTheSamePicture) {
  PutBox({-360, -640, 720, 1280}, {red, green, blue});
  std::vector<Object*> cards;
  for (int i = 0; i < 12; ++i) {
    Box& card = PutBox({-300.0f + 40 * static_cast<float>(i), -100, 90, 130}, {Color{}, blue});
    card.radius = 12;
    card.borderWidth = 3;
    card.border = green;
    card.shadow = {{0, 0, 0, 0.5f}, {0, -6}, 12, 0};
    card.GetObject().SetLocalEuler({0, 0, 4 * static_cast<float>(i)});
    cards.push_back(&card.GetObject());
  }
  // Goes through a saved file, so writing and reading a screenshot are part of what is compared.
  const auto shoot = [&](Window& window) {
    const std::string path = testing::TempDir() + "changed.png";
    window.SaveScreenshot(path);
    return Picture::Decode(ReadFile(path).value()).Pixels();
  };
  // A pendulum is seen through a gap, whose edges lie between the pixels, and mostly hidden by a solid box.
  Object& gap = Put({-301.3f, 101.7f, 203.1f, 301.9f});
  gap.Add<Mask>().radius = 30;
  Object& pendulum = PutBox({-20, -600, 40, 1200}, red, &gap).GetObject();
  PutBox({-290, 220, 230, 300}, {blue, green, blue});
  Box& veil = PutBox({-300, -200, 600, 500}, Color{1, 1, 1, 0.3f});
  PutBox({-50, 60, 200, 80}, red);
  std::vector<std::uint8_t> changed;
  std::vector<std::uint8_t> changedBelow;
  {
    Window window(world, {.width = 500, .height = 900, .isOffscreen = true});
    const auto first = shoot(window);
    cards[3]->SetLocalPosition(cards[3]->LocalPosition() + Vec3(10, 25));
    cards[7]->SetLocalEuler({0, 40, 0});
    changed = shoot(window);
    // Without a visible change, the comparisons below would prove nothing.
    EXPECT_NE(changed, first);
    // While a large object moves over the screen, the window keeps everything below it in a stored picture. Checks that
    // this picture stays right when some of the objects in it move, appear and disappear.
    for (int i = 0; i < 20; ++i) {
      veil.GetObject().SetLocalEuler({0, 0, static_cast<float>(i)});
      cards[9]->SetLocalEuler({0, 0, static_cast<float>(i)});
      // Gone in frames 2, 6, 10, 14 and 18, and back in the frame after each.
      cards[5]->SetActive(i % 4 != 2);
      pendulum.SetLocalEuler({0, 0, static_cast<float>(i % 7)});
      // From here on this card stays hidden, so the stored picture has to lose it for good.
      if (i == 12) cards[1]->SetActive(false);
      // Changes the order in the middle of the movement: the veil now also covers the box that was
      // drawn after it.
      if (i == 15) veil.GetObject().MoveLast();
      changed = shoot(window);
    }
    // This time the veil rests and only something below it moves.
    cards[2]->SetLocalPosition(cards[2]->LocalPosition() + Vec3(0, 40));
    changedBelow = shoot(window);
  }
  Window window(world, {.width = 500, .height = 900, .isOffscreen = true});
  EXPECT_EQ(changedBelow, shoot(window));
  // Takes the last move back, which restores the scene of the loop's final frame. One fresh window
  // can thus check both pictures, if the later one is compared first.
  cards[2]->SetLocalPosition(cards[2]->LocalPosition() - Vec3(0, 40));
  EXPECT_EQ(changed, shoot(window));
}

TEST_F(DrawingTest, NothingOfAWindowsFormerSizeIsSeenAfterwards) {
  // Adds a centred square of one shade. Its picture is 200 by 200 pixels whatever the size on the
  // canvas, so it is scaled when shown.
  const auto put = [&](float size, std::uint8_t shade) -> Object& {
    const std::vector<std::uint8_t> pixels(200 * 200 * 4, shade);
    Object& object = Put({-size / 2, -size / 2, size, size});
    object.Add<Image>().picture = Picture::FromPixels(200, 200, pixels);
    return object;
  };
  Object& before = put(400, 255);
  std::vector<std::uint8_t> resized;
  const auto leave = [&] {
    // Removes the large bright square that the first screenshot contains. Any of it that remained
    // after the resizing would stand out against the darker ones.
    before.SetActive(false);
    for (const float size : {100.0f, 200.0f}) put(size, 90).SetLocalEuler({0, 0, size / 10});
    Text& words = Put({-300, 300, 600, 200}).Add<Text>();
    words.text = "Veloria";
    words.fontSize = 61;
    words.GetObject().SetLocalEuler({0, 0, 5});
  };
  {
    Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
    window.Screenshot();
    leave();
    // Reaches the SDL window through the current drawing context and resizes it from 360 by 640 to
    // 450 by 800, which keeps the shape and changes only the scale.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 450, 800);
    resized = window.Screenshot().Pixels();
  }
  Window window(world, {.width = 450, .height = 800, .isOffscreen = true});
  // A window opened in the new size has never shown the bright square, so it gives the expected
  // picture.
  EXPECT_TRUE(resized == window.Screenshot().Pixels());
}

TEST_F(DrawingTest, WhatWasSeenBelowDoesntComeBackWhenNothingWasThereMeanwhile) {
  Box& first = PutBox({-200, -200, 400, 400}, red);
  Box& second = PutBox({-10, -300, 20, 20}, green);
  // Present from the start but fully transparent, so that appearing later is a change of colour
  // and not of the set of objects.
  second.color.a = 0;
  Object& veil = PutBox({-300, -200, 600, 500}, Color{1, 1, 1, 0.3f}).GetObject();
  std::vector<std::uint8_t> changed;
  {
    Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
    for (int i = 0; i < 14; ++i) {
      // The veil turns in every frame, so the window has reason to keep what lies below it in a
      // stored picture.
      veil.SetLocalEuler({0, 0, static_cast<float>(i)});
      // In frames 10 and 11 nothing below the veil can be seen. When the green box appears in
      // frame 12, the red one from frame 9 must not return with it.
      if (i == 10) first.color.a = 0;
      if (i == 12) second.color.a = 1;
      changed = window.Screenshot().Pixels();
    }
  }
  Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
  EXPECT_TRUE(changed == window.Screenshot().Pixels());
}

class PauseWitness : public Component {
 public:
  std::vector<bool> told;
  void OnPause(bool isPaused) override { told.push_back(isPaused); }
};

TEST_F(DrawingTest, TheGameIsPausedOnlyWhenItStops) {
  Window window(world, {.width = 100, .height = 100, .isOffscreen = true});
  PauseWitness& witness = Object::Create("witness").Add<PauseWitness>();
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = SDL_WINDOWEVENT_MINIMIZED;
  // Minimizing alone isn't a pause; the witness hears nothing from it.
  SDL_PushEvent(&event);
  Step();
  EXPECT_TRUE(witness.told.empty());
  // Both events are waiting when the frame begins, and each must still be told, in order: paused,
  // then resumed.
  for (const auto kind : {SDL_APP_WILLENTERBACKGROUND, SDL_APP_DIDENTERFOREGROUND}) {
    event = {};
    event.type = kind;
    SDL_PushEvent(&event);
  }
  Step();
  EXPECT_THAT(witness.told, testing::ElementsAre(true, false));
}

TEST_F(DrawingTest, ShortcutsTypeNoLetters) {
  Window window(world, {.width = 100, .height = 100, .isOffscreen = true});
  std::vector<std::string> heard;
  window.listener = [&](const RawInput& input) {
    // Releases of keys are left out, so the list holds presses and typed text.
    if (input.kind != RawInput::Kind::KeyUp) heard.push_back(input.text);
  };
  // Imitates one stroke as SDL reports it: the key goes down, then its text arrives as a separate
  // event.
  const auto press = [&](SDL_Scancode code, SDL_Keycode letter, int with, const char* text) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {.scancode = code, .sym = letter, .mod = static_cast<Uint16>(with)};
    window.HandleEvent(event);
    event = {};
    event.type = SDL_TEXTINPUT;
    SDL_strlcpy(event.text.text, text, sizeof event.text.text);
    window.HandleEvent(event);
  };
  // With Ctrl the physical key decides, although the layout gives it another letter: it means
  // "Paste", and the text that follows is dropped. Without Ctrl, the next stroke gives both the
  // key and the text.
  press(SDL_SCANCODE_V, 0x631, KMOD_LCTRL, "ر");
  press(SDL_SCANCODE_V, 0x631, KMOD_NONE, "ر");
  // Ctrl together with the right Alt is how AltGr appears, which types characters. Its text must
  // therefore pass, unlike that of a shortcut.
  press(SDL_SCANCODE_E, SDLK_e, KMOD_LCTRL | KMOD_RALT, "€");
  EXPECT_THAT(heard, testing::ElementsAre("Paste", "ر", "ر", "E", "€"));
}

TEST_F(DrawingTest, TheMouseHasABackKey) {
  Window window(world, {.width = 100, .height = 100, .isOffscreen = true});
  std::vector<std::string> heard;
  window.listener = [&](const RawInput& input) { heard.push_back(input.text); };
  // The first side button acts like the Escape key, while the right button sends nothing.
  for (const int button : {SDL_BUTTON_X1, SDL_BUTTON_RIGHT}) {
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = static_cast<Uint8>(button);
    SDL_PushEvent(&event);
  }
  Step();
  EXPECT_THAT(heard, testing::ElementsAre("Escape"));
}

TEST_F(DrawingTest, TheGameMakesUpWhatACoveredWindowHoldsUp) {
  Window window(world, {.width = 100, .height = 100, .isOffscreen = true});
  double gone = 0;
  world.On(World::Phase::Draw, [&] {
    // Adds up the time the game believes has passed, to be compared with the real time at the end.
    gone += static_cast<double>(Time::UnscaledDeltaTime());
    // Holds up one frame for 0.7 s. If the game dropped most of that time, it would need over half
    // a second more to reach 0.65 and would miss the limit of 0.9 s.
    if (Time::Frame() == 1) std::this_thread::sleep_for(std::chrono::milliseconds(700));
    if (gone > 0.65) world.Quit();
  });
  window.Run();
  EXPECT_LT(Time::SinceStart(), 0.9);
}

TEST_F(DrawingTest, WhatThePointerHoldsIsLetGoWithTheWindow) {
  Window window(world, {.width = 720, .height = 1280, .isOffscreen = true});
  Input input(world);
  input.Connect(window);
  Slider& slider = Put({-100, -100, 200, 200}).Add<Slider>();
  slider.GetObject().Add<TouchArea>();
  int taps = 0;
  Button& button = Put({-100, 200, 200, 200}).Add<Button>();
  button.GetObject().Add<TouchArea>();
  button.tap.Add([&] { ++taps; });
  // Sends one event and runs a frame, so each takes effect before the next. The window has the
  // canvas's size, so a pixel is a unit, but window positions count from the upper left: (300,
  // 640) is (-60, 0) on the canvas.
  const auto tell = [&](SDL_EventType type, int x, int y) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
      event.motion.x = x;
      event.motion.y = y;
    } else if (type == SDL_WINDOWEVENT) {
      event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    } else {
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = x;
      event.button.y = y;
    }
    SDL_PushEvent(&event);
    Step();
  };
  tell(SDL_MOUSEBUTTONDOWN, 300, 640);
  tell(SDL_MOUSEMOTION, 360, 640);
  const float value = slider.Value();
  EXPECT_GT(value, 0);
  // Losing the focus lets go of the slider. The motion that follows comes without a release in
  // between and must not drag it any further.
  tell(SDL_WINDOWEVENT, 0, 0);
  tell(SDL_MOUSEMOTION, 420, 640);
  EXPECT_EQ(slider.Value(), value);
  // This is (0, 300) on the canvas, the button's centre. Press and release both meet the button,
  // but the lost focus between them cancels the tap.
  tell(SDL_MOUSEBUTTONDOWN, 360, 340);
  tell(SDL_WINDOWEVENT, 0, 0);
  tell(SDL_MOUSEBUTTONUP, 360, 340);
  EXPECT_EQ(taps, 0);
}

TEST_F(DrawingTest, ALongPressOfAReturnKeySendsOnce) {
  Window window(world, {.width = 100, .height = 100, .isOffscreen = true});
  std::vector<std::string> heard;
  window.listener = [&](const RawInput& input) { heard.push_back(input.text); };
  for (const SDL_Keycode key : {SDLK_RETURN, SDLK_KP_ENTER, SDLK_BACKSPACE}) {
    // 0 is the first press, 1 what the system sends while the key is held. Both return keys ignore
    // the second, while Backspace goes on deleting.
    for (const Uint8 repeat : {0, 1}) {
      SDL_Event event{};
      event.type = SDL_KEYDOWN;
      event.key.repeat = repeat;
      event.key.keysym.sym = key;
      SDL_PushEvent(&event);
    }
  }
  Step();
  EXPECT_THAT(heard, testing::ElementsAre("Return", "Return", "Backspace", "Backspace"));
}

TEST_F(DrawingTest, LargePicturesKeepTheirPixelsWhenOthersCome) {
  Window window(world, {.width = 900, .height = 1600, .isOffscreen = true});
  // Shows a picture whose pixels all have the value `shade`. It is so large that no two such pictures fit into one
  // texture of the graphics card.
  const auto put = [&](float left, std::uint8_t shade) {
    const std::vector<std::uint8_t> pixels(1024 * 1280 * 4, shade);
    Put({left, -640, 840, 1280}).Add<Image>().picture = Picture::FromPixels(1024, 1280, pixels);
  };
  const std::string path = testing::TempDir() + "pages.png";
  // Three pictures lie under the white one at the same place, so more large pictures exist than
  // are seen.
  for (std::uint8_t shade = 1; shade < 4; ++shade) put(-360, shade);
  put(-360, 255);
  // Draws once before the others come, so that the white picture already has its place in a
  // texture when the two new ones need theirs.
  window.SaveScreenshot(path);
  put(-120, 254);
  put(120, 253);
  window.SaveScreenshot(path);
  const std::vector<std::uint8_t> seen = Picture::Decode(ReadFile(path).value()).Pixels();
  // Reads a pixel in the middle row. The window shows 1.25 pixels for each unit, so columns 100,
  // 450 and 800 are x = -280, 0 and 280, where the pictures beginning at -360, -120 and 120 lie on
  // top.
  const auto at = [&](int x) { return seen[(800 * 900 + x) * 4]; };
  EXPECT_THAT((std::vector<int>{at(100), at(450), at(800)}), testing::ElementsAre(255, 254, 253));
}

TEST_F(DrawingTest, ADrawingThatABrowserStillLoadsFillsItsPlaceLater) {
  const std::string file = testing::TempDir() + "/late.svg";
  const std::string standIn = R"(<svg viewBox="0 0 9 9"/>)";
  const std::string whole = R"(<svg viewBox="0 0 9 9"><path d="M0 0h9v9h-9z"/></svg>)";
  WriteFile(file, standIn);
  const Picture picture = Picture::Decode(standIn, "late");
  // Ties the picture to the file, so that it can notice when the content is replaced.
  picture.GetSource()->file = file;
  Textures textures;
  textures.Find(picture, 9, 9);
  // Gives the highest byte of each upload, or 0 for one without pixels. An empty drawing gives 0,
  // and a black opaque one 255 because of its alpha.
  const auto take = [&] {
    std::vector<int> darkest;
    for (const Textures::Upload& upload : textures.TakeUploads()) {
      darkest.push_back(upload.pixels.empty() ? 0 : std::ranges::max(upload.pixels));
    }
    return darkest;
  };
  EXPECT_EQ(take(), std::vector{0}) << "nothing of another picture is seen there";
  // Nothing is uploaded again as long as the file holds the empty drawing.
  EXPECT_EQ(take(), std::vector<int>());
  EXPECT_FALSE(textures.HasFilledGaps());
  WriteFile(file, whole);
  EXPECT_EQ(take(), std::vector{255});
  EXPECT_TRUE(textures.HasFilledGaps());
}

TEST_F(DrawingTest, OldSizesStandInUntilTheNewOnesAreRendered) {
  const Picture picture = Picture::Decode(R"(<svg viewBox="0 0 9 9"><path d="M0 0h9v9h-9z"/></svg>)", "square");
  Textures textures;
  // A place is given in fractions of a page; multiplied by the page's size it becomes the width in
  // pixels of what is really there.
  const auto widthOf = [&](int size) {
    const Textures::Place place = textures.Find(picture, size, size);
    return std::lround((place.right - place.left) * Textures::pageSize);
  };
  widthOf(40);
  textures.TakeUploads();
  for (const int size : {50, 60}) {  // the window is pulled larger while the first new size is still to come
    textures.ChangeSizes();
    // Each new size is asked for but not rendered yet, so the one of 40 pixels keeps standing in,
    // also after the second change.
    EXPECT_EQ(widthOf(size), 40);
  }
  textures.TakeUploads();
  EXPECT_EQ(widthOf(60), 60);
}

TEST_F(DrawingTest, KeysComeBeforeLargePicturesAndWorkAheadComesLast) {
  const auto draw = [](const char* name) {
    return Picture::Decode(R"(<svg viewBox="0 0 9 9"><path d="M0 0h9v9h-9z"/></svg>)", name);
  };
  const Picture board = draw("board"), large = draw("large"), title = draw("title"), key = draw("key");
  Textures textures;
  // Asked for first, but only as work ahead: nobody waits for it until `FindSurface` wants it.
  textures.PrepareSurface(board, 1);
  textures.Find(large, 200, 200);
  textures.Find(title, 400, 90);
  textures.Find(key, 30, 30);
  // With no time to spend, each call does as little as it can, which makes the order visible.
  constexpr std::chrono::nanoseconds oneByOne{0};
  std::vector<int> widths;
  while (textures.HasUnrendered() || widths.empty()) {
    for (const Textures::Upload& upload : textures.TakeUploads(oneByOne)) {
      if (!upload.pixels.empty()) widths.push_back(upload.width);
    }
  }
  // The large picture was requested before the title and the key and still comes after them. Each
  // width has one empty pixel on either side, so 400 becomes 402.
  EXPECT_THAT(widths, testing::ElementsAre(402, 32, 202)) << "with the empty pixels around them";
  EXPECT_FALSE(textures.IsAwaited(board));
  textures.FindSurface(board, 1);
  EXPECT_TRUE(textures.IsAwaited(board));
  textures.TakeUploads();
  EXPECT_FALSE(textures.IsAwaited(board));
}

TEST_F(DrawingTest, ALargeDrawingThatIsRenderedInPiecesLooksTheSame) {
  const Picture picture =
      Picture::Decode(R"(<svg viewBox="0 0 600 701"><circle cx="300" cy="350" r="290" fill="#ff8800"/></svg>)", "sun");
  Textures quick, slow;
  for (Textures* textures : {&quick, &slow}) textures->Find(picture, 600, 701);
  const std::vector<Textures::Upload> whole = quick.TakeUploads();
  // With no time allowed, the drawing can't be finished in this call. The check below makes sure
  // of it, since otherwise both ways would be the same.
  std::vector<Textures::Upload> last = slow.TakeUploads(std::chrono::nanoseconds(0));
  ASSERT_TRUE(slow.HasUnrendered());
  while (slow.HasUnrendered()) last = slow.TakeUploads(std::chrono::nanoseconds(0));
  ASSERT_EQ(last.size(), 1);
  int difference = 0;
  for (std::size_t i = 0; i < whole[0].pixels.size(); ++i) {
    // Keeps the greatest difference of any single byte, so one bad seam between pieces is enough
    // to fail.
    difference = std::max(difference, std::abs(whole[0].pixels[i] - last[0].pixels[i]));
  }
  EXPECT_LE(difference, 10) << "the edges of the drawing are rounded anew in each piece";
}

TEST_F(DrawingTest, ADrawingInOtherColoursWaitsForTheBrowserToo) {
  const std::string file = testing::TempDir() + "/late-white.svg";
  WriteFile(file, R"(<svg viewBox="0 0 9 9"/>)");
  const Picture red = ReadChanged(file, "red", [](const std::string& drawing) {
    const std::size_t colour = drawing.find("#ffffff");
    return colour == std::string::npos ? drawing : std::string(drawing).replace(colour, 7, "#ff0000");
  });
  EXPECT_FALSE(red.GetSource()->IsHere());
  WriteFile(file, R"(<svg viewBox="0 0 9 9"><path fill="#ffffff" d="M0 0h9v9h-9z"/></svg>)");
  // The source notices that the real drawing has come and applies the same change to it: white in
  // the file, red in the pixels.
  EXPECT_TRUE(red.GetSource()->IsHere());
  const std::vector<std::uint8_t> pixels = red.Pixels();
  EXPECT_THAT(std::vector(pixels.begin(), pixels.begin() + 4), testing::ElementsAre(255, 0, 0, 255));
}

TEST_F(DrawingTest, PicturesOfAllSizesShareAPageAndDontTouch) {
  Textures textures;
  std::vector<Picture> pictures;
  for (int i = 0; i < 330; ++i) {
    // Spreads the sizes without randomness: widths from 10 to 199 and heights from 10 to 179. For
    // i = 1 it is 47 by 63.
    const int width = 10 + i * 37 % 190, height = 10 + i * 53 % 170;
    const std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * height * 4);
    pictures.push_back(Picture::FromPixels(width, height, pixels));
    textures.Find(pictures.back(), width, height);
  }
  const std::vector<Textures::Upload> uploads = textures.TakeUploads();
  for (std::size_t i = 0; i < uploads.size(); ++i) {
    const Textures::Upload& one = uploads[i];
    EXPECT_EQ(one.texture, 0);
    EXPECT_LE(std::max(one.x + one.width, one.y + one.height), Textures::pageSize);
    for (std::size_t j = 0; j < i; ++j) {
      const Textures::Upload& other = uploads[j];
      // Two rectangles are apart if one lies wholly to the left, right, above or below the other.
      // Sharing an edge is allowed, because an upload already includes its empty border.
      EXPECT_TRUE(one.x >= other.x + other.width || other.x >= one.x + one.width || one.y >= other.y + other.height ||
                  other.y >= one.y + one.height)
          << j << " and " << i;
    }
  }
}

// Checks that a PNG file with 16 bits for each colour looks as bright on the screen as the same picture with 8 bits.
TEST_F(DrawingTest, APngWithSixteenBitsAColourIsAsBrightAsItsTwin) {
  const auto unpack = [](const std::string& rest) {
    // Both files begin with the same characters, so each call passes only what differs.
    return PixelFile::Unpack(DecodeBase64("iVBORw0KGgoAAAANSUhEUgAAAAEAAAAB" + rest)).pixels;
  };
  const auto twin = unpack("CAIAAACQd1PeAAAADElEQVR42mNQaDgAAAIkAWHj6Uk8AAAAAElFTkSuQmCC");
  EXPECT_THAT(twin, testing::ElementsAre(0x20, 0x80, 0xC0, 0xFF));
  EXPECT_EQ(unpack("EAIAAADA54+dAAAAD0lEQVR42mNQUGhoOHAAAAcnAsGXw+t8AAAAAElFTkSuQmCC"), twin);
}

TEST_F(DrawingTest, AStretchedDrawingFillsItsSize) {
  const Picture drawing = Picture::Decode(
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10" viewBox="0 0 10 10"><rect width="10" height="10"/></svg>)");
  // The drawing is square and the target isn't. Keeping the proportions would fill only 13 of the
  // 40 columns.
  const std::vector<std::uint8_t> pixels = drawing.GetSource()->Render(40, 13);
  ASSERT_EQ(pixels.size(), 40u * 13 * 4);
  // Looks at every fourth byte, the alpha: a single pixel that isn't opaque fails.
  for (std::size_t i = 3; i < pixels.size(); i += 4) ASSERT_EQ(pixels[i], 255) << i / 4;
}

TEST_F(DrawingTest, AWindowShowsTheMiddleOfAnotherPicture) {
  const auto decode = [](const std::string& shapes) {
    return Picture::Decode(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100" viewBox="0 0 100 100">)" + shapes +
        "</svg>");
  };
  const Picture frame = decode(R"(<rect x="10" width="90" height="100" fill="#FF0000"/>)");
  const Picture seen =
      decode(R"(<rect width="100" height="100" fill="#00FF00"/><rect width="20" height="100" fill="#0000FF"/>)");
  for (const float zoom : {1.0f, 2.0f}) {
    // Cuts a round window of radius 20 about (50, 60) into the frame and shows the other picture
    // through it.
    const std::vector<std::uint8_t> pixels =
        WithWindow(frame, {30, 40, 40, 40}, seen, zoom).GetSource()->Render(200, 200);
    const auto at = [&](int x, int y) {
      // Takes positions in the drawing's 100 units; it is rendered with 200 pixels, so two for
      // each unit. Here y counts downwards.
      const std::uint8_t* const pixel = &pixels[(static_cast<std::size_t>(y) * 2 * 200 + x * 2) * 4];
      return Color{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
    };
    // The frame itself is transparent left of x = 10, and stays so.
    EXPECT_EQ(at(5, 60), Color(0, 0, 0, 0));
    // Inside the window's square but about 25 from its centre, so the round edge leaves the frame
    // here.
    EXPECT_EQ(at(32, 42), red) << "it is round";
    EXPECT_EQ(at(50, 38), red);
    EXPECT_EQ(at(50, 42), green);
    // This point is 2 of 40 units from the window's left edge. At zoom 1 that is 5 of 100 in the
    // other picture, in its blue strip. At zoom 2 only 25 to 75 is seen, and the point falls on
    // 27.5, which is green.
    EXPECT_EQ(at(32, 60), zoom == 1 ? blue : green);
    EXPECT_EQ(at(72, 60), red);
  }
}

TEST_F(DrawingTest, ALargeDrawingIsWhole) {
  // A vector drawing of a triangle whose long side falls from the upper left to the lower right. The drawing's
  // coordinates don't begin at 0.
  const Picture drawing = Picture::Decode(
      R"(<svg width="32" height="32" viewBox="-10 20 64 64"><path d="M-10 20L54 84H-10Z" fill="#FF0000"/></svg>)",
      "slope");
  constexpr int size = 2048;
  const std::vector<std::uint8_t> pixels = drawing.GetSource()->Render(size, size);
  for (int y = 1; y < size; ++y) {
    const std::uint8_t* const row = &pixels[static_cast<std::size_t>(y) * size * 4];
    int covered = 0;
    while (covered < size && row[covered * 4 + 3] > 127) ++covered;
    // The long side falls at 45 degrees, so row y has about y covered pixels. A piece that was
    // shifted or left out would break this.
    ASSERT_NEAR(covered, y, 2);
  }
}

TEST_F(DrawingTest, WhatRestsLiesOnWholePixelsOfEachWindowAndWhatMovesGlides) {
  const Picture white = Picture::Decode(
      R"(<svg width="9" height="9" viewBox="0 0 9 9"><rect width="9" height="9" fill="#FFFFFF"/></svg>)");
  // The odd fractions keep the edges off whole pixels unless the drawing moves them there.
  Image& image = Put({-213.3f, 100.7f, 90, 90}).Add<Image>();
  Image& mirrored = Put({60.9f, 150.1f, 75, 75}).Add<Image>();
  image.picture = mirrored.picture = white;
  mirrored.isMirrored = true;
  Text& words = Put({-300, -300, 600, 200}).Add<Text>();
  words.text = "Veloria";
  // How sharp the letters' edges are in the first window; they must be as sharp in windows of other sizes.
  float steepness = 0;
  for (const Vec2 size : {Vec2{720, 1280}, {1366, 705}, {1920, 1009}, {405, 720}, {720, 1560}}) {
    // The canvas is fitted into the window: 1366 by 705 gives 705 / 1280, about 0.55.
    const float scale = std::min(size.x / 720, size.y / 1280);
    // Makes the letters 30 pixels high in each window, so the sharpness of their edges can be
    // compared between sizes.
    words.fontSize = 30 / scale;
    const int width = static_cast<int>(size.x);
    const int middle = static_cast<int>(size.y) / 2;
    Window window(world, {.width = width, .height = static_cast<int>(size.y), .isOffscreen = true});
    const auto shoot = [&] {
      // Each picture is taken after a short frame, since rest and movement are told apart from
      // frame to frame.
      world.Step(0.02);
      return window.Screenshot().Pixels();
    };
    std::vector<std::uint8_t> pixels = shoot();
    const auto at = [&](int x, int y) { return pixels[(static_cast<std::size_t>(y) * width + x) * 4]; };
    const auto sum = [&](int top, int bottom, auto&& part) {
      float all = 0;
      for (int y = top; y < bottom; ++y) {
        for (int x = 0; x < width; ++x) all += static_cast<float>(part(x, y)) / 255;
      }
      return all;
    };
    // The remainder is 0 just for 0 and 255, so the sum is 0 when every pixel of the upper half is
    // fully black or fully white. An edge between pixels would leave greys.
    const auto halfFilled = [&] { return sum(0, middle, [&](int x, int y) { return at(x, y) % 255; }); };
    EXPECT_EQ(halfFilled(), 0) << size.x << " x " << size.y;
    // Adds up the differences between neighbouring rows in the lower half, where the text is.
    // Blurred or differently placed letters change the sum.
    const float steps =
        sum(middle, static_cast<int>(size.y) - 1, [&](int x, int y) { return std::abs(at(x, y) - at(x, y + 1)); });
    if (steepness == 0) steepness = steps;
    EXPECT_NEAR(steps, steepness, steepness * 0.03f) << size.x << " x " << size.y;

    // Leaves one picture in the upper half, so that the mean position below is that picture's
    // alone. It is shown again for the next window.
    mirrored.GetObject().SetActive(false);
    // The mean column weighted by brightness, that is the picture's centre, which can reveal moves
    // smaller than a pixel.
    const auto place = [&] { return sum(0, middle, [&](int x, int y) { return at(x, y) * x; }) / sum(0, middle, at); };
    for (int i = 0; i < 8; ++i) {
      const float before = place();
      image.GetObject().SetPosition(image.GetObject().Position() + Vec3(0.3f, 0));
      pixels = shoot();
      // The first move is left out: it begins at the rounded place of rest, so its length differs
      // from the rest. After that each step must be 0.3 units times the scale, without jumping
      // from pixel to pixel.
      if (i > 0) EXPECT_NEAR(place() - before, 0.3f * scale, 0.05f);
    }
    // Without further moves the picture settles on whole pixels again.
    for (int i = 0; i < 10; ++i) pixels = shoot();
    EXPECT_EQ(halfFilled(), 0) << "at rest again";
    mirrored.GetObject().SetActive(true);
  }
}

TEST_F(DrawingTest, APictureGoesOnToTheEdgesWithoutASeam) {
  Image& image = Put({-360, -640, 720, 1280}).Add<Image>();
  image.picture = Picture::Decode(
      R"(<svg width="72" height="128" viewBox="0 0 72 128"><rect width="72" height="128" fill="#FFFFFF"/></svg>)");
  image.goesOn = true;
  // One window is wider than the canvas and one is higher, so the picture has to go on at the
  // sides and then above and below.
  for (const Vec2 size : {Vec2{960, 540}, {407, 900}}) {
    Window window(world, {.width = static_cast<int>(size.x), .height = static_cast<int>(size.y), .isOffscreen = true});
    const std::vector<std::uint8_t> pixels = window.Screenshot().Pixels();
    // Everything is white and opaque, so a seam of even one slightly darker pixel lowers the
    // count.
    EXPECT_EQ(std::ranges::count(pixels, 255), std::ssize(pixels)) << size.x << " x " << size.y;
  }
}

TEST_F(DrawingTest, PixelsAreWhereTheyBelong) {
  Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
  PutBox({-360, -640, 720, 1280}, {red, green, blue});

  Box& ring = PutBox({-300, 300, 200, 200}, Color{0, 0, 0, 0});
  // More than half the size, so the box becomes a circle of radius 100.
  ring.radius = 999;
  ring.borderWidth = 20;
  ring.border = Color{1, 1, 1, 1};

  Object& masked = Put({100, 300, 200, 200});
  masked.Add<Mask>().radius = 100;
  PutBox({0, 200, 400, 400}, Color{1, 1, 1, 1}, &masked);

  // Red and green in the upper row, blue and white in the lower one. Four different corners reveal
  // a picture that is mirrored or upside down.
  const std::uint8_t corners[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255};
  Image& turning = Put({-300, -300, 200, 200}).Add<Image>();
  turning.picture = Picture::FromPixels(2, 2, corners);
  turning.fillMethod = FillMethod::Radial;
  // Half a turn fills the right half, so the point at the upper right shows the picture's green
  // corner and the one at the upper left shows the ground.
  turning.fillAmount = 0.5f;

  RawImage& film = Put({-80, 400, 160, 160}).Add<RawImage>();
  film.texture = Picture::FromPixels(2, 2, corners);
  film.texture.SetPixels(2, 2, {std::begin(corners), std::end(corners)}, true);

  Object& faded = Put({100, -300, 200, 200});
  faded.Add<Opacity>().value = 0.5f;
  // Black at half opacity halves each colour of the ground, which is what the table below expects.
  PutBox({100, -300, 200, 200}, Color{0, 0, 0, 1}, &faded);

  Object& view = Put({20, -100, 60, 200});
  view.Add<Mask>();
  ScrollRect& scroll = view.Add<ScrollRect>();
  scroll.fade = 100;
  // The content is 400 high in a view of 200, aligned at the top, so more of it is hidden only
  // below.
  scroll.content = PutBox({20, -300, 60, 400}, Color{1, 1, 1, 1}, &view).GetObject();
  scroll.OnLanguage();
  world.Step(0.1);

  const std::string path = testing::TempDir() + "pixels.png";
  window.SaveScreenshot(path);
  const Picture shot = Picture::Decode(ReadFile(path).value());
  const auto at = [&](int x, int y) {
    const PictureSource& source = *shot.GetSource();
    // The window has one pixel for two units, and rows count from the top. So (0, 638) is column
    // 180, row 1, and (0, -636) is row 638.
    const std::uint8_t* pixel = &source.pixels[((320 - y / 2) * source.width + 180 + x / 2) * 4];
    return Color{static_cast<float>(pixel[0]) / 255, static_cast<float>(pixel[1]) / 255,
                 static_cast<float>(pixel[2]) / 255, 1};
  };
  const auto isNear = [](Color a, Color b) {
    return std::abs(a.r - b.r) < 0.03f && std::abs(a.g - b.g) < 0.03f && std::abs(a.b - b.b) < 0.03f;
  };
  const Color white;
  const auto ground = [](int y) {
    // Runs from 0 at the top through 1 in the middle to 2 at the bottom: red turns to green in the
    // first half and green to blue in the second.
    const float down = 1 - static_cast<float>(y) / 640;
    return down < 1 ? Lerp(red, green, down) : Lerp(green, blue, down - 1);
  };
  const struct {
    int x;
    int y;
    Color expected;
    const char* what;
  } cases[] = {
      {0, 638, red, "the top of the gradient"},
      {0, 0, green, "its middle"},
      {0, -636, blue, "its bottom"},
      {-200, 492, white, "the ring"},
      {-200, 400, ground(400), "inside the ring"},
      {-294, 494, ground(494), "beside the ring"},
      {200, 400, white, "inside the mask"},
      {108, 492, ground(492), "the mask's corner"},
      {330, 400, ground(400), "outside the mask"},
      {-70, 550, red, "a film's upper left corner"},
      {70, 550, green, "its upper right one"},
      {-70, 410, blue, "its lower left one"},
      {70, 410, white, "its lower right one"},
      {-102, -102, green, "the half that is filled"},
      {-280, -120, ground(-120), "the half that isn't"},
      {200, -200, ground(-200) * Color{0.5f, 0.5f, 0.5f, 1}, "half faded"},
      {50, 98, white, "where a view's content begins"},
      {50, -50, Lerp(ground(-50), white, 0.5f), "towards an edge that hides more of it"},
  };
  // The fade is 100 high and begins at y = 0, so the point at -50 is half content and half ground.
  // At 98 nothing is hidden above, and the content is fully white.
  for (const auto& [x, y, expected, what] : cases) {
    const Color seen = at(x, y);
    EXPECT_TRUE(isNear(seen, expected)) << what << ": " << seen.r << " " << seen.g << " " << seen.b;
  }
}

}  // namespace

}  // namespace veloria
