#include <gmock/gmock.h>

#include "shop/auction/UniqueAvatarManager.h"

namespace veloria {
namespace {

TEST(AuctionTest, ItsClockTellsWhatIsLeft) {
  const std::pair<int, const char*> cases[] = {
      {0, "00:00:00"}, {86399, "23:59:59"}, {86400, "1:00:00:00"}, {90061, "1:01:01:01"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(UniqueAvatarManager::TimerText(seconds), text);
}

}  // namespace
}  // namespace veloria
