/*
 * Lets VIP memberships and badges begin, add up and run out, and compares what the player and
 * others are told about them. Days are bought or added by requests, and the clock is moved to just
 * before or after an end. The last test takes VIP from a file instead, which needs a restart after
 * each change.
 */
#include "tests/server/Player.h"

namespace veloria::server {

using std::chrono::hours;

TEST_F(ServicesTest, VipIsExtendedWaitsForVipPlusAndEndsToTheMinute) {
  Player player(*services, "device");
  const auto act = [&](const char* action, const char* type, const char* days) {
    return player.Put("vip_action/", {{"action", action}, {"type", type}, {"duration", days}, {"check_vip", "0"}});
  };
  const auto held = [&] { return act("get", "0", "").Data(); };
  EXPECT_EQ(held(), R"({"days":0,"type":1})");
  EXPECT_EQ(act("new", "2", "3").status, 200);
  EXPECT_EQ(act("set", "2", "2").status, 200);
  // "set" adds to what is there: 3 + 2 = 5 days.
  EXPECT_EQ(held(), R"({"days":5,"type":2})");
  SetClock(hours(24 * 4) + std::chrono::minutes(1));
  // Of the 5 days, 23 hours and 59 minutes are left. A day that has begun counts as a whole one.
  EXPECT_EQ(held(), R"({"days":1,"type":2})");
  EXPECT_EQ(act("new", "1", "1").status, 200);
  // Type 1 is VIP+ and comes first, while the rest of plain VIP, type 2, waits without running
  // down.
  EXPECT_EQ(held(), R"({"days":1,"type":1})");
  EXPECT_EQ(act("new", "2", "1").status, 200) << "a game that has forgotten VIP+ sells it";
  EXPECT_EQ(act("set", "1", "0").status, 200);
  // An unknown type and a negative duration are refused, and leave the membership as it was.
  EXPECT_EQ(act("new", "0", "9").status, 400);
  EXPECT_EQ(act("new", "1", "-1").status, 400);
  EXPECT_EQ(held(), R"({"days":1,"type":1})");
  EXPECT_EQ(act("set", "1", "6").status, 200);
  EXPECT_EQ(held(), R"({"days":7,"type":1})");
  SetClock(hours(24 * 11) + std::chrono::minutes(2));
  // VIP+ ran from 4 days and 1 minute for 1 + 6 days, so it ended a minute ago. The waiting plain
  // VIP had 23 hours and 59 minutes plus the day bought meanwhile, which rounds up to 2 days. It
  // ends at 13 days sharp, a minute before the last check.
  EXPECT_EQ(held(), R"({"days":2,"type":2})") << "what was left of plain VIP goes on";
  SetClock(hours(24 * 13) + std::chrono::minutes(1));
  EXPECT_EQ(held(), R"({"days":0,"type":1})");
}

TEST_F(ServicesTest, OthersSeeTheVipThatAPlayerHasNotTheOneTheyClaim) {
  Player player(*services, "device");
  // `claimed` is what the game says of itself; the returned value is what the server makes of it.
  const auto shown = [&](const char* claimed) {
    return player.Upload({{"coin", "1"}}, {{"name", "Khosrow"}, {"VIP", claimed}})["vip"];
  };
  EXPECT_EQ(shown("1"), Json(0));
  player.Put("vip_action/", {{"action", "new"}, {"type", "1"}, {"duration", "1"}});
  player.Put("verification_action/", {{"action", "set"}, {"type", "1"}, {"duration", "3"}});
  EXPECT_EQ(shown("0"), Json(1));
  Player other(*services, "other device");
  SetClock(hours(25));  // the player's VIP membership is over after a day, but their game hasn't told the server so
  const Json profile = other.Read("profile/?client_id=" + player.id);
  const Json ranked = other.Read("leaderboard/?type=points")["board"][0]["data"];
  EXPECT_EQ(profile["vip"], Json(0));
  EXPECT_EQ(ranked["VIP"], Json(0));
  // The 3 is the kind of badge, not its 3 days: the next test gets the same type for a badge of 2
  // days.
  EXPECT_EQ(profile["verification"], Json(3));
  EXPECT_EQ(ranked["VERIFICATION_TYPE"], Json(3));
}

TEST_F(ServicesTest, ABetterBadgeStaysAndGainsTheDays) {
  Player player(*services, "device");
  const auto act = [&](const char* action, const char* days) {
    return player.Put("verification_action/", {{"action", action}, {"duration", days}, {"type", "1"}}).Data();
  };
  EXPECT_EQ(act("get", ""), R"({"duration":0,"type":0})");
  act("set", "2");
  EXPECT_EQ(act("get", ""), R"({"duration":2,"type":3})");
  Core& core = services->Shared();
  // Puts the better badge straight into the table. The request after it would give kind 3, but
  // must keep kind 2 and add its days: 2 + 5 = 7.
  core.database.Transaction([&] { core.database.Query("UPDATE privileges SET kind = 2"); });
  act("set", "5");
  EXPECT_EQ(act("get", ""), R"({"duration":7,"type":2})");
}

TEST_F(ServicesTest, AResidentHasVipAsLongAsTheFileSaysSo) {
  options.isLivedIn = true;
  const std::filesystem::path file = OwnData() / "residents.json";
  // The middle round switches VIP off and restores the text at its end, so the third round shows
  // that it comes back.
  for (const bool isVip : {true, false, true}) {
    if (!isVip) ChangeFile(file, "\"vip\": 1", "\"vip\": 0");
    Restart();
    const Json board = Player(*services, "newcomer").Read("leaderboard/?type=daily")["board"];
    const Json::List& rows = board.Entries();
    const auto first = std::ranges::find(rows, Json("Shirin_7"), [](const Json& row) { return row["data"]["name"]; });
    // The row is read through this iterator below, so the test has to stop here if the name isn't
    // found.
    ASSERT_NE(first, rows.end());
    EXPECT_EQ((*first)["data"]["VIP"], Json(isVip ? 1 : 0));
    if (!isVip) ChangeFile(file, "\"vip\": 0", "\"vip\": 1");
  }
}

}  // namespace veloria::server
