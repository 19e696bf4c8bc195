/*
 * Checks how a player is signed in through Social::RegisterAndLogin: which of /register/ and
 * /login/ are asked, in which order, and what is left in Credentials and Preferences afterwards.
 * Answer sets the server's replies for each path, SignIn runs the sign-in to its end, and Paths
 * shows the requests that were made. Later tests cover expired tokens, accounts that have moved,
 * restored records and bans, and what becomes of open requests when the player starts anew or the
 * scene changes. Several tests sign in more than once, and what one sign-in stores decides the
 * course of the next.
 */
#include "Fixture.h"
#include "base/KnownHost.h"
#include "engine/platform/Files.h"
#include "net/server/OwnHosts.h"
#include "net/transport/Certificate.h"
#include "services/analytics/EventLog.h"
#include "services/backend/AccountEnd.h"

namespace veloria {
namespace {

// Holds the scripted server and the short texts that the tests compare. Setting new answers also
// begins a new list of requests, so Paths shows what has arrived since the last call to Answer.
class SignInTest : public ServicesTest {
 protected:
  // Sets what the server answers at each address. If an address has several answers, the first request gets the first
  // one, and so on.
  void Answer(std::map<std::string, std::vector<std::pair<int, std::string>>> answers) {
    // The handler owns both the answers and a counter for each path, and it is mutable so that the
    // counters can grow. A new call to Answer therefore starts again with the first answers.
    Serve([answers = std::move(answers), counts = std::map<std::string, std::size_t>()](const Received& received,
                                                                                        Line& line) mutable {
      // at() throws for a path that the test hasn't listed, so an unexpected request doesn't get a
      // made-up answer.
      const auto& list = answers.at(received.path);
      // When the list is used up, its last answer is repeated: with two answers, three requests
      // get numbers 0, 1 and 1. A list must have at least one entry, because size() - 1 would wrap
      // around for an empty one.
      const auto& [status, body] = list[std::min(counts[received.path]++, list.size() - 1)];
      line.Answer(status, body);
    });
  }
  // Builds the envelope in which the server wraps its replies. The data is a text even when it
  // contains JSON, so records are passed in already written out. Without a second argument the
  // reply carries an empty login token.
  std::string Respond(const std::string& data, const std::string& jwt = "") {
    return Json(Json::Record{{"data", data}, {"jwt", jwt}, {"token", "device"}}).Write();
  }
  // Returns "in" for success, or "error " followed by the error's data. It must not be used where
  // neither callback is expected, because it waits for one of them.
  std::string SignIn() {
    std::string outcome;
    Social::RegisterAndLogin(
        "", [&] { outcome += "in"; }, [&](const auto& error) { outcome += "error " + error.data; });
    StepUntil([&] { return !outcome.empty(); });
    // Goes on for a few frames, so that a second callback would be added to the text and give, for
    // example, "inin".
    Step(3);
    return outcome;
  }
  std::vector<std::string> Paths() {
    std::vector<std::string> paths;
    for (const Received& received : server->Requests()) paths.push_back(received.path);
    return paths;
  }

