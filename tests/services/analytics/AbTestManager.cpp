#include "services/analytics/AbTestManager.h"

#include "services/settings/Configuration.h"
#include "tests/Device.h"

namespace veloria {
namespace {

TEST_F(Device, AGroupStaysAsLongAsItsTestRuns) {
  Preferences::SetString("appConfig", R"({"data":"{\"running_ab_test\":\"cards\"}"})");
  Configuration::Read();
  Preferences::SetString("AB_TEST_CONFIG", "cards");
  Preferences::SetInt("AB_TEST_TYPE", 2);
  AbTestManager::abTestConfigKey = "cards";
  AbTestManager::SetupConfig();
  EXPECT_EQ(static_cast<int>(AbTestManager::GetTestType()), 2);
  // If the configuration changes to another A/B test while the game is running, that test begins when the game is
  // started the next time.
  AbTestManager::abTestConfigKey = "colours";
  AbTestManager::SetupConfig();
  EXPECT_EQ(static_cast<int>(AbTestManager::GetTestType()), 2);
}

}  // namespace
}  // namespace veloria
