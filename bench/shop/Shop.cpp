#include "bench/MainScene.h"
#include "engine/ui/ScrollRect.h"
#include "shop/ShopManager.h"
#include "shop/ShopScreen.h"

namespace veloria {

namespace {

// The time from the tap on the shop's tab to the first frame of the shop, which is built then.
void OpenShop(benchmark::State& state) {
  MainScene scene;
  for (auto _ : state) {
    state.PauseTiming();
    scene.Load();
    state.ResumeTiming();
    ShopManager::instance->Open();
    scene.Frame();
  }
}
BENCHMARK(OpenShop)->Name("Shop/open")->Unit(benchmark::kMillisecond);

// Measures a frame while the player scrolls the shop's page with the most tiles.
void ScrollCards(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  ShopManager::instance->Open();
  ScrollRect& page = *ShopScreen::instance->shopPanels.front();
  for (int i = 0; i < 60; ++i) scene.Frame();
  for (auto _ : state) {
    page.velocity = {0, scene.frames / 300 % 2 == 0 ? 600.0f : -600.0f};
    scene.Frame();
  }
}
BENCHMARK(ScrollCards)->Name("Frame/shop")->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace

}  // namespace veloria
