#include "city/CityManager.h"
#include "city/world/CityWorld.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

class CityStoringTest : public WithBackend {};

TEST_F(CityStoringTest, WhoeverBuildsWithoutARestIsStoredMeanwhileAndOneTownAtATime) {
  std::atomic<int> present = 0, most = 0, stored = 0;
  ScriptedServer slow([&](const auto& request, auto& line) {
    const bool isTown = request.body.find("map_data") != std::string::npos;
    if (isTown) most = std::max<int>(most, ++present);
    // The server takes 0.1 s to answer; in the game, which the test runs faster than the clock, that is many seconds.
    line.Wait(100);
    line.Answer(200, R"({"data":"ok"})");
    if (isTown) --present, ++stored;
  });
  VelorServices::Setting().onlineUrl = slow.Url("/");
  CityMapResponse city;
  city.city.emplace();
  city.city->metaDataStr = "{}";
  CityManager::instance->OpenCity(city, false);
  EXPECT_TRUE(StepUntil(
      [&] {
        CityWorld::instance->edited.Invoke();
        return stored >= 2;
      },
      0.2));
  CityManager::instance->OnClickCloseCityFromPlayer();
  EXPECT_TRUE(StepUntil([&] { return !CityManager::instance->IsCityPanelOpen(); }, 0.2));
  EXPECT_EQ(most, 1);
  EXPECT_FALSE(CityManager::instance->IsCurrentMapEdited());
}

}  // namespace
}  // namespace veloria