  const std::string newLogin = R"({"gem":3,"invited":1,"invite_code":"i7","client_id":"c7","spin":"1","vip":"1",)"
                               R"("phone_number":"0912","register_date":"today","remote_data":{"coin":"500"}})";
};

TEST_F(SignInTest, TheFirstStartRegistersAndTheSecondSignsIn) {
  // The two replies carry different tokens, which lets the lines below tell which of them was used
  // and which was kept.
  Answer({{"/register/", {{200, Respond(R"({"name":"007"})", "first")}}},
          {"/login/", {{200, Respond(newLogin, "second")}}}});
  EXPECT_EQ(SignIn(), "in");
  EXPECT_EQ(server->Requests()[1].Header("x-access-token"), "first");
  EXPECT_EQ(Credentials::Get("jwt_token"), "second");
  EXPECT_EQ(Preferences::GetString("client_id"), "c7");
  // The name comes from the reply to the registration and stays text: read as a number, it would
  // lose its zeros.
  EXPECT_EQ(Preferences::GetString("name"), "007");
  // The coins arrive as the text "500" inside remote_data, and are stored as a number.
  EXPECT_EQ(Preferences::GetInt("coin"), 500);
  EXPECT_EQ(Preferences::GetInt("sms_verified"), 1);
  EXPECT_FALSE(Preferences::Has("viP"));
  EXPECT_THAT(Preferences::GetString("savedata"), testing::Not(testing::HasSubstr("second")));

  // A token is stored now, so this sign-in goes straight to /login/. The server sends the same
  // record as before, but viP is stored only this time.
  EXPECT_EQ(SignIn(), "in");
  EXPECT_EQ(Preferences::GetString("viP"), "1");
  EXPECT_THAT(Paths(), testing::ElementsAre("/register/", "/login/", "/login/"));
}

// Each host gets a device identifier of its own, so no host can use the one it receives to sign in
// at another as that player. Going back to a host must give the same identifier again, or the
// player would lose the account there.
TEST_F(SignInTest, NoHostCanSignInElsewhereAsTheirGuest) {
  Answer({{"/register/", {{200, Respond("", "secret")}}}, {"/login/", {{200, Respond(newLogin)}}}});
  const auto signInAt = [&](const std::string& host) {
    Application::SetServicesAddress(host);
    KnownHost::Visit("https://" + host + "/config", folder + "/hosts");
    // A .local host is given a certificate file on the first visit. Later visits find it and leave
    // it alone, so that ali.local is still the same host when the test returns to it.
    if (host.ends_with(".local") && !std::filesystem::exists(folder + "/hosts/" + host + ".pem")) {
      const std::string file = net::OwnCertificate(folder + "/" + host).file;
      std::filesystem::create_directories(folder + "/hosts");
      std::filesystem::copy(file, folder + "/hosts/" + host + ".pem");
    }
    const std::size_t before = server->Requests().size();
    EXPECT_EQ(SignIn(), "in");
    // Looks at the first request after the change of host. If the old token were still in use,
    // this would be /login/ instead of /register/.
    const Received first = server->Requests().at(before);
    EXPECT_EQ(first.path, "/register/") << "the token of the last place isn't sent to " << host;
    return Json::Parse(first.body)["device_id"].As<std::string>();
  };
  const std::string home = signInAt("127.0.0.1"), ali = signInAt("ali.local"), baran = signInAt("baran.local");
  const std::string city = signInAt("city.example"), town = signInAt("town.example");
  EXPECT_EQ(home, Application::DeviceId() + "-VELORIA");
  // A set drops duplicates, so five entries mean that no two of the five places share an
  // identifier.
  EXPECT_EQ((std::set{home, ali, baran, city, town}.size()), 5u);
  EXPECT_EQ(signInAt("ali.local"), ali);
  EXPECT_EQ(signInAt("city.example"), city);
  EXPECT_EQ(signInAt("127.0.0.1"), home);
  EXPECT_EQ(signInAt(net::OwnNames().back()), home) << "hosts also play at their own address";

  for (const std::string older : {"d1", "e1"}) {
    // The identifier is put in place before Application::Start, so that the device starts with it.
    WriteFile(folder + "/device-id", older);
    Application::Start({.dataFolder = folder});
    EXPECT_EQ(signInAt("city.example"), older + "-VELORIA")
        << "an older device keeps the accounts that it has at hosts";
    // At city.example both devices keep their plain identifier. At ali.local only "d1" does; "e1"
    // gets another one there.
    EXPECT_EQ(signInAt("ali.local") == older + "-VELORIA", older == "d1");
  }
  KnownHost::Visit("", folder);
}

// A refused token is replaced by registering again, once per sign-in. The limit matters in the
// second half: a server that refuses every token would otherwise keep the game going round in
// circles.
TEST_F(SignInTest, AnExpiredTokenLeadsToOneNewRegistration) {
  Preferences::SetString("client_id", "c7");
  Credentials::Set("jwt_token", "old");
  Answer({{"/register/", {{200, Respond("", "new")}}},
          {"/login/", {{401, Respond("token_expired")}, {200, Respond(newLogin)}}}});
  EXPECT_EQ(SignIn(), "in");
  // The successful login has an empty token in its reply, which must not overwrite the one from
  // the registration.
  EXPECT_EQ(Credentials::Get("jwt_token"), "new");

  Answer({{"/register/", {{200, Respond("", "new")}}}, {"/login/", {{401, Respond("token_expired")}}}});
  EXPECT_EQ(SignIn(), "error token_expired");
  EXPECT_THAT(Paths(), testing::ElementsAre("/login/", "/register/", "/login/"));
}

// The game deletes the player's data on this device only if the server says that the account was moved to another
// device. If the server has lost its own data, this device may have the only copy.
TEST_F(SignInTest, OnlyWhoIsToldThatTheirAccountIsElsewhereBeginsAnew) {
  Preferences::SetString("client_id", "c1");
  Preferences::SetInt("coin", 1000);
  Preferences::SetString("lan", "en");
  Preferences::SetInt("music", 1);
  const auto login = [](const std::string& player, const std::string& lost) {
    return Json(Json::Record{
                    {"gem", 0}, {"invited", 0}, {"invite_code", "i"}, {"client_id", player}, {"lost_client_id", lost}})
        .Write();
  };
  // The server reports c0 as lost, but this device plays as c1. The message concerns somebody
  // else, so the coins stay.
  Answer({{"/register/", {{200, Respond("", "j")}}}, {"/login/", {{200, Respond(login("c2", "c0"))}}}});
  EXPECT_EQ(SignIn(), "in");
  EXPECT_EQ(Preferences::GetInt("coin"), 1000);

  // Without a token, the next sign-in begins with the registration. This time the lost account is
  // c2, the one that the previous reply gave to this device.
  Credentials::Set("jwt_token", "");
  Answer({{"/register/", {{200, Respond("", "j")}}}, {"/login/", {{200, Respond(login("c3", "c2"))}}}});
  // Neither callback is expected here, so SignIn can't be used; the test waits for the coins to
  // disappear instead. Language and music belong to the device rather than to the account, and
  // survive.
  Social::RegisterAndLogin("", [] { FAIL() << "the start goes on"; }, {});
  StepUntil([] { return !Preferences::Has("coin"); });
  EXPECT_FALSE(Preferences::Has("client_id"));
  EXPECT_EQ(Preferences::GetString("lan"), "en");
  EXPECT_EQ(Preferences::GetInt("music"), 1);
}

// The game has got the player's saved data back from the server, and must load it. It stops the running game at once,
// because everything that the player does now would be mixed with the old data.
TEST_F(SignInTest, AGameThatRunsGivesWayToARestoredRecordAtOnce) {
  Preferences::SetInt("coin", 500);
  Answer({{"/register/", {{200, Respond(R"({"client_id":"c7","coin":"900"})", "j")}}}});
  bool isRestored = false;
  Social::RegisterAndLogin("", [] { FAIL(); }, [](const auto&) { FAIL(); }, [&] { isRestored = true; });
  StepUntil([&] { return isRestored; });
  // Gives a login that was wrongly started time to reach the server, where the list of paths would
  // show it.
  Step(3);
  EXPECT_EQ(Preferences::GetInt("coin"), 900);
  EXPECT_THAT(Paths(), testing::ElementsAre("/register/"));
}

TEST_F(SignInTest, NobodyWaitsBeyondANewBeginning) {
  Answer({{"/spin/", {{200, Respond("1")}}}});
  std::string heard;
  const auto hear = [&](const auto& reply) { heard += reply.data + ";"; };
  Social::GetSpin(hear, hear);
  StartAnew();
  // No frame has passed since StartAnew, so the open request was told inside that call.
  EXPECT_EQ(heard, "given_up;");
  Step();
  Social::GetSpin(hear, {});
  // Waits for both requests to arrive. The first one's answer may still come in after its caller
  // was given up, and must then be ignored; otherwise a second "1;" would be heard.
  StepUntil([&] { return heard.ends_with("1;") && server->Requests().size() == 2; });
  Step(3);
  EXPECT_EQ(heard, "given_up;1;");
}

TEST_F(SignInTest, NobodyWaitsBeyondTheirScene) {
  Answer({{"/spin/", {{200, Respond("1")}}}});
  std::string heard;
  // Asks again from inside its own callback, whatever the reply was. If requests made while a
  // scene is being left were given up with a message too, this would go on without end.
  std::function<void(const Post::Respond&)> askAgain = [&](const auto& reply) {
    heard += reply.data + ";";
    Social::GetSpin(askAgain, askAgain);
  };
  Social::GetSpin(askAgain, askAgain);
  // The scene is added to the present one, so the request goes on and nobody is told anything. The
  // next load replaces the scene and ends the wait.
  world.LoadScene("more", true);
  Step();
  EXPECT_EQ(heard, "") << "the others stay";
  world.LoadScene("next");
  Step();
  // The second request is the one made from inside the callback. It still reaches the server, but
  // its caller belonged to the old scene and doesn't hear the answer.
  StepUntil([&] { return server->Requests().size() == 2; });
  Step(20);
  EXPECT_EQ(heard, "given_up;");
}

TEST_F(SignInTest, TheStartNeverWaitsForEver) {
  Answer({{"/register/", {{200, Respond("")}}}});  // the server's answer contains no login token
  EXPECT_EQ(SignIn(), "error jwt token = Null");
  Answer({{"/register/", {{200, ""}}}});
  EXPECT_EQ(SignIn(), "error jwt token = Null");
  // Unreadable data doesn't stop the sign-in as long as there is a token: "[broken" isn't valid
  // JSON, and "no record" isn't one either.
  Answer({{"/register/", {{200, Respond("[broken", "j")}}}, {"/login/", {{200, Respond("no record")}}}});
  EXPECT_EQ(SignIn(), "in");
}

// When the sign-in fails, the game sends a report. It must not contain the device's full identifier, because anybody
// who knows that could sign in to the account.
TEST_F(SignInTest, AReportOfTheDeviceDoesNotOpenItsAccount) {
  Answer({{"/register/", {{200, Respond("", "j")}}}, {"/login/", {{400, Respond("register_required_fixture")}}}});
  EXPECT_EQ(SignIn(), "error register_required_fixture");
  const std::string events = ReadFile(EventLog::Path()).value_or("");
  // Shows first that a report was written at all. Without this line, the next check would also
  // pass on an empty or missing file.
  EXPECT_THAT(events, testing::HasSubstr("register_required=> Device_ID: "));
  EXPECT_THAT(events, testing::Not(testing::HasSubstr(Social::UniqueIdentifier())));
}

TEST_F(SignInTest, ABanIsKeptForTheNextStart) {
  Answer({{"/register/",
           {{403, Respond(R"({"client_id":"c7","banned":true,"reason":"fa","reason_en":"en"})")},
            {403, Respond(R"({"client_id":"c8","banned":true,"ban_type":"full_ban"})")}}}});
  // The reply names no kind of ban, so "online_ban" is stored as the default. The reasons in the
  // two languages are stored separately, which gives "fa" and "en".
  SignIn();
  EXPECT_EQ(Preferences::GetString("ban_type"), "online_ban");
  EXPECT_EQ(Preferences::GetString("bann_status") + Preferences::GetString("bann_status_en"), "faen");
  EXPECT_EQ(Preferences::GetString("banned"), "true");
  const std::string error = SignIn();
  // Cuts off the six characters of "error " that SignIn has put in front, which leaves the
  // server's JSON.
  EXPECT_EQ(ApiErrorResponse::FromJson(error.substr(6)).BanType, "full_ban");
  EXPECT_EQ(Preferences::GetString("ban_type"), "full_ban");
  // The second reply names c8, but the identifier noted with the first ban is kept.
  EXPECT_EQ(Preferences::GetString("client_id_tmp"), "c7");

  // Neither a reply that says banned is false nor a text that isn't JSON may change what is stored
  // about a ban.
  Preferences::SetString("banned", "false");
  Social::HandleError({.data = R"({"banned":false,"ban_type":"ban"})"});
  Social::HandleError({.data = "Time out"});
  EXPECT_EQ(Preferences::GetString("banned") + Preferences::GetString("ban_type"), "falsefull_ban");
}

}  // namespace
}  // namespace veloria
