/*
 * Drives an opened city through its grid, its map data and simulated input. Most tests call Open,
 * which sends souvenirs through the same response and map text that CityManager reads, and then
 * look at the tiles through the grid's cells. Touches and wheel turns go into the input queue, and
 * the game must run on before their effect can be checked. The tests cover placing, dragging,
 * enlarging, storing and visiting, the moving view, and the messages and prices around a city.
 */
#include "city/CityConfig.h"
#include "city/CityManager.h"
#include "city/screen/CityPurchases.h"
#include "city/world/CityCameraController.h"
#include "city/world/CityMap.h"
#include "city/world/CityTileController.h"
#include "city/world/CityWorld.h"
#include "city/world/CloudController.h"
#include "engine/ui/Translation.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

// The numbers of two souvenirs: one that can be enlarged to 3 x 3 cells of the city, and one that can't be enlarged.
constexpr int large = 10;
constexpr int small = 0;

CityTileData Tile(int souvenir, int x, int y, float scale) { return {CityTileGeoData{x, y, false, scale}, souvenir}; }

class CityWorldTest : public MainScene {
 protected:
  // Opens a city. `tiles` are the souvenirs that stand in it, and `waiting` are souvenirs that the player hasn't placed
  // yet.
  void Open(std::vector<CityTileData> tiles, std::vector<int> waiting = {}, bool isVisitor = false) {
    CityMapData map;
    map.tilesData = {};
    for (const CityTileData& tile : tiles) map.tilesData.push_back(tile);
    CityMapResponse response;
    response.clientData.id = "owner";
    response.clientData.name = "Some";
    response.city.emplace();
    response.city->id = 41;
    response.city->name = "Some_City";
    response.city->metaDataStr = "{}";
    // The tiles are written to text here, so opening a city also exercises the reading of its map.
    response.city->mapDataStr = models::ToString(map);
    response.cityIds = {41};
    for (const int souvenir : waiting) response.souvenirs.push_back({.itemId = souvenir});
    CityManager::instance->OpenCity(response, isVisitor);
    Run(0.1);
  }
  void Press(Vec2 place) { Hear(RawInput::Kind::PointerDown, place); }
  void Move(Vec2 place) { Hear(RawInput::Kind::PointerMove, place); }
  void Release(Vec2 place) { Hear(RawInput::Kind::PointerUp, place); }
  void Tap(Vec2 place) {
    Press(place);
    Release(place);
  }
  static GridManager& Grid() { return *GridManager::instance; }
  static CityWorld& Town() { return *CityWorld::instance; }
  static CityTileController& At(int x, int y) { return *Grid().GetOccupier({x, y}); }
  // The point on the ground in the middle of the cells that a souvenir covers.
  static Vec2 Seen(GridCell corner, int size = 1) { return GridManager::GetFootprintCenterWorld(corner, size); }

 private:
  // Each event gets its own stretch of game time, so a press, a move and a release aren't all
  // handled at one moment.
  void Hear(RawInput::Kind kind, Vec2 place) {
    input.Add({.kind = kind, .position = place});
    Run(0.05);
  }
};

