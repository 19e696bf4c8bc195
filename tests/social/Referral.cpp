#include "social/referral/ReferralManager.h"

#include "economy/Economy.h"
#include "player/ReferralUtil.h"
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

}  // namespace
}  // namespace veloria
