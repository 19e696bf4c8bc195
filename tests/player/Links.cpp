/*
 * Checks how values are read from links and which invitation is kept. The second test starts the
 * application again and again on one data folder, so that what was stored before an opening still
 * counts in the next.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/ReferralUtil.h"

namespace veloria {
namespace {

TEST(IntentUtil, ReadsLinks) {
  struct Case {
    const char* link;
    const char* name;
    const char* value;
  };
  // An escape that isn't two hexadecimal digits stays as it is, in names and values alike.
  for (const Case& c : {Case{"veloria:?gift_code=a%20b&x=1", "gift_code", "a b"},
                        {"veloria:x=1&referral_id=c7", "referral_id", "c7"},
                        {"veloria:?gift_code=", "gift_code", ""},
                        {"short", "gift_code", ""},
                        {"veloria:?%zz=%4", "%zz", "%4"}}) {
    EXPECT_EQ(IntentUtil::ValueOf(c.link, c.name), c.value) << c.link;
  }
}

TEST(ReferralUtil, TheFirstInvitationWinsWhileThePlayerIsNew) {
  const std::string folder = testing::TempDir() + "veloria-links-" + std::to_string(getpid());
  const auto open = [&](const char* link) {
    Application::Start({.dataFolder = folder, .launchLink = link});
    // The 2 is the level from which invitations no longer count: level 2 gets none, level 1 does.
    ReferralUtil::CheckReferral(link, 2);
    return ReferralUtil::GetReferralId();
  };
  Application::Start({.dataFolder = folder});
  Preferences::SetInt("level", 2);
  EXPECT_EQ(open("veloria:?referral_id=late"), "");
  Preferences::SetInt("level", 1);
  EXPECT_EQ(open("veloria:?referral_id=first"), "first");
  EXPECT_EQ(open("veloria:?referral_id=second"), "first");
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace veloria