TEST_F(CityWorldTest, SouvenirsStandWithinTheLawnAndBesideEachOther) {
  Open({Tile(small, 0, 0, 1)});
  Grid().gridSize = {9, 8};
  // The usable columns run from -4 to 3. Size 2 at column 2 covers columns 2 and 3 and fits, while
  // at column 3 it would need column 4.
  EXPECT_TRUE(Grid().IsFootprintWithinBounds({2, 0}, 2));
  EXPECT_FALSE(Grid().IsFootprintWithinBounds({3, 0}, 2));
  EXPECT_FALSE(Grid().IsWithinBounds({4, 0})) << "the ninth column isn't used";
  // Adding the size to this corner would overflow an int, so the check must refuse it without
  // wrapping round to a negative column.
  EXPECT_FALSE(Grid().IsFootprintWithinBounds({std::numeric_limits<int>::max(), 0}, 3));
  // Size 2 from (-1, -1) covers (0, 0), where a souvenir stands. Naming that souvenir as the last
  // argument makes its own cells count as free, so a souvenir can overlap its former place.
  EXPECT_FALSE(Grid().CanOccupy({-1, -1}, 2, nullptr));
  EXPECT_TRUE(Grid().CanOccupy({-1, -1}, 2, &At(0, 0)));
  GridCell free;
  EXPECT_TRUE(Grid().FindFreePlace(free));
  EXPECT_EQ(std::abs(free.x) + std::abs(free.y), 1) << "beside the middle, which is taken";
  // Turning a corner into the middle of its footprint and back must give the same corner for each
  // size, or a souvenir would shift when it is put down where it stood.
  for (int size = 1; size <= 3; ++size) {
    for (const GridCell cell : Grid().AllCells()) {
      EXPECT_EQ(GridManager::GetAnchorFromWorldPosition(Seen(cell, size), size), cell) << "it stays where it stands";
    }
  }
}

TEST_F(CityWorldTest, AMapIsTakenWholeOrNotAtAll) {
  Open({Tile(small, 0, 0, 1)});
  // Loads a souvenir that fits together with the one under test. Success leaves exactly these two,
  // so earlier tiles are replaced, and failure leaves none, not even the one that fits.
  const auto load = [](const CityTileData& tile) {
    std::string error;
    CityMapData map;
    map.tilesData = {};
    map.tilesData.push_back(Tile(large, -3, -3, 1));
    map.tilesData.push_back(tile);
    const bool isLoaded = CityMap::TryLoadMapTiles(41, map, error);
    EXPECT_EQ(isLoaded, error.empty());
    EXPECT_EQ(Grid().GetAllTiles().size(), isLoaded ? 2u : 0u);
    return error;
  };
  ASSERT_EQ(CityConfig::GetSouvenirMaxScaleMultiplier({.maxCap = 100}), 3);
  // A scale of 2.5 becomes 2, so the souvenir covers (0, 0) to (1, 1) and is found at its far
  // corner.
  EXPECT_EQ(load(Tile(large, 0, 0, 2.5f)), "");
  EXPECT_EQ(At(1, 1).scaleMultiplier, 2);
  // A scale that is too large is lowered to the maximum instead of being refused. The lookup at
  // (2, 2) works only if three cells are covered each way.
  EXPECT_EQ(load(Tile(large, 0, 0, 7)), "");
  EXPECT_EQ(At(2, 2).scaleMultiplier, At(2, 2).maxScaleMultiplier);
  // Size 2 from (-4, -3) reaches column -3, and (-3, -3) belongs to the souvenir that load always
  // adds first.
  EXPECT_EQ(load(Tile(large, -4, -3, 2)),
            "Invalid city 41 souvenir 10 at (-4, -3) with scale 2: cell (-3, -3) overlaps another souvenir.");
  EXPECT_EQ(load(Tile(small, 5, 0, 1)),
            "Invalid city 41 souvenir 0 at (5, 0) with scale 1: footprint is outside the grid.");
  // Infinity is refused before it can be lowered to the maximum as 7 was. The texts are compared
  // exactly, and this one has no space within the position.
  EXPECT_EQ(load(Tile(large, 0, 0, std::numeric_limits<float>::infinity())),
            "Invalid city 41 souvenir 10 at (0,0): scale is not finite.");
  EXPECT_EQ(load({std::nullopt, 3}), "Invalid city 41 souvenir 3: geo data is null.");
}

