/*
 * Applies tables of startup settings and looks at what reaches the stored preferences and the
 * service settings. Each test begins with the default table and changes a few entries of it.
 */
#include "services/arrival/StartupTable.h"

#include "services/backend/VelorServices.h"
#include "services/plugins/RemoteConfig.h"
#include "tests/services/Fixture.h"

namespace veloria {
namespace {

class StartupTableTest : public ServicesTest {
 protected:
  Json table = RevavIzodaroRemoteConfig::DefaultConfig();
};

TEST_F(StartupTableTest, AddressesAreKeptUntilTheNextStart) {
  table.Set("CHAT_SERVER_ADDRESS", "chat");
  table.Set("HOKM_SERVER_ADDRESS", "hokm");
  table.Set("VN_HOKM_URL", "balancer");
  table.Set("BASE_URL_V2", "base");
  startup::ApplyTable(table);
  EXPECT_EQ(Preferences::GetString("CHAT_ADDRESS") + Preferences::GetString("HOKM_SERVER_ADDRESS"), "chathokm");
  EXPECT_EQ(Preferences::GetInt("VN_PROTOCOL"), 1);
  EXPECT_EQ(VelorServices::Setting().onlineUrl, "base");
  EXPECT_FALSE(Preferences::Has("STATUS"));

  // The chat and game server addresses go, but the balancer's address must survive.
  startup::RemoveStoredConfigs();
  EXPECT_FALSE(Preferences::Has("CHAT_ADDRESS") || Preferences::Has("HOKM_SERVER_ADDRESS"));
  EXPECT_EQ(Preferences::GetString("VN_HOKM_URL"), "balancer");
}

TEST_F(StartupTableTest, ATableWithAFaultChangesNothing) {
  const std::string before = VelorServices::Setting().onlineUrl;
  table.Set("BASE_URL_V2", "base");
  for (const char* key : {"VN_PROTOCOL", "RETRY_REQUESTS_MAX_ATTEMPTS", "VNFS_URL"}) {
    Json faulty = table;
    // "1.5" isn't a whole number, which is a fault for the first two keys. As an address it would
    // be an ordinary text, so VNFS_URL is removed instead.
    faulty.Set(key, "1.5");
    if (std::string_view(key) == "VNFS_URL") faulty.Remove(key);
    EXPECT_THROW(startup::ApplyTable(faulty), Error) << key;
  }
  // BASE_URL_V2 itself was valid. It must not take effect all the same, so the table has to be
  // checked completely before the first value is stored.
  EXPECT_EQ(VelorServices::Setting().onlineUrl, before);
  EXPECT_FALSE(Preferences::Has("VNN_URL"));
}

TEST_F(StartupTableTest, OnlyACompleteNoticeEndsTheStart) {
  struct Case {
    const char* status;
    const char* message;
    const char* link;
    const char* expected;
  };
  // CLOSED needs a message and ignores the link, so "m" and "l" give "m " with nothing after the
  // space. LINK needs a link and gives " l". OPEN gives no notice, whatever else is filled in.
  for (const Case& one :
       {Case{"OPEN", "m", "l", "none"}, Case{"CLOSED", "m", "l", "m "}, Case{"CLOSED", "", "l", "none"},
        Case{"LINK", "", "l", " l"}, Case{"LINK", "m", "", "none"}}) {
    table.Set("STATUS", one.status);
    table.Set("FIRST_MSG", one.message);
    table.Set("ANDROID_LINK_URL", one.link);
    const auto notice = startup::FindClosingNotice(table);
    EXPECT_EQ(notice ? notice->words.fa + " " + notice->link : "none", one.expected) << one.status << one.message;
  }
}

}  // namespace
}  // namespace veloria
