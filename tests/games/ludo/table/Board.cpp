/*
 * Tests the Ludo board as a 3D object, without a running game behind it. `Open` builds the board
 * for a game and fills in its pieces; from then on the board follows only the events passed to
 * `Show` and keeps its own state, while the test's `Game` stays as it was. `TimeOf` runs such an
 * animation to its end, after which the tests compare positions, sounds and the camera. Taps and
 * drags go through raw pointer input at points projected onto the screen.
 */
#include "engine/animation/Animation.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/space/Model.h"
#include "engine/space/SpaceView.h"
#include "games/ludo/table/ClassicLudoUIHelper.h"
#include "games/ludo/table/DiceBoardHelper.h"
#include "games/ludo/table/GameMapsVisualData.h"
#include "games/ludo/table/LudoCameraManager.h"
#include "games/ludo/table/LudoNut.h"
#include "player/cosmetics/DieModel.h"
#include "tests/engine/Fixture.h"

namespace veloria {

using namespace rules::ludo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class LudoBoardTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Application::Start({.dataFolder = testing::TempDir() + "ludo-board"});
    UseSceneFiles(world);
  }
  void TearDown() override {
    // Any complaint collected during a test makes it fail, even if its own checks pass.
    EXPECT_THAT(complaints, IsEmpty());
    WorldTest::TearDown();
  }
  ClassicLudoUIHelper& Open(const Game& game) {
    // Games of five or six seats need the larger board.
    Object& object = Instantiate(game.settings.seats > 4 ? "ludo-six" : "ludo-four", nullptr);
    object.SetSize({720, 1280});
    board = object.Get<ClassicLudoUIHelper>();
    board->OnSound = [this](LudoSound sound, int) { sounds.push_back(sound); };
    board->FillNuts(game);
    return *board;
  }
  // Plays an animation of the Ludo board to its end, and returns how many seconds it took.
  float TimeOf(Routine routine) {
    bool isDone = false;
    board->StartRoutine(std::move(routine), [&] { isDone = true; });
    float time = 0;
    for (; !isDone && time < 20; time += 0.01f) world.Step(0.01);
    return time;
  }
  Vec3 StandOf(int seat, int nut) const { return board->Nut(seat, nut).GetObject().LocalPosition(); }
  Vec2 OnScreen(Vec3 place) const { return board->GetObject().Get<SpaceView>().See(place).value().place; }

  Ref<ClassicLudoUIHelper> board;
  std::vector<LudoSound> sounds;
};

TEST_F(LudoBoardTest, TheDieShowsItsNumberAfterASecond) {
  Open(Game());
  for (int value = 1; value <= 6; ++value) {
    EXPECT_NEAR(TimeOf(board->dice->RollDice(value)), 1, 0.03f);
    const Object& model = board->dice->model->GetObject();
    // The six directions in which the sides of the die's 3D model point, in the order of their numbers.
    constexpr Vec3 sides[] = {{0, 0, -1}, {0, 1, 0}, {1, 0, 0}, {-1, 0, 0}, {0, -1, 0}, {0, 0, 1}};
    constexpr int numbers[] = {1, 2, 3, 4, 5, 6};
    // Lower than the height of any direction of length 1, so the first side is always taken.
    float highest = -2;
    int top = 0;
    for (int side = 0; side < 6; ++side) {
      // The model's own rotation applies first and then its parent's. The y of the result is 1 for
      // a side that points straight up.
      const float height = (model.Parent()->LocalRotation() * (model.LocalRotation() * sides[side])).y;
      if (height > highest) top = numbers[side];
      highest = std::max(highest, height);
    }
    EXPECT_EQ(top, value);
    // A die that rests on an edge would have its highest side at about 0.7, so this also checks
    // that it lies flat.
    EXPECT_GT(highest, 0.99f);
  }
  EXPECT_EQ(DiceBoardHelper::FaceAngles(6), Vec3(0, 180, 270));
}

