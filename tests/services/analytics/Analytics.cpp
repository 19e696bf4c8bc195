/*
 * Makes reporting calls and then reads back the log file that they leave on the device. SetUp
 * deletes that file, so a test sees just its own events, and Logged picks one field out of each
 * line, in the order of writing.
 */
#include "services/analytics/AppMetricaManager.h"

#include <fstream>
#include <sstream>

#include "engine/platform/Files.h"
#include "services/analytics/EventLog.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "tests/Device.h"

namespace veloria {
namespace {

using testing::ElementsAre;

class AnalyticsTest : public Device {
 protected:
  void SetUp() override { std::filesystem::remove(EventLog::Path()); }
  // Lists the values that one field has in all logged events.
  static std::vector<std::string> Logged(const char* member) {
    std::vector<std::string> events;
    std::istringstream lines(ReadFile(EventLog::Path()).value_or(""));
    // Write gives JSON text, so in the expected lists strings keep their quotation marks and
    // numbers have none.
    for (std::string line; std::getline(lines, line);) events.push_back(Json::Parse(line)[member].Write());
    return events;
  }
};

TEST_F(AnalyticsTest, OnlySomeLevelsAreReported) {
  for (const int level : {0, 3, 4, 21, 110, 120}) AppMetricaManager::CheckLevelReport(level);
  // Levels 0, 4, 21 and 120 must leave no line at all.
  EXPECT_THAT(Logged("name"), ElementsAre("\"ReachLevel_3\"", "\"ReachLevel_110\""));
}

TEST_F(AnalyticsTest, GrantsOfTooManyTicketsAreNotReported) {
  for (const float amount : {500'000.0f, 500'001.0f}) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Ticket, amount, "Gift", "x");
  }
  EXPECT_THAT(Logged("amount"), testing::SizeIs(1));
  EXPECT_THAT(Logged("market"), ElementsAre("\"GooglePlay\""));
}

TEST_F(AnalyticsTest, PricesAreReportedInMillionths) {
  // 1.0000005 is 1000000.5 millionths and must become 1000001, so the amount is rounded, not cut
  // off.
  for (const double price : {0.99, 1.0000005}) AppMetricaManager::ReportRevenue("coins", price, "", "", 1, "{}");
  AppMetricaManager::ReportAdRevenue("net", "Banner", {{"unit", "menu"}}, 0.0005, "EUR");
  EXPECT_THAT(Logged("micros"), ElementsAre("990000", "1000001", "500"));
}

TEST_F(AnalyticsTest, EventsNameThePlayerAndWhatIsMissing) {
  AppMetricaManager::ReportEvent("RateUsShow");
  // The payload is logged as a JSON object. Values that aren't there appear as null, while an
  // empty player id stays an empty text.
  EXPECT_THAT(Logged("payload"),
              ElementsAre(R"({"client_id":"","purchase_type":null,"ad_provider":null,"payload":null})"));
}

}  // namespace
}  // namespace veloria
