/*
 * Checks that a caller who asks for the remote configuration gets a usable table, the server's or
 * else the local one, and that an address may be given in short forms. Get restarts the
 * application with an address and writes down, in order, all that the callbacks hear.
 */
#include "services/plugins/RemoteConfig.h"

#include "Fixture.h"
#include "base/Replace.h"

namespace veloria {
namespace {

class RemoteConfigTest : public ServicesTest {
 protected:
  // Asks the server for its configuration. Returns the versions that the game receives, and the errors. If `isPicky` is
  // true, the game rejects the server's configuration.
  std::string Get(const std::string& address, bool isPicky = false) {
    Application::Start({.dataFolder = folder, .servicesAddress = address});
    std::string heard;
    RevavIzodaroRemoteConfig::Get(
        [&](const RemoteConfig& config) {
          heard += config.Version + " " + config.Properties["STATUS"].As<std::string>() + ";";
          // Only the local table sets this, so it shows which address the game has derived from
          // the one it was given.
          if (config.Version == RemoteConfig::local) api = config.Properties["BASE_URL_V2"].As<std::string>();
          // An exception from the callback counts as a rejection: the same callback is then called
          // again with the local table, which must be accepted.
          if (isPicky && config.Version != "Local") throw Error("not good enough");
        },
        [&](const std::string& error) { heard += error; });
    StepUntil([&] { return !heard.empty(); });
    // Leaves time for a further call, so that a table delivered twice would show in the result.
    Step(2);
    return heard;
  }

  std::string api;  // the server's address as the game has stored it
};

TEST_F(RemoteConfigTest, TheCallerAlwaysGetsATable) {
  const std::string good = R"({"status":true,"data":{"version":"12","properties":{"STATUS":"OPEN now"}}})";
  struct Case {
    int status;
    std::string body;
    const char* expected;
  };
  // Only the first case is accepted. A good body doesn't help if the HTTP status is 503, nor does
  // status 200 if the body says `status` false.
  const Case cases[] = {{200, good, "12 OPEN now;"},
                        {503, good, "Local OPEN;"},
                        {200, "<html>", "Local OPEN;"},
                        {200, R"({"status":false,"data":{"version":"12","properties":{}}})", "Local OPEN;"}};
  for (const Case& one : cases) {
    Serve([&](const Received&, Line& line) { line.Answer(one.status, one.body); });
    EXPECT_EQ(Get(server->Url("/config")), one.expected) << one.body;
    EXPECT_EQ(server->Requests()[0].path, "/config/v1/client/get");
  }
  Serve([&](const Received&, Line& line) { line.Answer(200, good); });
  EXPECT_EQ(Get(server->Url(), true), "12 OPEN now;Local OPEN;");
  EXPECT_EQ(Get(""), "Local OPEN;");
  EXPECT_EQ(api, "http://127.0.0.1:8640/api/");
}

TEST_F(RemoteConfigTest, APersonMaySayNoMoreThanTheHost) {
  Serve([&](const Received&, Line& line) { line.Answer(503, ""); });
  const std::string address = server->Url("");
  // Cuts ":port" from the server's address. It replaces the "@" below, so "localhost@/" becomes
  // "localhost:", the port and "/".
  const std::string port = address.substr(address.rfind(':'));
  for (const char* const told : {"localhost@", "http://localhost@", "localhost@/", "http://localhost@/config"}) {
    Get(ReplaceAll(told, "@", port));
    EXPECT_EQ(server->Requests().back().path, "/config/v1/client/get") << told;
    EXPECT_EQ(api, "http://localhost" + port + "/api/") << told;
  }
  // Names under "invalid" never resolve, so the local table is used. Without a port in the
  // address, 8640 is filled in.
  Get("nobody.invalid");
  EXPECT_EQ(api, "http://nobody.invalid:8640/api/");
  EXPECT_TRUE(RevavIzodaroRemoteConfig::IsSamePlace("ali.local", "http://ali.local:8640/config"));
  EXPECT_TRUE(RevavIzodaroRemoteConfig::IsSamePlace("games.example", "http://games.example:8640/config"))
      << "other machines are always asked by TLS";
  EXPECT_FALSE(RevavIzodaroRemoteConfig::IsSamePlace("ali.local", "http://127.0.0.1:8640/config"));
}

}  // namespace
}  // namespace veloria
