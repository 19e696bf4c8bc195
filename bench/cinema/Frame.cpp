#include "bench/MainScene.h"
#include "bench/ThreadTime.h"
#include "cinema/CinemaManager.h"
#include "engine/draw/Image.h"
#include "services/backend/VelorServices.h"
#include "tests/ui/pictures/SmallFilm.h"
#include "ui/pictures/FilmPlayer.h"

namespace veloria {

namespace {

std::string GameFilm() { return ReadFile(Application::AssetsFolder() + "/../server/films/fa/hokm.mp4").value(); }

// Runs 60 frames a second, and measures how much time of the main thread each of them takes.
void MeasureFrames(benchmark::State& state, MainScene& game) {
  double busiest = 0;
  for (auto _ : state) {
    const auto begin = std::chrono::steady_clock::now();
    const double start = ThreadTime();
    game.Frame();
    const double spent = ThreadTime() - start;
    busiest = std::max(busiest, spent);
    state.SetIterationTime(spent / 1000);
    std::this_thread::sleep_until(begin + std::chrono::microseconds(16667));
  }
  state.counters["busiest_ms"] = busiest;
}

void RunFor(MainScene& game, double seconds) {
  for (double past = 0; past < seconds; past += 1.0 / 60) {
    game.Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(16));
  }
}

// Measures the frames of the open cinema page while its carousel shows only films.
void FrameCinema(benchmark::State& state) {
  MainScene game;
  const std::string film = GameFilm();
  std::string feed;
  ScriptedServer server([&](const auto& request, auto& line) {
    if (request.path.ends_with(".mp4")) return line.Answer(200, film);
    // This test server only knows the cinema, so all other requests of the game get the status 404.
    if (request.path.find("velor_cinema_action") == request.path.npos) return line.Answer(404, "");
    line.Answer(200, Json(Json::Record{{"data", feed}}).Write());
  });
  const auto row = [&](const char* title, int first) {
    Json::List items;
    for (int id = first; id < first + 4; ++id) {
      items.push_back(Json::Record{{"id", id}, {"content_type", 2}, {"content_url", server.Url("/film.mp4")}});
    }
    return Json(Json::Record{{"title_en", title}, {"contents", items}});
  };
  feed = Json(Json::Record{{"preview", row("", 1)}, {"contents", Json::List{row("One", 10), row("Two", 20)}}}).Write();
  // Starts the game before it is told the address of the test server, since that server can't answer the requests that
  // a starting game sends.
  game.Load();
  VelorServices::Setting() = VelorServicesSetting::Load();
  VelorServices::Setting().onlineUrl = server.Url("/");
  Application::SetReachable(true);
  CinemaManager::instance->GetData(false);
  while (!CinemaManager::instance->IsOpen()) RunFor(game, 0.1);
  CinemaManager::instance->OpenCinemaPanel();
  RunFor(game, 3);
  MeasureFrames(state, game);
}
BENCHMARK(FrameCinema)->Name("Frame/cinema")->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(600);

// Measures the frames while several film previews play at once and nothing else moves.
void FramePreviews(benchmark::State& state) {
  MainScene game;
  const auto film = std::make_shared<const std::string>(GameFilm());
  game.Load();
  for (int i = 0; i < state.range(0); ++i) {
    Object& object = Object::Create("preview");
    object.SetSize({484, 256});
    object.SetLocalPosition({0, 450.0f - 260 * static_cast<float>(i), 0});
    auto& player = object.Add<FilmPlayer>();
    player.screen = object.Add<RawImage>();
    player.isMuted = true;
    player.Open(film);
  }
  RunFor(game, 2);
  MeasureFrames(state, game);
}
BENCHMARK(FramePreviews)
    ->Name("Frame/previews")
    ->ArgName("films")
    ->Arg(0)
    ->Arg(4)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(600);

// The time from the tap to the first picture of a film of three minutes, which is read from its server.
void FirstPicture(benchmark::State& state, const char* ending) {
  const FilmBytes film = smallfilm::Make(ending, 0, 180);
  ScriptedServer server([&](const auto& request, auto& line) { smallfilm::Answer(request, line, *film); });
  MainScene game;
  game.Load();
  Object& object = Object::Create("film");
  auto& player = object.Add<FilmPlayer>();
  player.screen = object.Add<RawImage>();
  bool isSeen = false;
  player.prepared.Add(player, [&] { isSeen = true; });
  for (auto _ : state) {
    isSeen = false;
    player.Open(server.Url("/film"));
    while (!isSeen) {
      game.world.Step(0.001);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
}
BENCHMARK_CAPTURE(FirstPicture, webm, ".webm")
    ->Name("Film/first-picture/webm")
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);
BENCHMARK_CAPTURE(FirstPicture, mp4, ".mp4")
    ->Name("Film/first-picture/mp4")
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);

}  // namespace

}  // namespace veloria
