/*
 * Checks what is sent when the player's profile is uploaded, how overlapping uploads are joined,
 * and how many past games are kept. The upload tests point the services at a scripted server, call
 * SaveOnline and look at the bodies it received. The last test reads the games back through
 * LastGames and the settings.
 */
#include "player/economy/ProfileUpload.h"

#include "player/LastGames.h"
#include "player/economy/Economy.h"
#include "services/backend/VelorServices.h"
#include "tests/Device.h"
#include "tests/net/http/ScriptedServer.h"

namespace veloria {
namespace {

using testing::HasSubstr;

class ProfileUploadTest : public Device {
 protected:
  // Uploads the player's public profile, and returns what the server has got.
  std::string Upload() {
    ScriptedServer server([](const auto&, ScriptedServer::Line& line) { line.Answer(200, "{}"); });
    VelorServices::Setting().onlineUrl = server.Url("/");
    bool isDone = false;
    ProfileUpload::SaveOnline([&](const Post::Respond&) { isDone = true; });
    EXPECT_TRUE(StepUntil([&] { return isDone; }));
    // The profile is a JSON text inside the JSON body. Without an answer there may be no request,
    // and back() must not be called on an empty list.
    return isDone ? Json::Parse(server.Requests().back().body)["exposed_data"].As<std::string>() : "";
  }
};

TEST_F(ProfileUploadTest, TellsWhatOthersMaySee) {
  Preferences::SetString("client_id", "abcdefghi");
  Preferences::Delete("name");
  Preferences::SetString("Achievements", R"({"Achievements":[0,2]})");
  Preferences::SetString("vnn_token", "{broken");
  Economy::DecreaseCoin(1, "Gift");
  // Without a name the player is called Guest_ and the first four letters of client_id. The
  // achievements go in as JSON, whereas vnn_token stays a string, so that its broken text can't
  // spoil the profile.
  EXPECT_EQ(Upload(),
            R"({"client_id":"abcdefghi","name":"Guest_abcd","boarder":"1","avatar":"43","VIP":"0","VIPm":"0",)"
            R"("AB_TEST_TYPE":"0","VERIFICATION_TYPE":"0","back_card":"3","front_card":"0",)"
            R"("achievements":{"Achievements":[0,2]},"chamber_cups":[],"is_king":"False","legendary_boarder":"-1",)"
            R"("tournament_booster_multiplier":"0","fcm_token_new":"","vnn_token":"{broken",)"
            R"("private_chat_permissibility":"0"})");
  EXPECT_EQ(Preferences::GetString("coin_resource"), "Invalid");
  EXPECT_EQ(Preferences::GetString("ticket_resource"), "Invalid");
  Preferences::SetString("name", "سارا");
  EXPECT_THAT(Upload(), HasSubstr(R"("name":"")"));
}

// Checks that the game sends the player's profile only once at a time. With two uploads at once, the older one could
// arrive last and replace the newer one.
TEST_F(ProfileUploadTest, OneIsOnItsWayAndTheNextCarriesTheNewest) {
  int answered = 0;
  ScriptedServer server([&](const auto&, ScriptedServer::Line& line) {
    if (answered++ == 0) line.Wait(100);
    line.Answer(200, "{}");
  });
  VelorServices::Setting().onlineUrl = server.Url("/");
  std::vector<std::string> told;
  // No client_id is set yet, so this call ends in its second callback and no request reaches the
  // server.
  ProfileUpload::SaveOnline({}, [&](const Post::Respond&) { told.push_back("nobody yet"); });
  StepUntil([&] { return !told.empty(); });
  Preferences::SetString("client_id", "abcdefghi");
  for (const char* name : {"Sara", "Arman", "Mina", "Nima"}) {
    Preferences::SetString("name", name);
    ProfileUpload::SaveOnline([&told, name](const Post::Respond&) { told.push_back(name); });
  }
  Economy::DecreaseCoin(1, "Gift");
  StepUntil([&] { return told.size() == 5; });
  EXPECT_THAT(told, testing::ElementsAre("nobody yet", "Sara", "Arman", "Mina", "Nima"));
  const auto requests = server.Requests();
  // Sara's answer is delayed, so the next three calls come while it is under way. They share one
  // second request with the newest name, and it answers all three callbacks.
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_THAT(requests[0].body, HasSubstr("Sara"));
  EXPECT_THAT(requests[1].body, HasSubstr("Nima"));
}

TEST_F(ProfileUploadTest, KeepsTheLastTwentyGames) {
  LastGames games;
  games.SaveLastGame("Uno", "w");
  for (int i = 0; i < 20; ++i) games.SaveLastGame("HokmDuel", i == 0 ? "w" : "l");
  EXPECT_EQ(games.Last_games().size(), 20u);
  EXPECT_EQ(games.Last_games().front().mode, "HokmDuel");
  // The list of recent games has dropped the Uno game, but the history keeps twenty results for
  // each mode apart. So one win is from Uno and one from HokmDuel, until the next loss pushes the
  // latter out.
  EXPECT_EQ(games.GameHistory().wins, 2);
  games.SaveLastGame("HokmDuel", "l");
  EXPECT_EQ(games.GameHistory().wins, 1);
  EXPECT_EQ(games.GameHistory().lose, 20);
  EXPECT_THAT(Preferences::GetString("game_history"), HasSubstr(R"({"game_mode":"Uno","history":[1]})"));
  Preferences::SetString("last_games", "[[1]]");
  games.SaveLastGame("Uno", "l");
  EXPECT_EQ(games.Last_games().size(), 1u);
}

}  // namespace
}  // namespace veloria
