#include "services/arrival/Arrival.h"

#include "tests/services/Fixture.h"

namespace veloria {
namespace {

using ArrivalTest = ServicesTest;

// The game asks for its servers' addresses again after midnight. If it gets no answer, it goes on using the old
// addresses.
TEST_F(ArrivalTest, AddressesThatWereGoodOutliveAFailedQuestion) {
  Serve([](const Received& received, Line& line) {
    if (received.path.starts_with("/config")) return line.Answer(503, "");
    AppConfig open;
    open.active = true;
    line.Answer(200, Json(Json::Record{{"data", open.ToJson()}, {"jwt", "j"}}).Write());
  });
  Application::Start({.dataFolder = folder, .servicesAddress = server->Url("/config")});
  Preferences::SetString("CHAT_ADDRESS", "good");
  Preferences::SetString("client_id", "c7");
  Credentials::Set("jwt_token", "j");
  const std::string base = VelorServices::Setting().onlineUrl;
  Arrival::Invalidate();
  bool isThere = false;
  Arrival::Complete([&] { isThere = true; }, [&] { isThere = true; });
  StepUntil([&] { return isThere; });
  EXPECT_TRUE(Arrival::IsComplete());
  EXPECT_EQ(Preferences::GetString("CHAT_ADDRESS"), "good");
  EXPECT_EQ(VelorServices::Setting().onlineUrl, base);
}

}  // namespace
}  // namespace veloria
