/*
 * Signs devices in against running services and checks what their tokens, records and bans are
 * worth later. SignIn returns the player's id and leaves a token in the client, which the
 * following requests carry. To let time pass, a test sets options.clockOffset and then calls
 * Restart, so the order of these two matters. What must outlast a restart is compared with values
 * noted before it.
 */
#include "server/core/Refusal.h"
#include "server/players/Players.h"
#include "tests/server/Fixture.h"

namespace veloria::server {

using testing::AllOf;
using testing::HasSubstr;

TEST_F(ServicesTest, ADeviceKeepsItsPlayerAndRecordThroughARestart) {
  Client first = Api();
  const std::string player = first.SignIn("device");
  const std::string record = R"({"name":"007","coin":12})";
  first.Send("PUT", "profile/", Json(Json::Record{{"data", record}, {"exposed_data", "{}"}}).Write());

  Restart();
  Client second = Api();
  second.token = first.token;
  EXPECT_EQ(second.Send("PUT", "login/", "{}").status, 200) << "the token of before still holds";
  // Registering goes with the product's token instead of a player's, so only the device id in the
  // body tells whose record is wanted.
  second.token = services->Shared().configuration.ProductToken();
  EXPECT_EQ(second.Send("POST", "register/", R"({"device_id":"device"})").Data(), record);
  EXPECT_EQ(second.SignIn("device"), player);
  EXPECT_NE(second.SignIn("another device"), player);
}

TEST_F(ServicesTest, NewcomersDontLookAlike) {
  // A set drops duplicates: if two of the five newcomers had the same avatar, it would hold only
  // four.
  std::set<std::string> faces;
  for (const char* device : {"one", "two", "three", "four", "five"}) {
    Client newcomer = Api();
    newcomer.SignIn(device);
    faces.insert(Json::Parse(newcomer.Send("PUT", "login/", "{}").Data())["avatar"].Write());
  }
  EXPECT_EQ(faces.size(), 5u);
}

TEST_F(ServicesTest, TokensExpire) {
  Client client = Api();
  const std::string player = client.SignIn("device");
  const std::string token = client.token;
  // After 31 days the token is refused, but the device still leads to the same player.
  options.clockOffset = std::chrono::hours(24 * 31);
  Restart();
  Client later = Api();
  later.token = token;
  const Client::Answer refused = later.Send("PUT", "login/", "{}");
  EXPECT_EQ(refused.status, 401);
  EXPECT_EQ(refused.Data(), "token_expired");
  EXPECT_EQ(later.SignIn("device"), player);
}

TEST_F(ServicesTest, ABannedPlayerIsToldWhyUntilTheBanEnds) {
  Client client = Api();
  const std::string player = client.SignIn("device");
  Core& core = services->Shared();
  core.database.Transaction(
      [&] { players::SetBan(core, player, {"full_ban", {.fa = "بی ادبی", .en = "rude words"}, core.Now() + 3600}); });

  const auto checkRefused = [&](const Client::Answer& answer) {
    EXPECT_EQ(answer.status, 403);
    const Json ban = Json::Parse(answer.Data());
    EXPECT_EQ(ban["client_id"], Json(player));
    EXPECT_EQ(ban["banned"], Json(true));
    EXPECT_EQ(ban["ban_type"], Json("full_ban"));
    EXPECT_THAT(ban["reason_en"].As<std::string>(), AllOf(HasSubstr("rude words"), HasSubstr("Your ID:")));
  };
  checkRefused(client.Send("PUT", "login/", "{}"));
  // The ban must hold on both ways in: with the player's own token at login, and here with the
  // product's token, where the device id leads to the banned player.
  client.token = core.configuration.ProductToken();
  const auto registers = [&] { return client.Send("POST", "register/", R"({"device_id":"device"})"); };
  checkRefused(registers());
  core.configuration.Set("admin_telegram_url", "https://chat.example/veloria");
  EXPECT_THAT(registers().Data(), HasSubstr("write to https://chat.example/veloria"));

  // Two hours are more than the 3600 seconds of the ban, so signing in works again.
  options.clockOffset = std::chrono::hours(2);
  Restart();
  EXPECT_EQ(Api().SignIn("device"), player);
}

TEST_F(ServicesTest, ABanMayEndWhileItIsRead) {
  const std::string player = Api().SignIn("device");
  Core& core = services->Shared();
  const auto isRefused = [&] {
    try {
      players::RefuseBanned(core, player);
    } catch (const Refusal&) {
      return true;
    }
    return false;
  };
  // Asks without a pause until the ban of one second is over, twice, so that a question is likely
  // to fall on the very moment it ends. An exception other than Refusal isn't caught and fails the
  // test.
  core.database.Transaction([&] {
    for (int i = 0; i < 2; ++i) {
      players::SetBan(core, player, {.type = "ban", .until = core.Now() + 1});
      while (isRefused()) continue;
    }
  });
}

}  // namespace veloria::server
