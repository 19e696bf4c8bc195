#include "bench/MainScene.h"
#include "games/hokm/table/HokmTableView.h"
#include "games/hokm/table/OfflineHokmHelper.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/cards/Card.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

// Plays instead of a person: plays the first card that the rules allow, and names a trump when it is asked for one.
void PlayForThePlayer() {
  if (!UIManager::instance->table) return;
  OfflineHokmHelper& table = UIManager::instance->table->Get<OfflineHokmHelper>();
  const rules::hokm::Game& game = table.GetGame();
  if (game.table.turn != 0) return;
  if (game.table.phase == rules::hokm::Phase::Trump) table.ChoiceHokm(rules::Trump::Del);
  if (game.table.phase != rules::hokm::Phase::Play) return;
  const rules::Card choice = rules::LegalCards(game.hands[0], game.table.trick).front();
  for (Card* card : table.GetObject().Get<HokmTableView>().Hand().Cards()) {
    if (card->index == choice.Index()) table.PlayHokmCard(*card);
  }
}

// Measures what a frame costs the processor during a game of Hokm, while cards are dealt, played and collected.
void FrameHokmTable(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  MapCatalogue::offlineGameModeInfo[0]->winCondition = 1 << 20;
  OfflineStart::instance->StartNewGame(0);

  const auto step = [&] {
    PlayForThePlayer();
    scene.Frame();
  };
  // Runs a minute of frames before the measurement, since the first frames also draw pictures that are new.
  for (int i = 0; i < 60 * 60; ++i) step();
  for (auto _ : state) step();
  state.counters["draw calls"] = static_cast<double>(scene.Drawn().Batches().size());
}
BENCHMARK(FrameHokmTable)->Name("Frame/hokm_table")->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace veloria
