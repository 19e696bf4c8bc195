/*
 * Checks that an invitation counts both for a player who had reached the level before the start
 * and for one who opens a link while the game runs.
 */
#include "social/referral/ReferralManager.h"

#include "engine/platform/OpenedLinks.h"
#include "player/ReferralUtil.h"
#include "player/economy/Economy.h"
#include "services/settings/GameSettings.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

class ReferralTest : public WithBackend {};

TEST_F(ReferralTest, WhoeverHasReachedTheLevelWithoutALinkCountsAfterTheNextStart) {
  Economy::SetLevel(ReferralManager::level);
  Preferences::SetString("referral_id", "sara");
  ReferralManager::Init();
  EXPECT_TRUE(StepUntil(&ReferralUtil::IsReferralInvited));
}

TEST_F(ReferralTest, AnInvitationCountsThoughTheGameIsOpenAlready) {
  const int before = Economy::Coin();
  // The first link wins: the second neither replaces "sara" nor pays the reward again.
  for (const char* link : {"veloria:?referral_id=sara", "veloria:?referral_id=omid"}) OpenedLinks::hear(link);
  EXPECT_EQ(ReferralUtil::GetReferralId(), "sara");
  EXPECT_EQ(Economy::Coin(), before + GameSettings::ReferralCoinReward());
}

}  // namespace
}  // namespace veloria
