/*
 * Plays the client's part against a real veloria-services process. For each test, SetUp starts
 * this process, reads one line of JSON from its standard output, and starts the application with
 * the "config" address from it; the tests take the "api", "files" and "push" addresses from the
 * same line. Requests are asynchronous: a callback changes a local variable, and StepUntil waits
 * for the change. Tests set `onlineUrl` before they sign in, and TearDown ends the process before
 * the base class cleans up.
 */
#include <spawn.h>
#include <sys/wait.h>

#include <fstream>

#include "Fixture.h"
#include "player/PlayerData.h"
#include "services/packs/AssetBundleStorageHelper.h"
#include "services/plugins/FileStorage.h"
#include "services/plugins/Notification.h"
#include "services/plugins/RemoteConfig.h"
#include "tests/PretendedTime.h"

namespace veloria {
namespace {

// Tests of the game together with a real server on this machine.
class LocalServicesTest : public ServicesTest {
 protected:
  void SetUp() override {
    ServicesTest::SetUp();
    Run();
  }
  void TearDown() override {
    kill(process_, SIGTERM);
    // Blocks until the process has ended and collects its status, so that no zombie stays behind
    // and the base class cleans up only afterwards.
    waitpid(process_, nullptr, 0);
    ServicesTest::TearDown();
  }

  void Run() {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "veloria-services";
    const std::string data = folder + "/services";
    const std::vector<std::string> words = {program, "--port", "0", "--data", data, "--testable", "--revive"};
    std::vector<char*> arguments;
    // posix_spawn wants mutable pointers. They point into `words`, which must therefore stay
    // unchanged until the process has started; a null pointer ends the list.
    for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    int output[2];
    ASSERT_EQ(pipe(output), 0);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output[1], 1);
    posix_spawn_file_actions_addclose(&actions, output[0]);
    ASSERT_EQ(posix_spawn(&process_, program.c_str(), &actions, nullptr, arguments.data(), environ), 0);
    posix_spawn_file_actions_destroy(&actions);
    // The child now has its own copy of this end. If this one stayed open, `read` would wait
    // forever instead of reporting the end when the process dies without printing a line.
    close(output[1]);
    std::string line;
    for (char c = 0; read(output[0], &c, 1) == 1 && c != '\n';) line += c;
    close(output[0]);
    addresses = Json::Parse(line);
    Application::Start({.dataFolder = folder, .servicesAddress = addresses["config"].As<std::string>()});
  }

  // Sends a request and waits for the answer. Returns its content, or "error" with the status and the reason.
  std::string Ask(const std::function<void(Post::Callback, Post::Callback)>& send) {
    // An optional tells an empty answer from none yet. The callbacks write to it by reference, so
    // the function has to wait until one of them has run.
    std::optional<std::string> heard;
    send([&](const auto& reply) { heard = reply.data; },
         [&](const auto& error) { heard = "error " + error.response_type + " " + error.data; });
    StepUntil([&] { return heard.has_value(); });
    return *heard;
  }
  std::string SignIn() {
    return Ask(
        [](auto onDone, auto onError) { Social::RegisterAndLogin("", [onDone] { onDone({.data = "in"}); }, onError); });
  }

  // Kills the services as a fault would, so that the process that was started has to start them again.
  void KillServices() {
    const std::string process = std::to_string(process_);
    pid_t services = 0;
    // The kernel lists the children of a thread here, and the main thread has the number of its
    // process. The first child is read; without one, `services` stays 0.
    std::ifstream("/proc/" + process + "/task/" + process + "/children") >> services;
    // With 0, `kill` would hit the test's own process group.
    ASSERT_GT(services, 0);
    kill(services, SIGKILL);
  }

  Json addresses;

