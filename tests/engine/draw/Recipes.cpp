/*
 * Builds one scene of rounded boxes with gradients, labels, a bead ring, a turned card and a mask,
 * and saves it as a picture for a person to look at. Put turns places on the canvas into positions
 * in the scene, and the other helpers of the fixture build on it. The test itself checks only the
 * number of draw calls and that no complaints came up, so a wrong colour or place doesn't make it
 * fail.
 */
#include "engine/draw/Box.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"
#include "engine/draw/Window.h"
#include "tests/engine/Fixture.h"

namespace veloria {

namespace {

constexpr Color C(std::uint32_t rgb, float alpha = 1) { return Color::Hex(rgb, alpha); }

// Draws the recipes of the visual style, to be looked at beside the designs.
class RecipesTest : public WorldTest {
 protected:
  // By its upper left corner on a canvas that begins at the top left, as the designs measure.
  Object& Put(float x, float y, float width, float height, Object* parent = nullptr) {
    // The scene counts from the middle of the canvas with y going up, and an object is placed by
    // its centre. A button of 213 by 88 at 483, 18 gets x = 483 + 106.5 - 360 = 229.5 and y = 640
    // - 18 - 44 = 578. The 360 and 640 are half of the window's size in Draw, so they must change
    // together.
    Object& object = Object::Create("thing", parent ? parent : &world.ActiveScene());
    object.SetSize({width, height});
    object.SetPosition({x + width / 2 - 360, 640 - y - height / 2});
    return object;
  }
  Box& PutBox(float x, float y, float width, float height, Gradient fill, float radius) {
    Box& box = Put(x, y, width, height).Add<Box>();
    box.fill = fill;
    box.radius = radius;
    return box;
  }
  Text& PutText(Object& on, std::string text, float size, Color color, Font font = Font::Bold) {
    Text& label = Put(0, 0, 10, 10, &on).Add<RtlText>();
    // The label is stretched over its whole parent, which replaces the place and size that Put has
    // just given it.
    label.GetObject().SetAnchors({0, 0}, {1, 1});
    label.GetObject().SetSizeDelta({0, 0});
    label.GetObject().SetAnchoredPosition({0, 0});
    label.text = std::move(text);
    label.fontSize = size;
    label.color = color;
    label.font = font;
    return label;
  }
  void PutButton(float x, float y, const char* text, Gradient face, Color light, Color lip, Color ink) {
    Box& box = PutBox(x, y, 213, 88, face, 30);
    box.borderWidth = 3;
    box.border = light;
    box.lip = 7;
    box.lipColor = lip;
    box.gloss = 1;
    box.shadow = {C(0x000010, 0.35f), {0, -6}, 10, 0};
    PutText(box.GetObject(), text, 32, ink);
  }
};

TEST_F(RecipesTest, Draw) {
  Window window(world, {.width = 720, .height = 1280, .isOffscreen = true});
  PutBox(0, 0, 720, 1280, {C(0x22347F), C(0x17225C), C(0x0A1031)}, 0);
  PutButton(483, 18, "اصلی", {C(0xFFF3BF), C(0xF8CB52), C(0xD98A1F)}, C(0xFFF3BF), C(0x96560F), C(0x4A2505));
  PutButton(483, 120, "فعال", {C(0x26C9C0), C(0x0B7C87)}, C(0x9CF7EA), C(0x07464F), C(0xFFF8E6));
  PutButton(254, 120, "فرعی", {C(0x3B53B5), C(0x22327F)}, C(0x6F86DE), C(0x141F55), C(0xFFF8E6));
  PutButton(24, 120, "خطر", {C(0xE0334F), C(0x93112D)}, C(0xFF9AA0), C(0x5E0A1C), C(0xFFF8E6));

  Box& well = PutBox(224, 240, 263, 64, {C(0x0A1033), C(0x101A4A)}, 32);
  well.borderWidth = 2;
  well.border = C(0x4A5FB0);
  PutText(well.GetObject(), "1,234,567", 28, C(0xFFF8E6));
  Box& panel = PutBox(24, 330, 672, 200, {C(0x31469F), C(0x161F54)}, 40);
  panel.borderWidth = 4;
  panel.border = {C(0xFFF3BF), C(0xF8CB52), C(0xD98A1F)};
  PutText(panel.GetObject(),
          "گردونهٔ شانس 850 / 1,200 با بازیکنان رایانه‌ای VIP حتماً", 28,
          C(0xFFF8E6), Font::Regular);

  Box& seat = PutBox(100, 560, 128, 128, C(0x0E2440), 999);
  BeadRing& beads = seat.GetObject().Add<BeadRing>();
  beads.color = C(0xF8CB52);
  beads.fillAmount = 0.6f;
  beads.GetObject().Add<Box>().radius = 999;
  beads.GetObject().Get<Box>().glow = {C(0xF8CB52, 0.4f), {}, 20, 0};

  Box& dashed = PutBox(300, 560, 124, 180, C(0, 0.2f), 14);
  dashed.borderWidth = 3;
  dashed.border = C(0xF8D67A);
  dashed.dash = 12;

  Object& card = Put(460, 560, 124, 180);
  Box& face = card.Add<Box>();
  face.fill = {C(0xFFFEF8), C(0xF8EBCF)};
  face.radius = 12;
  face.shadow = {C(0, 0.4f), {0, -4}, 8, 0};
  card.SetLocalEuler({0, 50, 12});

  Object& window2 = Put(24, 800, 300, 100);
  window2.Add<Mask>().radius = 50;
  // The strips reach from 780 to 920 but the mask only from 800 to 900, so it has something to cut
  // at the top and the bottom.
  for (int i = 0; i < 5; ++i) {
    Object& child = Put(24 + 60 * i, 780, 58, 140, &window2);
    child.Add<Box>().fill = {C(0x74EBB8), C(0x0A5C49)};
  }
  world.Step(0.1);
  window.SaveScreenshot("build/recipes.png");
  // There are more than 20 boxes and labels in the scene, so this limit holds only while several
  // of them share a draw call.
  EXPECT_LE(window.DrawCalls(), 12);
  EXPECT_THAT(complaints, testing::IsEmpty());
}

}  // namespace

}  // namespace veloria
