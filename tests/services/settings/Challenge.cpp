/*
 * Reads a challenge from JSON and asks for single conditions and rewards of its step. A log
 * listener counts complaints, because the tests tell apart misses that must stay silent from those
 * that must be logged.
 */
#include "services/settings/Challenge.h"

#include <gmock/gmock.h>

#include "base/Json.h"
#include "base/Log.h"

namespace veloria {
namespace {

class ChallengeStepTest : public testing::Test {
 protected:
  void SetUp() override {
    // The listener holds a pointer to this fixture, so TearDown must remove it before the fixture
    // is destroyed.
    log::SetListener([this](log::Level, std::string_view) { ++complaints; });
  }
  void TearDown() override { log::SetListener({}); }

  const std::vector<Challenge> records = Challenge::ReadList(Json::Parse(R"([{"name":"store","steps":[
    {"name":"entry","price":100,"win_conditions":[{"item":"a","item_count":"5"},{"item":"a","item_count":"9"},
      {"item":"spaced","item_count":" 12 "},{"item":"grouped","item_count":"1,000"},{"item":"half","item_count":"2.5"},
      {"item":"none"},{"item":"payType","item_count":"Ticket"}]}]}])"));
  // Points into records, which must therefore be declared first and stay unchanged.
  const Challenge::Step* step = Challenge::Find(records, "store")->FindStep("entry");
  int complaints = 0;
};

TEST_F(ChallengeStepTest, ReadsNumbersStrictly) {
  struct Case {
    const char* key;
    bool isFound;
    int value;
    int complaints;
  };
  // "a" occurs twice with 5 and 9, and the first one counts. Keys are case-sensitive, and an
  // unknown key is no reason to complain. A count that is missing or isn't a whole number is.
  for (const Case& c : {Case{"a", true, 5, 0},
                        {"A", false, -1, 0},
                        {"spaced", true, 12, 0},
                        {"grouped", false, -1, 1},
                        {"half", false, -1, 1},
                        {"none", false, -1, 1}}) {
    complaints = 0;
    // Starts with 0 so that the expected -1 proves that a failed call has written to it.
    int value = 0;
    EXPECT_EQ(ChallengeStepUtil::TryGetWinConditionItemIntValue(step, c.key, value), c.isFound) << c.key;
    EXPECT_EQ(value, c.value) << c.key;
    EXPECT_EQ(complaints, c.complaints) << c.key;
  }
  double number = 0;
  // Unlike the whole-number reader, this one accepts the comma in "1,000".
  EXPECT_TRUE(ChallengeStepUtil::TryGetWinConditionItemDoubleValue(step, "grouped", number));
  EXPECT_EQ(number, 1000);
}

TEST_F(ChallengeStepTest, MissesQuietlyAndFailsAloud) {
  // The JSON has the number 100 here; it is kept as text.
  EXPECT_EQ(step->price, "100");
  EXPECT_FALSE(ChallengeStepUtil::IsTicketPayType(step));
  EXPECT_EQ(complaints, 0);
  int value = 0;
  EXPECT_FALSE(ChallengeStepUtil::TryGetRewardItemIntValue(step, "coin", value));
  EXPECT_FALSE(ChallengeStepUtil::TryGetRewardItemIntValue(nullptr, "coin", value));
  // One complaint for the missing reward and one for the null step.
  EXPECT_EQ(complaints, 2);
}

}  // namespace
}  // namespace veloria
