/*
 * Checks what ConfigRules concludes about a running version from the settings that the services
 * send. Rules writes an AppConfig to JSON and reads it back before it asks, so a field lost on
 * that way would show up here too.
 */
#include "services/arrival/AppConfig.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

ConfigRules Rules(const std::string& data, const std::string& running, bool force = false) {
  AppConfig config;
  config.version = "3.6.0";
  config.active = true;
  config.force = force;
  config.changes = "x";
  config.data = data;
  return ConfigRules(AppConfig::FromJson(config.ToJson()), running);
}

TEST(ConfigRules, RetiresVersionsAndOffersNewOnes) {
  // The list is itself a text inside the JSON text, which is why its quotation marks are escaped.
  const char* const versions = R"({"active_version":"[\"3.5.0\",\"3.5.10\"]","optional_change":true})";
  EXPECT_TRUE(Rules(versions, "3.5.1").IsRetired());
  // The list contains version 3.5.10. That must not be taken for 3.5.1, although it begins with the same characters.
  EXPECT_FALSE(Rules(versions, "3.5.1").HasOptionalUpdate());
  EXPECT_FALSE(Rules(versions, "3.5.0").IsRetired());
  EXPECT_TRUE(Rules(versions, "3.5.0").HasOptionalUpdate());
  EXPECT_TRUE(Rules(versions, "3.5.0").HasNewVersionMessage());
  EXPECT_FALSE(Rules(versions, "3.5.10").IsNewerThanServices());
  // The services are at 3.6.0. The parts must be compared as numbers: as text, "3.10.0" would sort
  // before "3.6.0".
  EXPECT_TRUE(Rules(versions, "3.10.0").IsNewerThanServices());
}

TEST(ConfigRules, UnreadableSettingsCloseNothing) {
  for (const char* data : {"", "nonsense", "[]", R"({"active_android":"maybe"})"}) {
    // Force is set here, yet without usable settings it must not force anything.
    const ConfigRules rules = Rules(data, "3.5.0", true);
    EXPECT_TRUE(rules.IsActive()) << data;
    EXPECT_FALSE(rules.IsForced()) << data;
    EXPECT_FALSE(rules.IsRetired()) << data;
  }
}

TEST(ConfigRules, FindsTheStorePage) {
  const ConfigRules rules = Rules(R"({"direct_link":"d","myket_link":"m"})", "3.5.0");
  EXPECT_EQ(rules.MarketLink("myket"), "m");
  EXPECT_EQ(rules.MarketLink("googlePlay"), "d");
  EXPECT_EQ(Rules("{}", "3.5.0").MarketLink("myket"), "");
}

}  // namespace
}  // namespace veloria
