#include "games/online/entry/Online.h"
#include "tests/games/online/Fixture.h"
#include "tests/services/Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;

// Tests of how a player gets access to online games. Each test decides what the server answers.
class SessionTest : public ServicesTest {
 protected:
  // Asks the server to let the player into online games, and checks that they only get in if it agrees. Returns the
  // messages that the player sees.
  std::vector<std::string> Ask(int status, const std::string& data, OnlineSession::Way way = OnlineSession::Way::In) {
    Preferences::DeleteAll();
    const std::string body = Json(Json::Record{{"data", data}}).Write();
    Serve([=](const Received&, Line& line) { line.Answer(status, body); });
    ScreenNotes screens;
    RevavIzodaroRealTime service;
    Online online(screens, service);
    bool isRefused = false, isDone = false;
    online.session.onRefused.Add([&] { isRefused = true; });
    online.session.ConnectToServer([&] { isDone = true; }, way);
    StepUntil([&] { return isRefused || isDone; });
    EXPECT_EQ(online.session.IsAllowed(), isDone);
    // Removes the first message to the player, which only asks them to wait.
    screens.lines.erase(screens.lines.begin());
    return screens.Take();
  }
};

TEST_F(SessionTest, TheBackEndSaysWhoMayComeIn) {
  VelorServices::Setting().useHttpRetry = false;
  EXPECT_THAT(Ask(200, R"({"is_online_active": true, "client_status": "mute_chat"})"), ElementsAre("lobby"));
  EXPECT_THAT(Ask(200, R"({"is_online_active": false})"), ElementsAre("You can't play online now!"));
  EXPECT_THAT(Ask(200, R"({"is_online_active": false})", OnlineSession::Way::Back), ElementsAre("lobby"));
  EXPECT_THAT(Ask(200, "ok"), ElementsAre("Connection error!"));

  EXPECT_THAT(Ask(200, R"({"is_online_active": true, "client_status": "banned", "ban_reason_en": "Rude"})"),
              ElementsAre("Rude", "Rude\nid:"));
  EXPECT_EQ(Preferences::GetString("banned"), "true");
  EXPECT_THAT(Ask(403, R"({"banned": true, "reason_en": "Cheated", "ban_type": "ban"})"),
              ElementsAre("Cheated", "Cheated\nid:"));
  EXPECT_EQ(Preferences::GetString("ban_type"), "ban");

  // If the request fails and the answer doesn't say that the player is banned, they are told of a connection error.
  EXPECT_THAT(Ask(500, "broken"), ElementsAre("Connection error!"));
  EXPECT_EQ(Preferences::GetString("banned"), "");

  // If the server doesn't accept the player's login token, the game signs in again to get a new one. If that isn't
  // accepted either, the player is told of a connection error.
  EXPECT_THAT(Ask(401, "token_missing"), ElementsAre("Connection error!"));
}

TEST_F(SessionTest, ARefusedConnectionIsNothingToWhoHasLeftOnlinePlay) {
  std::atomic<bool> isRefused = false;
  Serve([&](const Received&, Line& line) {
    line.Answer(404, "{}");
    isRefused = true;
  });
  Preferences::SetString("VN_HOKM_URL", server->Url(""));
  int told = 0;
  log::SetListener([&](log::Level, std::string_view line) { told += line.starts_with("RealTime Connect Error"); });
  ScreenNotes screens;
  RevavIzodaroRealTime service;
  auto online = std::make_unique<Online>(screens, service);
  online->core.ConnectToServer("HOKM_SERVER_ADDRESS");
  StepUntil([&] { return told > 0; });
  online = std::make_unique<Online>(screens, service);
  isRefused = false;
  online->core.ConnectToServer("HOKM_SERVER_ADDRESS");
  online.reset();
  told = 0;
  StepUntil([&] { return isRefused.load(); });
  for (int frames = 0; frames < 50; ++frames) {
    world.Step(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(told, 0);
  log::SetListener({});
}

}  // namespace
}  // namespace veloria
