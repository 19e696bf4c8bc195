#include <benchmark/benchmark.h>

#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/ui/Button.h"

namespace veloria {

namespace {

class Face : public Component {
 public:
  Ref<Image> image;
  Ref<Object> back;
  Ref<Button> button;
};

// Measures how long it takes to copy a playing card: an object with a face, a back, an edge and a button that refer to
// each other.
void CopyCard(benchmark::State& state) {
  World world;
  Object& card = Object::Create("card");
  Object& face = Object::Create("face", &card);
  Object& back = Object::Create("back", &card);
  Object::Create("edge", &card).Add<Box>();
  Face& model = card.Add<Face>();
  model.image = face.Add<Image>();
  model.back = back;
  model.button = card.Add<Button>();
  back.Add<Image>();
  Object& hand = Object::Create("hand");
  int count = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(&Object::Copy(card, &hand));
    if (++count % 52 != 0) continue;
    state.PauseTiming();
    hand.DestroyChildren();
    world.Step(0);
    state.ResumeTiming();
  }
}

// Measures a frame while 10,000 coroutines are waiting.
void RoutinesSleeping(benchmark::State& state) {
  World world;
  Face& host = Object::Create("host").Add<Face>();
  for (int i = 0; i < 10000; ++i) {
    host.StartRoutine([]() -> Routine { co_await Seconds(1e9f); });
  }
  for (auto _ : state) world.Step(1.0 / 60);
}

BENCHMARK(CopyCard)->Name("Copy/card");
BENCHMARK(RoutinesSleeping)->Name("Routines/sleeping");

}  // namespace

}  // namespace veloria