TEST_F(CityWorldTest, ResidentsCitiesAreSuchAsPlayersCanBuild) {
  Open({});
  const Json file = configuration::ReadFile(configuration::Folder() / "cities.json");
  for (const Json& city : file["cities"].Entries()) {
    CityMapData map;
    map.tilesData = {};
    for (const Json& one : city["souvenirs"].Entries()) {
      // An entry holds the souvenir, x, y and the scale, in this order.
      const CityTileData tile = Tile(one[0].As<int>(), one[1].As<int>(), one[2].As<int>(), one[3].As<float>());
      // Validation would lower an excessive scale and the map would still pass, so the result is
      // compared with the number in the file.
      EXPECT_EQ(CityMap::GetValidatedScaleMultiplier(tile), one[3].As<int>()) << one.Write() << " is too large";
      map.tilesData.push_back(tile);
    }
    std::string error;
    EXPECT_TRUE(CityMap::TryValidateMap(0, map, error)) << city["name"].Write() << ": " << error;
  }
}

TEST_F(CityWorldTest, AChosenSouvenirFollowsTheFingerAndLandsOrGoesBack) {
  Open({Tile(small, 0, 0, 1), Tile(small, -2, 2, 1)});
  CityTileController& tile = At(0, 0);
  const Vec2 start = Seen({0, 0});
  Press(start);
  // Between press and release the pointer may travel 3 units and still count as a tap, but not 4.
  Release(start + Vec2{4, 0});
  EXPECT_FALSE(Town().currentSelectedTile) << "that was no tap";
  Press(start);
  Release(start + Vec2{3, 0});
  ASSERT_EQ(Town().currentSelectedTile, &tile);

  const Vec2 there = Seen({1, 2});
  Press(start);
  // Once a souvenir is chosen, the drag has no such tolerance: a single unit already moves it.
  Move(start + Vec2{1, 0});
  EXPECT_EQ(tile.GetObject().AnchoredPosition(), start + (Vec2{1, 0})) << "at once";
  Move(there);
  EXPECT_EQ(Town().currentDraggedItem, &tile);
  Release(there);
  EXPECT_EQ(tile.gridPosition, (GridCell{1, 2}));
  EXPECT_FALSE(Town().currentSelectedTile);
  EXPECT_TRUE(CityManager::instance->IsCurrentMapEdited());

  // A point that is covered by the open list of souvenirs, so that nothing can be placed there.
  const Vec2 closed = {0, -500};
  // The first place is taken by the other souvenir. Each round begins with a tap because landing
  // has cleared the choice, and after each failed drop the tile must be back at its last valid
  // cell, (1, 2).
  for (const Vec2 bad : {Seen({-2, 2}), Vec2{300, 300}, closed}) {
    Tap(there);
    ASSERT_EQ(Town().currentSelectedTile, &tile);
    Press(there);
    Move(bad);
    Release(bad);
    EXPECT_EQ(tile.gridPosition, (GridCell{1, 2}));
    EXPECT_EQ(tile.GetObject().AnchoredPosition(), there);
    EXPECT_FALSE(Town().currentDraggedItem);
    // The tile itself is back at once, but its picture needs time to slide after it.
    Run(0.5);
    EXPECT_EQ(tile.GetObject().Get("picture").LocalPosition(), Vec3()) << "its picture has slid back, too";
  }
}

TEST_F(CityWorldTest, SouvenirsGrowInTurnAndOnlyWhereThereIsRoom) {
  Open({Tile(large, 0, 0, 1), Tile(small, 2, 2, 1)});
  CityTileController& tile = At(0, 0);
  tile.maxScaleMultiplier = 3;
  tile.ChangeScale(true);
  EXPECT_EQ(tile.scaleMultiplier, 2);
  // Size 3 from (0, 0) would cover (2, 2), where the small souvenir stands, so the size stays 2
  // until that one is removed. After the maximum of 3 the next change starts again at 1.
  EXPECT_FALSE(tile.CanChangeScale());
  tile.ChangeScale(true);
  EXPECT_EQ(tile.scaleMultiplier, 2);
  At(2, 2).Remove(false);
  tile.ChangeScale(true);
  EXPECT_EQ(tile.scaleMultiplier, 3);
  tile.ChangeScale(true);
  EXPECT_EQ(tile.scaleMultiplier, 1);
}