 private:
  // The process that was started. It is the parent of the services, and KillServices leaves it
  // running.
  pid_t process_ = 0;
};

TEST_F(LocalServicesTest, ServicesThatHaveDiedComeBackAtTheSameAddress) {
  VelorServices::Setting().onlineUrl = addresses["api"].As<std::string>();
  ASSERT_EQ(SignIn(), "in");
  for (int death = 0; death < 3; ++death) {
    KillServices();
    // Signing in can fail while the services are down, so it is repeated. `onlineUrl` stays the
    // same, so success shows that the address did too.
    StepUntil([this] { return SignIn() == "in"; });
  }
}

TEST_F(LocalServicesTest, ServicesThatCannotStartForAMomentComeBackLater) {
  VelorServices::Setting().onlineUrl = addresses["api"].As<std::string>();
  const std::filesystem::path key = folder + "/services/secret.key", away = folder + "/key";
  // Hides the file before the kill, so that the first new start already lacks it.
  std::filesystem::rename(key, away);
  KillServices();
  std::this_thread::sleep_for(std::chrono::seconds(2));
  std::filesystem::rename(away, key);
  StepUntil([this] { return SignIn() == "in"; });
}

TEST_F(LocalServicesTest, ANewDeviceFindsItsWayInAndBackIn) {
  std::string baseUrl;
  RevavIzodaroRemoteConfig::Get(
      [&](const RemoteConfig& config) { baseUrl = config.Properties["BASE_URL_V2"].As<std::string>(); }, {});
  StepUntil([&] { return !baseUrl.empty(); });
  EXPECT_EQ(baseUrl, addresses["api"].As<std::string>());
  VelorServices::Setting().onlineUrl = baseUrl;

  const auto getConfig = [](auto onDone, auto onError) { Social::GetAppConfig(onDone, onError); };
  EXPECT_TRUE(Json::Parse(Ask(getConfig))["active"].As<bool>());

  ASSERT_EQ(SignIn(), "in");
  const std::string player = Preferences::GetString("client_id");
  EXPECT_NE(player, "");
  PlayerData::Save("coin", 750);
  const auto upload = [](auto onDone, auto onError) {
    Social::UpdateProfile(onDone, onError, {{"data", Preferences::GetString("savedata")}, {"exposed_data", "{}"}});
  };
  EXPECT_THAT(Ask(upload), testing::Not(testing::StartsWith("error")));
  ASSERT_EQ(SignIn(), "in");

  // If the server doesn't accept the device's login token, the game registers the device again, and gets the same
  // player back.
  Credentials::Set("jwt_token", "unknown");
  ASSERT_EQ(SignIn(), "in");
  EXPECT_EQ(Preferences::GetString("client_id"), player);

  // If the player deletes the game and installs it again on the same device, they get their old player back, too.
  Preferences::DeleteAll();
  ASSERT_EQ(SignIn(), "in");
  // DeleteAll has removed the local values, so the ID and the 750 coins have to come from the
  // server, the coins by way of the upload above.
  EXPECT_EQ(Preferences::GetString("client_id"), player);
  EXPECT_EQ(Preferences::GetInt("coin"), 750);
}

TEST_F(LocalServicesTest, FilesAndNotificationsReachThePlayer) {
  VelorServices::Setting().onlineUrl = addresses["api"].As<std::string>();
  ASSERT_EQ(SignIn(), "in");
  const std::string player = Preferences::GetString("client_id");
  const auto fail = [](const auto& error) { ADD_FAILURE() << Json(error).Write(); };
  const auto failWithMessage = [&](const auto& error) { fail(error.Message); };

  using Storage = RevavIzodaroFileStorage;
  Storage::serverUrl = addresses["files"].As<std::string>();
  std::string fetched;
  // Each call needs something from the answer to the one before, such as the object's ID and
  // bucket or the file's ticket. Hence the nesting.
  Storage::Init(
      player, 365,
      [&](const std::string&) {
        Storage::CreateObject(
            "voice", "voice-messages", {{"duration", "3"}}, 30,
            [&](const auto& info) {
              Storage::GetObjectFile(
                  info.ObjectId, info.ObjectBucket, 60,
                  [&](const auto& file) {
                    Storage::DownloadObjectFile(file, {}, [&](const std::string& bytes) { fetched = bytes; }, fail);
                  },
                  failWithMessage);
            },
            failWithMessage);
      },
      failWithMessage);
  StepUntil([&] { return !fetched.empty(); });
  EXPECT_EQ(fetched, "voice");

  std::string said;
  bool isRegistered = false;
  RevavIzodaroNotification::ConfigurationInstance(
      {.BaseAddress = addresses["push"].As<std::string>(),
       .ProductClientToken = VelorServices::Setting().productToken,
       .ClientId = player,
       .CheckInterval = 1,
       .ExpiredAt = 365,
       .OnRegisterResultReceived = [&](const RegisterResult& result) { isRegistered = result.IsSuccess; },
       .OnNotificationReceived = [&](const Notification& one) { said = one.NotificationObject.Body; }});
  StepUntil([&] { return isRegistered; });
  // Sender and receiver are the same player, so one client is enough. The test has waited for the
  // registration first, so that the message finds a registered receiver.
  Ask([&](auto onDone, auto onError) {
    Social::SendFriendNotif({.friendId = player, .title = "to myself", .message = "hello"}, onDone, onError);
  });
  StepUntil([&] { return !said.empty(); });
  EXPECT_EQ(said, "hello");
  // The callbacks refer to local variables of this test, so the plugin has to stop before these go
  // out of scope.
  RevavIzodaroNotification::Dispose();
  Storage::Dispose();
}

TEST_F(LocalServicesTest, TheSeasonsPackComesWithItsCardsAndStickers) {
  VelorServices::Setting().onlineUrl = addresses["api"].As<std::string>();
  Preferences::SetString("appConfig", Ask([](auto onDone, auto onError) { Social::GetAppConfig(onDone, onError); }));
  // The pass runs on this pretended date, so the season that it finds doesn't depend on the day of
  // the test.
  const PretendedTime now(DateTime::FromLocal(2026, 12, 25));
  auto& helper = Object::Create("storage").Add<AssetBundleStorageHelper>();
  bool isDone = false;
  helper.AssetConfig([&] { isDone = true; });
  StepUntil([&] { return isDone; });
  const AssetBundlePack& pack = AssetBundlePack::Shared();
  EXPECT_EQ(pack.avatars.size(), 2u);
  ASSERT_EQ(pack.frontCards.size(), 1u);
  EXPECT_EQ(pack.frontCards[0].faces.size(), 52u);
  EXPECT_EQ(Preferences::GetString("splash_dlc"), "yalda-3");

  std::size_t stickers = 0;
  helper.StartRoutine(AssetBundleStorageHelper::DownloadStickerBundle(
      pack.stickerPacks.at(0).baseUrl, 101, {}, [&](const auto& sticker) { stickers = sticker.stickerItems.size(); },
      [](const std::string& error) { ADD_FAILURE() << error; }));
  StepUntil([&] { return stickers > 0; });
  EXPECT_EQ(stickers, 7u);
}

}  // namespace
}  // namespace veloria
