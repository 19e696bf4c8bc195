#include <benchmark/benchmark.h>

#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "games/ludo/ClassicLudoUIHelper.h"
#include "games/ludo/DiceBoardHelper.h"
#include "rules/ludo/ComputerPlayer.h"

namespace veloria {

using namespace rules::ludo;

namespace {

// What a frame of Ludo costs beside the graphics card's part, while four seats play game after game.
void FrameLudoBoard(benchmark::State& state) {
  Application::Start({.dataFolder = "build/bench-data"});
  World world;
  Input input(world);
  UseSceneFiles(world);
  Object& object = Instantiate("ludo-four", nullptr);
  object.SetSize({720, 1280});
  ClassicLudoUIHelper& board = object.Get<ClassicLudoUIHelper>();
  board.StartRoutine([&]() -> Routine {
    Random random(1);
    while (true) {
      Game game;
      board.FillNuts(game);
      for (int turn = -1; game.table.phase != Phase::Over;) {
        if (std::exchange(turn, game.table.turn) != game.table.turn) board.ActivatePlayer(game.table.turn);
        co_await board.Show(game.Apply(game.table.turn, AiMove(game, game.table.turn, random)));
      }
    }
  });

  Textures textures;
  Painter painters[2]{Painter(textures), Painter(textures)};
  DrawOrder order;
  int frame = 0;
  const auto step = [&] {
    world.Step(1.0 / 60);
    order.Collect(world);
    painters[frame++ % 2].Draw(order, 1);
    benchmark::DoNotOptimize(textures.TakeUploads());
    benchmark::DoNotOptimize(painters[0].List().ChangesSince(painters[1].List()));
  };
  for (int i = 0; i < 60 * 20; ++i) step();
  for (auto _ : state) step();
  const DrawList& list = painters[0].List();
  std::size_t calls = list.Batches().size();
  for (const SpacePicture& space : list.spaces) calls += space.parts.size();
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(FrameLudoBoard)->Name("Frame/ludo_board")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
