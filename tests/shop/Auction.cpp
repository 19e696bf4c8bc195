/*
 * Checks the auction's countdown text and the tickets that a bid holds back. The second part puts
 * an auction into the backend's answer, lets the manager fetch it and then looks at the blocked
 * amount.
 */
#include <gmock/gmock.h>

#include "player/economy/Economy.h"
#include "server/configuration/Configuration.h"
#include "shop/auction/UniqueAvatarManager.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

TEST(AuctionTest, ItsClockTellsWhatIsLeft) {
  // Days appear from 86400 seconds on and have no leading zero. 90061 is 86400 + 3600 + 60 + 1,
  // one of each unit.
  const std::pair<int, const char*> cases[] = {
      {0, "00:00:00"}, {86399, "23:59:59"}, {86400, "1:00:00:00"}, {90061, "1:01:01:01"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(UniqueAvatarManager::TimerText(seconds), text);
}

class BidsTest : public WithBackend {};

TEST_F(BidsTest, WhoeverIsOutbidHasAllTheirTicketsAgain) {
  const std::int64_t now = 1'800'000'000;
  // The order matters: the player's leading bid first blocks 320 tickets, and the next answer,
  // with another bidder in front, must release them.
  for (const auto& [bidder, blocked] : {std::pair{"me", 320}, {"sara", 0}}) {
    const Json bids = Json::List{Json::Record{{"client_id", bidder}, {"client_name", bidder}, {"bid", 320}}};
    answer = Json(Json::Record{{"auction_id", 7},
                               {"last_bid", 320},
                               {"base_bid", 300},
                               {"end", configuration::MomentText(now + 3600)},
                               {"server_time", configuration::DateText(now)},
                               {"action_data", bids.Write()}})
                 .Write();
    bool isKnown = false;
    UniqueAvatarManager::instance->SetData([&] { isKnown = true; });
    ASSERT_TRUE(StepUntil([&] { return isKnown; }));
    EXPECT_EQ(Economy::TicketBlock(), blocked) << bidder;
  }
}

}  // namespace
}  // namespace veloria
