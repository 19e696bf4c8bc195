#include "ads/local/AdFilm.h"
#include "ads/local/LocalAdHost.h"
#include "bench/MainScene.h"

namespace veloria {
namespace {

// Measures the frames of the main menu while an advert with a countdown covers it.
void FrameAdvert(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  const AdCampaign& withFilm =
      *std::ranges::find_if(AdCampaign::All(), [](const AdCampaign& campaign) { return !campaign.film.empty(); });
  AdFilm& film = Instantiate("ads/film", &LocalAdHost::instance->GetObject()).Get<AdFilm>();
  film.Play(withFilm, {}, {});
  // Runs the first frames before the measurement, since they also draw new pictures.
  for (int i = 0; i < 60; ++i) scene.Frame();
  for (auto _ : state) scene.Frame();
}
BENCHMARK(FrameAdvert)->Name("Frame/advert")->Unit(benchmark::kMicrosecond)->Iterations(240);

}  // namespace
}  // namespace veloria
