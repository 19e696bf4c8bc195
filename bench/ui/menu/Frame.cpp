#include "bench/MainScene.h"
#include "ui/menu/MenuSigns.h"

namespace veloria {

namespace {

// Measures a frame of the main menu while its row of tiles scrolls, on a day on which all events have a tile.
void MoveMenu(benchmark::State& state) {
  MainScene game;
  game.Load();
  MenuSigns& signs = *MenuSigns::instance;
  signs.Show("dailyReward", SignState::Ready());
  for (const char* sign :
       {"luckyWheel", "challenge", "tournament", "piggyBank", "welcomeOffer", "booster", "invitation", "city"}) {
    signs.Show(sign, {Words::Same("13d:23h:59m:57")});
  }
  float place = 0;
  const auto move = [&] {
    signs.SetHorizontalNormalizedPosition(std::abs(std::fmod(place += 0.01f, 2.0f) - 1));
    game.Frame();
  };
  // Runs some frames before the measurement, since the first frames also draw pictures that are new.
  for (int i = 0; i < 300; ++i) move();
  for (auto _ : state) move();
}
BENCHMARK(MoveMenu)->Name("Menu/scroll")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