TEST_F(CityWorldTest, WhatIsStoredIsWhatStandsThere) {
  const std::vector<CityTileData> tiles = {Tile(small, -3, 2, 1), Tile(large, 0, -2, 2)};
  Open(tiles);
  // Size 2 from (0, -2) covers (1, -1) too, so this is the large souvenir. It is looked up again
  // after loading, since loading replaces the tiles.
  At(1, -1).FlipX(true);
  std::string error;
  const CityMapData stored = CityMap::GetMapData();
  EXPECT_TRUE(CityMap::TryLoadMapTiles(41, stored, error)) << error;
  EXPECT_TRUE(At(1, -1).IsFlipX());
  EXPECT_FALSE(At(-3, 2).IsFlipX());
  EXPECT_EQ(models::ToString(CityMap::GetMapData()), models::ToString(stored));
}

TEST_F(CityWorldTest, SouvenirsWaitForAPlaceAndComeBack) {
  Open({}, {small, large, small});
  CityInventory& inventory = CityManager::instance->inventory;
  const auto count = [&](int souvenir) {
    int found = 0;
    for (const CitySouvenirData& entry : inventory.GetUpdatedCitySouvenirsList()) {
      if (entry.id == souvenir) found += entry.count;
    }
    return found;
  };
  // Three souvenirs wait, but equal ones share an entry, which gives two entries.
  EXPECT_EQ(inventory.GetUpdatedCitySouvenirsList().size(), 2u);
  EXPECT_EQ(count(small), 2);
  EXPECT_TRUE(inventory.CreateTileInMap(small));
  EXPECT_EQ(count(small), 1);
  EXPECT_FALSE(inventory.CreateTileInMap(7)) << "the player has none";
  // The first souvenir was placed in the middle of the empty lawn. Removing it with true puts it
  // back among those that wait.
  At(0, 0).Remove(true);
  EXPECT_EQ(count(small), 2);
  // Four cells are left for small souvenirs. With 2 waiting and 4 restored there are 6, of which 4
  // find a place, and the failed fifth attempt must not use up one of the remaining 2.
  Grid().gridSize = {2, 2};
  for (int i = 0; i < 4; ++i) inventory.RestoreSouvenir(small);
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(inventory.CreateTileInMap(small));
  EXPECT_FALSE(inventory.CreateTileInMap(small)) << "the lawn is full";
  EXPECT_EQ(count(small), 2);
}

TEST_F(CityWorldTest, AVisitorChangesNothing) {
  Open({Tile(small, 0, 0, 1)}, {}, true);
  Tap(Seen({0, 0}));
  EXPECT_FALSE(Town().currentSelectedTile);
  EXPECT_TRUE(Ui().GetObject().Get("city/card").IsShown());
}

TEST_F(CityWorldTest, OnlyTheGroundMovesTheView) {
  Open({Tile(small, 0, 0, 1)});
  const Object& view = *CityCameraController::instance->view;
  const auto zoom = [&] {
    input.Add({.kind = RawInput::Kind::Wheel, .delta = {0, 1}});
    Run(0.05);
    return view.LocalScale().x;
  };
  const float nearer = zoom();
  EXPECT_GT(nearer, 1);
  CityCameraController::instance->ResetCameraPosition();
  Run(1);
  const Vec2 start = Seen({0, 0});
  Press(start);
  Move(start - Vec2{100, 0});
  Release(start - Vec2{100, 0});
  Run(2);
  EXPECT_NEAR(view.AnchoredPosition().x, -100, 1) << "a souvenir that isn't chosen goes with the ground";
  // The view has moved by -100, so the souvenir is now seen 100 to the left of where it was.
  Tap(start - Vec2{100, 0});
  Press(start - Vec2{100, 0});
  // While the chosen souvenir is held, the wheel must leave the scale at 1. It works again after
  // the release.
  EXPECT_EQ(zoom(), 1);
  Release(start);
  EXPECT_GT(zoom(), 1);
  // In a wide window the whole city is visible, so the player can't scroll it.
  world.view.x = 2276;
  CityCameraController::instance->ResetCameraPosition();
  Press(start);
  Move(start - Vec2{100, 0});
  Release(start - Vec2{100, 0});
  Run(2);
  EXPECT_NEAR(view.AnchoredPosition().x, 0, 1);
}

