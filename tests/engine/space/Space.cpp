/*
 * Checks that models in a three-dimensional view are touched, pointed at and drawn in the right
 * places. The fixture sets up a board with a SpaceView and a camera that looks down at it, and Put
 * adds models below that board. Touch tests go from a point in space through See to a place on the
 * board, and from there through At back to an object. Drawing tests render into an offscreen
 * window of half the board's size and compare pixels.
 */
#include "engine/draw/Group.h"
#include "engine/draw/PictureSource.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/space/Model.h"
#include "engine/space/SpaceView.h"
#include "tests/engine/Fixture.h"

namespace veloria {

namespace {

class SpaceTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Application::Start({.dataFolder = testing::TempDir() + "space"});
    Object& object = Object::Create("board");
    object.SetSize({720, 1280});
    view = &object.Add<SpaceView>();
    Object& eye = Object::Create("camera", &object);
    eye.SetLocalPosition({0, 7, -9});
    eye.SetLocalEuler({38, 0, 0});
    view->camera = eye;
  }
  // The material's color is written through the new model. A test that wants a texture, a turn or
  // a touch box sets it afterwards on the model that is returned.
  Model& Put(const char* mesh, Vec3 place, Color color = {}) {
    Object& object = Object::Create(mesh, &view->GetObject());
    object.SetLocalPosition(place);
    Model& model = object.Add<Model>();
    model.mesh = Mesh::Named(mesh);
    model.material->color = color;
    return model;
  }
  SpaceView* view = nullptr;
};

