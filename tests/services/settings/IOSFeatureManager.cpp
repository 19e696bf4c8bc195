/*
 * Stores a configuration whose steps switch features on or off, loads it and checks the resulting
 * static flags.
 */
#include "services/settings/IOSFeatureManager.h"

#include "services/settings/Configuration.h"
#include "tests/Device.h"

namespace veloria {
namespace {

using Flags = IOSFeatureManager;

TEST_F(Device, AMissingFlagLeavesTheLaterOnesAlone) {
  const auto step = [](const char* name, const char* enable) {
    return std::string(R"({"name":")") + name + R"(","win_conditions":[{"item":"enable","item_count":")" + enable +
           R"("}]})";
  };
  // "0" sets a feature's disable flag and "1" doesn't. map_tutorial has "0" too, but its flag is
  // expected to stay false, as a flag missing before it ends the reading.
  const std::string steps =
      step("global_chat", "0") + "," + step("cinema_comment", "1") + "," + step("map_tutorial", "0");
  const Json config =
      Json::Record{{"data", "{}"}, {"game_data", R"([{"name":"ios_new_package_config","steps":[)" + steps + "]}]"}};
  Preferences::SetString("appConfig", config.Write());
  Configuration::Read();
  EXPECT_FALSE(Flags::isGlobalChatDisableForIOS);
  Flags::LoadIOSFeatureData();
  // Reads the flag and resets it at once, since static flags would otherwise stay set for later
  // tests.
  EXPECT_TRUE(std::exchange(Flags::isGlobalChatDisableForIOS, false));
  EXPECT_FALSE(Flags::isCinemaCommentDisableForIOS);
  EXPECT_FALSE(Flags::isMapTutorialDisableForIOS);
}

}  // namespace
}  // namespace veloria