TEST_F(LudoBoardTest, PiecesHopFromPlaceToPlaceAndOverOthers) {
  Game game;
  // Piece 1 on field 2 is the obstacle: the move from 0 to 1 doesn't pass it, but the one from 1
  // to 3 does.
  game.table.places[0] = {0, 2, -3, -4};
  Open(game);
  LudoNut& nut = board->Nut(0, 0);
  float highest = 0;
  // Records the height in every frame, since the piece is back on the ground when `Show` ends. The
  // maximum is kept over both moves, so the low jump has to be checked before the high one.
  nut.StartRoutine([&]() -> Routine {
    while (true) {
      highest = std::max(highest, nut.lifted->LocalPosition().y);
      co_await NextFrame();
    }
  });
  // Moving a piece by one field takes two pauses of 0.1 s and the piece's jump between them.
  EXPECT_NEAR(TimeOf(board->Show({NutMoved{0, 0, 0, 1}})), 0.1f + 0.25f, 0.06f);
  EXPECT_LT(highest, 1);
  TimeOf(board->Show({NutMoved{0, 0, 1, 3}}));
  EXPECT_GT(highest, 1.27f) << "over its fellow";
  EXPECT_EQ(nut.lifted->LocalPosition().y, 0);
  EXPECT_EQ(StandOf(0, 0), board->PlaceOf(0, 0, 3));
  EXPECT_THAT(sounds, ElementsAre(LudoSound::Step, LudoSound::Step, LudoSound::Step));
}

TEST_F(LudoBoardTest, AHitPieceFliesHome) {
  Game game;
  game.table.places[0] = {4, -2, -3, -4};
  game.table.places[2] = {-1, 6, -3, -4};
  Open(game);
  const Vec3 yard = board->PlaceOf(2, 1, YardPlace(1));
  EXPECT_LT(TimeOf(board->Show({NutMoved{0, 0, 4, 6}, NutKicked{2, 1, 6}})), 2) << "its clip frees it";
  EXPECT_EQ(StandOf(2, 1), yard);
  EXPECT_EQ(StandOf(0, 0), board->PlaceOf(0, 0, 6));
  EXPECT_THAT(sounds, testing::Contains(LudoSound::Hit));
  // The board's own state must follow the hit as well, not just the position of the model.
  EXPECT_EQ(board->Shown().table.places[2][1], YardPlace(1));
}

TEST_F(LudoBoardTest, TheCameraTurnsToTheWinnerWhenTheirLastPieceComesHome) {
  Game game;
  game.table.places[1] = {8, 44, 45, 46};
  Open(game);
  board->Shown();
  TimeOf(board->Show({NutMoved{1, 0, 8, 44}}));
  EXPECT_EQ(board->cameraManager->CamState(), LudoCamState::Win);
  game.table.places[1] = {8, 44, 45, -4};
  // The first part left the camera at the winner. Without this reset, the last check couldn't tell
  // whether the camera had turned again.
  board->cameraManager->SetCamState(LudoCamState::Game, -1, true);
  board->FillNuts(game);
  TimeOf(board->Show({NutMoved{1, 0, 8, 44}}));
  EXPECT_EQ(board->cameraManager->CamState(), LudoCamState::Game) << "one is missing";
}

