#include "bench/MainScene.h"
#include "rewards/wheel/SpinManager.h"
#include "rewards/wheel/UISpin.h"

namespace veloria {

namespace {

// Measures a frame while the wheel of fortune turns.
void FrameWheel(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  Application::SetReachable(true);
  SpinManager::instance->OpenSpin();
  for (int i = 0; i < 60; ++i) scene.Frame();
  UISpin::instance->Spin(false);
  for (auto _ : state) scene.Frame();
}
BENCHMARK(FrameWheel)->Name("Frame/wheel")->Unit(benchmark::kMicrosecond)->Iterations(230);

}  // namespace

}  // namespace veloria
