#include "bench/MainScene.h"
#include "city/CityManager.h"
#include "city/world/CityMap.h"
#include "city/world/CityTileController.h"
#include "city/world/CityWorld.h"

namespace veloria {

namespace {

// Makes a city whose lawn is full: 100 souvenirs of 20 kinds or, if they have sizes from 1 to 5, as many as fit.
CityMapResponse FullCity(bool hasSizes) {
  CityMapData map;
  map.tilesData = {};
  const auto add = [&](int x, int y, int size) {
    const int kind = static_cast<int>(map.tilesData.size()) % 20;
    map.tilesData.push_back(CityTileData{CityTileGeoData{x, y, false, static_cast<float>(size)}, kind});
  };
  if (hasSizes) {
    constexpr int corners[][3] = {{-5, -5, 5}, {0, -5, 4}, {0, -1, 3}, {3, -1, 2}, {3, 1, 2}, {-5, 0, 3}, {-2, 0, 2}};
    for (const auto& [x, y, size] : corners) add(x, y, size);
    for (int x = -5; x < 5; ++x) add(x, 4, 1);
  } else {
    for (int i = 0; i < 100; ++i) add(i / 10 - 5, i % 10 - 5, 1);
  }
  CityMapResponse response;
  response.clientData.id = "owner";
  response.city.emplace();
  response.city->id = 1;
  response.city->metaDataStr = "{}";
  response.city->mapDataStr = models::ToString(map);
  response.cityIds = {1};
  return response;
}

struct City : MainScene {
  explicit City(bool hasSizes) {
    Load();
    CityManager::instance->OpenCity(FullCity(hasSizes), false);
    for (int i = 0; i < 60; ++i) Frame();
    const auto tiles = GridManager::instance->GetAllTiles();
    if (!hasSizes) return;
    // Gives the souvenirs different sizes, even if the catalogue of souvenirs doesn't allow them.
    constexpr int sizes[] = {5, 4, 3, 2, 2, 3, 2};
    for (CityTileController* tile : tiles) {
      const int index = tile->souvenirId;
      if (index < 7) tile->ApplyPlacement(tile->gridPosition, sizes[index]);
    }
  }
  void Measure(benchmark::State& state, const std::function<void(int)>& act) {
    for (int i = 0; i < 240; ++i) {
      act(i);
      Frame();
    }
    const std::size_t before = rendered;
    int step = 0;
    for (auto _ : state) {
      act(step++);
      Frame();
    }
    state.counters["rendered anew"] = static_cast<double>(rendered - before);
  }
};

void CityStill(benchmark::State& state) {
  City(state.range(0) != 0).Measure(state, [](int) {});
}
BENCHMARK(CityStill)
    ->Name("Frame/city")
    ->ArgName("sizes")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(600);

// Measures the frames while the player zooms the city in and out.
void CityZoom(benchmark::State& state) {
  City city(state.range(0) != 0);
  city.Measure(state, [&](int step) {
    city.TheInput().Add({.kind = RawInput::Kind::Wheel, .delta = {0, step / 60 % 2 == 0 ? 0.2f : -0.2f}});
  });
}
BENCHMARK(CityZoom)
    ->Name("Frame/city-zoom")
    ->ArgName("sizes")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(600);

// Measures the frames while the player drags a souvenir across the others.
void CityDrag(benchmark::State& state) {
  City city(state.range(0) != 0);
  CityTileController& tile = *GridManager::instance->GetOccupier({0, 0});
  const Vec2 place = tile.GetObject().Position().Xy();
  CityWorld::instance->Choose(tile);
  city.TheInput().Add({.kind = RawInput::Kind::PointerDown, .position = place});
  city.Measure(state, [&](int step) {
    const auto angle = static_cast<float>(step) / 20;
    const Vec2 away{std::sin(angle) * 200, std::cos(angle) * 100};
    city.TheInput().Add({.kind = RawInput::Kind::PointerMove, .position = place + away});
  });
}
BENCHMARK(CityDrag)
    ->Name("Frame/city-drag")
    ->ArgName("sizes")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(600);

// The time from the server's reply with a city's data to the first frame that shows the city, including the drawing of
// its pictures.
void CityOpen(benchmark::State& state) {
  MainScene scene;
  const CityMapResponse city = FullCity(false);
  for (auto _ : state) {
    state.PauseTiming();
    scene.textures.Clear();
    scene.Load();
    state.ResumeTiming();
    CityManager::instance->OpenCity(city, false);
    scene.Frame();
  }
}
BENCHMARK(CityOpen)->Name("City/open")->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace

}  // namespace veloria
