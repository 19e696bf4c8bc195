#include "ads/local/AdFilm.h"
#include "ads/local/LocalAdHost.h"
#include "bench/MainScene.h"

namespace veloria {
namespace {

// An advert that counts down over the main menu.
void FrameAdvert(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  const AdCampaign& withFilm =
      *std::ranges::find_if(AdCampaign::All(), [](const AdCampaign& campaign) { return !campaign.film.empty(); });
  AdFilm& film = Instantiate("ads/film", &LocalAdHost::Instance->GetObject()).Get<AdFilm>();
  film.Play(withFilm, {}, {});
  // runs the first frames before the measurement, since they also draw new pictures
  for (int i = 0; i < 60; ++i) scene.Frame();
  for (auto _ : state) scene.Frame();
}
BENCHMARK(FrameAdvert)->Name("Frame/advert")->Unit(benchmark::kMicrosecond)->Iterations(240);

}  // namespace
}  // namespace veloria