TEST_F(SpaceTest, ModelsAreSeenWhereTheyCanBeTouched) {
  Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
  Put("tile", {0, -0.6f, 0}, Color::Hex(0x17916F)).GetObject().SetLocalScale({6, 6, 6});
  Model& die = Put("die", {0, 0.5f, -1});
  die.material->texture = Picture::Named("models/dice/00");
  die.GetObject().SetLocalEuler({90, 20, 0});
  Model& pawn = Put("pawn", {0, 0, 1}, Color{1, 0, 0, 1});
  for (const Model* model : {&die, &pawn}) model->GetObject().Add<TouchBox>();
  TouchBox& head = pawn.GetObject().Get<TouchBox>();
  head.center = {0, 0.65f, 0};
  head.size = {0.9f, 1.3f, 0.9f};

  // See turns a point in space into a place on the board, and At takes such a place, so the two
  // can be checked against each other. Both places are worked out before the pawn moves.
  const Vec2 onHead = view->See({0, 1.05f, 1}).value().place;
  const Vec2 onDie = view->See({0, 0.5f, -1}).value().place;
  EXPECT_EQ(view->At(onHead), &pawn.GetObject());
  EXPECT_EQ(view->At(onDie), &die.GetObject());
  EXPECT_EQ(view->At({-300, 600}), nullptr);
  // The camera stands at z = -9, so at z = -1.5 the pawn is nearer to it than the die at z = -1.
  pawn.GetObject().SetLocalPosition({0, 0.5f, -1.5f});
  EXPECT_EQ(view->At(onDie), &pawn.GetObject()) << "it stands before the die now";
  EXPECT_FALSE(view->See({0, 7, -12})) << "behind the camera";
  // Puts the pawn back, because the picture below is checked for red at the place where its head
  // was first.
  pawn.GetObject().SetLocalPosition({0, 0, 1});

  world.Step(0.1);
  const std::string path = testing::TempDir() + "space.png";
  window.SaveScreenshot(path);
  const Picture shot = Picture::Decode(ReadFile(path).value());
  // The board measures 720 by 1280 with its origin in the middle and y upwards, the picture 360 by
  // 640 with its origin at the top left. The place {300, 0} thus becomes x = 180 + 150 = 330 and y
  // = 320, and four bytes belong to one pixel.
  const auto pixel = [&](Vec2 place) {
    const int x = 180 + static_cast<int>(place.x / 2);
    const int y = 320 - static_cast<int>(place.y / 2);
    return &shot.GetSource()->pixels[static_cast<std::size_t>(y * 360 + x) * 4];
  };
  EXPECT_GT(pixel(onHead)[0], pixel(onHead)[1] + 60) << "the red pawn";
  EXPECT_GT(pixel({300, 0})[1], pixel({300, 0})[0] + 60) << "the green board";
  EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST_F(SpaceTest, TheMouseShowsWhatCanBeTapped) {
  Input input(world);
  Put("die", {0, 0.5f, -1}).GetObject().Add<TouchBox>();
  std::vector<bool> seen;
  input.pointed = [&](bool, bool isKey) { seen.push_back(isKey); };
  for (const Vec2 place : {view->See({0, 0.5f, -1}).value().place, Vec2{-300, 600}}) {
    input.Add({.kind = RawInput::Kind::PointerMove, .position = place});
    Step();
  }
  EXPECT_THAT(seen, testing::ElementsAre(true, false));
}

// A window that has drawn many frames must end up with the same pixels as a new window that draws
// the last state once. Something left over from an earlier frame would make the two differ.
TEST_F(SpaceTest, WhatMovesLeavesNoTrace) {
  Put("tile", {0, -0.6f, 0}, Color::Hex(0x17916F)).GetObject().SetLocalScale({6, 6, 6});
  Model& still = Put("pawn", {-1.5f, 0, 1}, Color{0, 0, 1, 1});
  Model& pawn = Put("pawn", {1, 0, 1}, Color{1, 0, 0, 1});
  Object& ring = Put("disc", {0.5f, 0.1f, 0}, Color{1, 0, 1, 1}).GetObject();
  Opacity& fading = ring.Add<Opacity>();
  Put("sheet", {0, 0.05f, 1}, Color{1, 1, 0, 0.5f});
  std::vector<std::uint8_t> partly;
  {
    Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
    // Runs through 1, 0.69, 0.38, 0.07, -0.24, -0.55 and -0.86, so the ring is hidden for the
    // three values in the middle and then comes back.
    for (float x = 1; x > -1; x -= 0.31f) {
      pawn.GetObject().SetLocalPosition({x, x * x, 1});
      still.material->color = Color{0, x * x, 1, 1};
      ring.SetActive(x > 0.5f || x < -0.5f);
      fading.value = x * x;
      partly = window.Screenshot().Pixels();
    }
    // Moves the camera in two steps, and then leaves it where it is for one frame.
    for (const float away : {-8.5f, -8.0f, -8.0f}) {
      world.Step(0.1);
      view->camera->SetLocalPosition({0, 7, away});
      partly = window.Screenshot().Pixels();
    }
  }
  Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
  EXPECT_TRUE(window.Screenshot().Pixels() == partly) << "drawn anew it looks the same";
}

TEST_F(SpaceTest, WhatFadesOutStillShowsItsModels) {
  Window window(world, {.width = 360, .height = 640, .isOffscreen = true});
  Put("tile", {0, -0.6f, 0}, Color::Hex(0x17916F)).GetObject().SetLocalScale({6, 6, 6});
  view->GetObject().Add<FadeOut>().duration = 10;
  // Reads the second byte, green, of the pixel in column 180 of row 320.
  const auto greenInTheMiddle = [&] { return window.Screenshot().Pixels()[(320 * 360 + 180) * 4 + 1]; };
  world.Step(0.1);
  const int before = greenInTheMiddle();
  EXPECT_GT(before, 60);
  // The object is switched off, but its FadeOut must keep it on the screen. After 0.1 of a
  // duration of 10 hardly anything has faded, so the green may differ by 5 at most.
  view->GetObject().SetActive(false);
  world.Step(0.1);
  EXPECT_NEAR(greenInTheMiddle(), before, 5);
}

}  // namespace

}  // namespace veloria
