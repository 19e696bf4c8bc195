#include "base/Words.h"
#include "player/economy/UserAudienceManager.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "services/backend/VelorServices.h"
#include "tests/Device.h"
#include "tests/net/http/ScriptedServer.h"

namespace veloria {
namespace {

using testing::UnorderedElementsAre;

// Tests of the VIP membership. The test's server says which memberships the player has, and remembers all requests.
class MembershipTest : public Device {
 protected:
  MembershipTest() { VelorServices::Setting().onlineUrl = server_.Url("/"); }

  // Asks the server for the player's VIP membership, and waits until the game has handled the answer.
  void Check(const std::string& held) {
    held_ = held;
    bool isDone = false;
    const int listener = VipManager::changed.Add([&] { isDone = true; });
    VipManager::CheckVip();
    ASSERT_TRUE(StepUntil([&] { return isDone; }));
    VipManager::changed.Remove(listener);
  }
  // Lists the requests that were sent to `path`: for each one its action and the value of `field`, such as "add vip".
  std::vector<std::string> Asked(const std::string& path, const std::string& field) {
    std::vector<std::string> asked;
    for (const auto& request : server_.Requests()) {
      if (request.path.find(path) == std::string::npos) continue;
      const Json body = Json::Parse(request.body);
      asked.push_back(body.GetChecked("action", "") + " " + body.GetChecked(field, ""));
    }
    return asked;
  }

 private:
  std::string held_ = R"({"days":0,"type":1})";
  ScriptedServer server_{[this](const ScriptedServer::Received& request, ScriptedServer::Line& line) {
    const bool isAboutTier = request.body.find("\"get\"") != std::string::npos;
    line.Answer(200, Json(Json::Record{{"data", isAboutTier ? held_ : "ok"}}).Write());
  }};
};

TEST_F(MembershipTest, TheServerSaysWhatThePlayerHolds) {
  struct Case {
    const char* held;
    bool isPlus, isPlain;
    int days;
  };
  for (const Case& expected :
       {Case{R"({"days":2,"type":2})", false, true, 2}, Case{R"({"days":5,"type":0})", false, true, 5},
        Case{R"({"days":9,"type":1})", true, false, 9}, Case{R"({"days":0,"type":1})", false, false, 0}}) {
    Check(expected.held);
    EXPECT_EQ(VipManager::VIP(), expected.isPlus) << expected.held;
    EXPECT_EQ(VipManager::VIPm(), expected.isPlain) << expected.held;
    EXPECT_EQ(VipManager::creditTime, expected.days) << expected.held;
  }
  ASSERT_TRUE(StepUntil([&] { return Asked("roup", "target_audience").size() == 2; }));
  // The game has sent two requests, one to add the player to the group "vip" and one to remove them from it. They may
  // arrive in either order.
  EXPECT_THAT(Asked("roup", "target_audience"), UnorderedElementsAre("add vip", "delete vip"));
}

TEST_F(MembershipTest, NewDaysHoldUntilTheServerHasCountedThem) {
  VipManager::SetVIP(true);
  // Pretends that the game was restarted before the server had answered a request for more VIP days.
  VipManager::creditTime = 0;
  Preferences::SetString("trades", R"([{"kind":"vip","what":{"days":15,"total":45},"key":"k"}])");
  Check(R"({"days":0,"type":1})");
  EXPECT_TRUE(VipManager::VIP());
  EXPECT_EQ(VipManager::creditTime, 45);
  Preferences::SetString("trades", "[]");
  Check(R"({"days":14,"type":1})");
  EXPECT_EQ(VipManager::creditTime, 14);
}

TEST_F(MembershipTest, TiersAreExtendedReplacedAndRefused) {
  VipManager::ActivateVip(10, VipType::Normal);
  VipManager::ActivateVip(5, VipType::Normal);
  EXPECT_TRUE(VipManager::VIPm());
  EXPECT_EQ(VipManager::VIP_Duration(), 15);
  VipManager::ActivateVip(7, VipType::Plus);
  EXPECT_TRUE(VipManager::VIP() && !VipManager::VIPm());
  EXPECT_EQ(VipManager::VIP_Duration(), 7);
  bool isRefused = false;
  const int listener = VipManager::refused.Add([&](const Words&) { isRefused = true; });
  VipManager::ActivateVip(30, VipType::Normal);
  VipManager::refused.Remove(listener);
  EXPECT_TRUE(isRefused);
  EXPECT_EQ(VipManager::VIP_Duration(), 7);
  // The game also asks the server how long the membership lasts, so the test looks only for requests that extend it.
  std::vector<std::string> asked;
  StepUntil([&] {
    asked = Asked("vip", "duration");
    return std::ranges::all_of(std::vector<std::string>{"new 10", "set 5", "new 7"},
                               [&](const std::string& grant) { return std::ranges::count(asked, grant) > 0; });
  });
  EXPECT_THAT(asked, testing::Not(testing::Contains("new 30")));
}

TEST_F(MembershipTest, BonusesAreCutToWholeNumbers) {
  EXPECT_EQ(VipManager::GetVipCoin(1000), 0);
  VipManager::SetVIP(true);
  EXPECT_EQ(VipManager::GetVipCoin(7), 0);
  EXPECT_EQ(VipManager::GetVipCoin(-50), -5);
  EXPECT_EQ(VipManager::GetVipXp(2'000'000'000), 400'000'000);
}

TEST_F(MembershipTest, ABadgeWhoseDaysRanOutIsNone) {
  Preferences::SetInt("VERIFICATION_TYPE", 3);
  EXPECT_EQ(VerificationManager::GetVerificationType(), VerificationType::None);
  Preferences::SetInt("VERIFICATION_DURATION", 12);
  EXPECT_EQ(VerificationManager::GetVerificationType(), VerificationType::Green);
}

}  // namespace
}  // namespace veloria