TEST_F(CityWorldTest, TwoFingersEnlargeWhatLiesBetweenThem) {
  Open({});
  const Object& view = *CityCameraController::instance->view;
  const Vec2 left{-50, 100}, right{50, 100};
  input.Add({.kind = RawInput::Kind::TouchDown, .position = left, .id = 1});
  // The first finger is heard both as a touch and as the pointer, the second one only as a touch.
  Press(left);
  input.Add({.kind = RawInput::Kind::TouchDown, .position = right, .id = 2});
  Run(0.05);
  // The fingers were 100 apart and are now 300 apart. Lifting one later must leave the scale
  // exactly as it is.
  input.Add({.kind = RawInput::Kind::TouchMove, .position = right + Vec2{200, 0}, .id = 2});
  Run(0.05);
  const float larger = view.LocalScale().x;
  EXPECT_GT(larger, 1.1f);
  input.Add({.kind = RawInput::Kind::TouchUp, .position = right, .id = 2});
  Run(0.05);
  EXPECT_EQ(view.LocalScale().x, larger);
}

TEST_F(CityWorldTest, ACityThatCantBeShownSaysWhy) {
  const auto open = [&](CityMapResponse response, bool isVisitor) {
    bool isDone = false;
    // No game time passes before the check, so the callback must have been called by the time
    // OpenCity returns, even though the city doesn't open.
    CityManager::instance->OpenCity(response, isVisitor, [&] { isDone = true; });
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(CityManager::instance->IsCityPanelOpen());
    return Ui().errorText->en;
  };
  CityMapResponse response;
  EXPECT_EQ(open(response, true), "City not found!");
  response.city.emplace();
  EXPECT_EQ(open(response, false), "Something went wrong!") << "it has no settings";
}

TEST_F(CityWorldTest, CloudsAreAsManyAsTheSettingsSay) {
  Open({});
  CloudController& clouds = *Ui().GetObject().FindBelow<CloudController>();
  // The maximum is not the number that appears: with 5 set here, two clouds are expected.
  clouds.maxCloudCount = 5;
  clouds.RefreshClouds();
  EXPECT_EQ(clouds.CloudCount(), 2);
}

TEST_F(CityWorldTest, TheLastPriceOfANameHoldsForAllThatFollow) {
  CityConfig::changeNameCosts = {0, 100, 200};
  std::vector<int> prices;
  for (int i = 0; i < 4; ++i) {
    // The price is read before each change and depends on how many changes came before: 0, 1 and 2
    // select 0, 100 and 200, and 3 stays at the last price. Changes are counted per city, so city
    // 57 still has none.
    prices.push_back(CityConfig::GetCurrentCityChangeNameCost(41));
    CityConfig::ChangeCityName(41);
  }
  EXPECT_THAT(prices, testing::ElementsAre(0, 100, 200, 200));
  EXPECT_EQ(CityConfig::GetCityNameChangeCount(57), 0);
}

TEST_F(CityWorldTest, ANewNameWaitsUntilTheLastOneHasArrived) {
  Open({});
  CityNamePanel& window = *Ui().GetObject().FindBelow<CityNamePanel>();
  // The pending trade names city 41, the one that is open, and must exist before the window is
  // asked to open.
  Trades::Make("city_name", Json::Record{{"id", 41}, {"name", "Older"}, {"cost", 0}, {"sink", ""}});
  window.Open();
  EXPECT_FALSE(window.GetObject().IsActive());
}

}  // namespace
}  // namespace veloria