TEST_F(LudoBoardTest, ATapReachesThePieceThatWasMeant) {
  Input input(world);
  Game game;
  game.table.places[0] = {-1, -2, 3, 4};
  Open(game);
  int chosen = -1;
  board->OnNut.Add([&](int nut) { chosen = nut; });
  board->ReadyNutsToPlay(0, {0, 1, 2, 3}, 6);
  Step(5);
  const auto tap = [&](Vec3 place) {
    // Clears the previous answer, so that -1 means that no piece reacted to this tap.
    chosen = -1;
    input.Add({.kind = RawInput::Kind::PointerDown, .position = OnScreen(place)});
    input.Add({.kind = RawInput::Kind::PointerUp, .position = OnScreen(place)});
    Step();
    return chosen;
  };
  for (int nut = 0; nut < 4; ++nut) {
    EXPECT_EQ(tap(StandOf(0, nut) + Vec3(0, 0.1f, 0)), nut) << "its foot";
    EXPECT_EQ(tap(StandOf(0, nut) + Vec3(0, 1.1f, 0)), nut) << "its head";
  }
  // Piece 3 stands on 4, so a six takes it to 10, and a tap on that field counts as a tap on the
  // piece.
  EXPECT_EQ(tap(board->PlaceOf(0, 3, 10)), 3) << "where it would go";
  board->DisableLocalPlayerNutInteract();
  board->ReadyNutsToPlay(0, {3}, 5);
  Step(5);
  EXPECT_EQ(tap(StandOf(0, 3) + Vec3(0, 0.1f, 0)), 3);
  // Piece 2 stands right beside the movable piece 3. Its whole height is tried, because a tap on
  // it must not be taken for one on its neighbour.
  for (const float height : {0.1f, 0.6f, 1.1f}) {
    EXPECT_EQ(tap(StandOf(0, 2) + Vec3(0, height, 0)), -1) << "its neighbour can't move, and doesn't send it";
  }
  board->DisableLocalPlayerNutInteract();
  EXPECT_EQ(tap(StandOf(0, 2)), -1);
}

TEST_F(LudoBoardTest, ADragTurnsTheBoardAndLetsItSwingBack) {
  Input input(world);
  Open(Game());
  LudoCameraManager& camera = *board->cameraManager;
  camera.SetRotateValue({0, 1, -1});
  EXPECT_EQ(camera.PivotAngles(), Vec3(330, 450, 0));
  // A component of -1 leaves its axis alone, so these angles stay as the call before set them: 0
  // gave 330 for x, and 1 gave 450 for y.
  camera.SetRotateValue({-1, -1, -1});
  EXPECT_EQ(camera.PivotAngles(), Vec3(330, 450, 0));
  Step();
  input.Add({.kind = RawInput::Kind::PointerDown, .position = {0, 0}});
  for (const Vec2 place : {Vec2{-10, 5}, Vec2{-20, 10}, Vec2{-40, 20}, Vec2{-200, 100}}) {
    input.Add({.kind = RawInput::Kind::PointerMove, .position = place});
    Step();
  }
  EXPECT_LT(camera.PivotAngles().y, 320);
  input.Add({.kind = RawInput::Kind::PointerUp, .position = {-200, 100}});
  Step(8);
  EXPECT_LT(camera.PivotAngles().y, 320) << "it rests a second before it swings back";
  Step(40);
  // 360 degrees is the same direction as 0, so the board is back in its resting position.
  EXPECT_NEAR(camera.PivotAngles().x, 360, 0.1f);
  EXPECT_NEAR(camera.PivotAngles().y, 360, 0.1f);
}

// A listed name such as "Garden" is used directly, and an unknown one falls back to the map for
// its size. "FreeClassicLudo" gets its own look only with six seats; with four it becomes
// "Mench4", although the list has an entry of exactly that name.
TEST_F(LudoBoardTest, MapsLookAsTheirNameOrTheirSizeTells) {
  GameMapsVisualData maps{{{"Mench4"}, {"Mench6"}, {"Garden"}, {"FreeClassicLudo"}, {"FreeClassicLudo6"}}};
  const auto find = [&](const char* map, int size) { return maps.GetMapData(map, size, models::MapType::Mench).mapId; };
  EXPECT_EQ(find("Garden", 4), "Garden");
  EXPECT_EQ(find("Desert", 6), "Mench6");
  EXPECT_EQ(find("FreeClassicLudo", 6), "FreeClassicLudo6");
  EXPECT_EQ(find("FreeClassicLudo", 4), "Mench4");
}

}  // namespace

}  // namespace veloria
