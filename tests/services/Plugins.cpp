/*
 * Tests the plugins for stored files, notifications, encryption and messages to Discord. Except
 * for encryption, each test gives the local server a function that answers by path, method or
 * body, runs the plugin against it, and then checks both what the callbacks heard and what the
 * server received. The storage has to be initialized before files can be created and fetched,
 * since its registration yields the token for the later requests. Storage and notifications are
 * used through static functions, so their state would outlast a test if TearDown didn't dispose of
 * them.
 */
#include "Fixture.h"
#include "services/plugins/Crypt.h"
#include "services/plugins/DiscordUtil.h"
#include "services/plugins/FileStorage.h"
#include "services/plugins/Notification.h"

namespace veloria {
namespace {

using Storage = RevavIzodaroFileStorage;

class PluginsTest : public ServicesTest {
 protected:
  void TearDown() override {
    Storage::Dispose();
    RevavIzodaroNotification::Dispose();
    ServicesTest::TearDown();
  }
  // Wraps a result as the servers do. It is inserted as raw JSON, so a string must bring its own
  // quotes. The fixed time is what GetLastServerTime has to return later.
  static std::string Enveloped(const std::string& result) {
    return R"({"status":true,"data":{"server_time":1700000000000,"result":)" + result + "}}";
  }
};

TEST_F(PluginsTest, FilesAreKeptAndFetchedByTicket) {
  Serve([&](const Received& received, Line& line) {
    if (received.path == "/v1/client/register") return line.Answer(200, Enveloped("\"storage-token\""));
    if (received.path == "/v1/client/object/new") {
      return line.Answer(200, Enveloped(R"({"obj_id":"o1","obj_bucket":"b","properties":{"duration":"3"}})"));
    }
    if (received.path.starts_with("/v1/client/object/get")) {
      return line.Answer(200, Enveloped("{\"url\":\"" + server->Url("/signed") + "\"}"));
    }
    // What remains is the signed address, which answers with the bare bytes of the file and no
    // envelope.
    line.Answer(200, "voice");
  });
  Storage::serverUrl = server->Url("");
  std::string bytes;
  std::vector<int> progress;
  const auto fail = [](const auto&) { FAIL(); };
  Storage::Init(
      "c7", 365,
      [&](const std::string&) {
        Storage::CreateObject(
            "voice", "b", {{"duration", "3"}}, 30,
            [&](const auto& info) {
              EXPECT_EQ(info.Properties.at("duration"), "3");
              Storage::GetObjectFile(
                  info.ObjectId, "b", 60,
                  [&](const auto& file) {
                    Storage::DownloadObjectFile(
                        file, [&](int percent) { progress.push_back(percent); },
                        [&](const std::string& data) { bytes = data; }, fail);
                  },
                  fail);
            },
            fail);
      },
      fail);
  StepUntil([&] { return !bytes.empty(); });
  EXPECT_EQ(bytes, "voice");
  EXPECT_EQ(progress.front(), 0);
  EXPECT_EQ(progress.back(), 100);
  EXPECT_EQ(Storage::GetLastServerTime().Milliseconds(), 1'700'000'000'000);

  // Each call starts in the callback of the one before, so the order is fixed: registration, new
  // object, ticket, download.
  const auto seen = server->Requests();
  EXPECT_THAT(seen[0].body, testing::HasSubstr(R"({"client_id":"c7","device_id":)"));
  EXPECT_EQ(seen[1].Header("x-access-token"), "storage-token");
  // The lifetime is given in days and sent in seconds: 30 * 86,400 = 2,592,000. The 60 of the
  // ticket below is sent as it is.
  EXPECT_THAT(seen[1].body, testing::HasSubstr(R"({"bucket_name":"b","properties":{"duration":"3"},"ttl":2592000})"));
  EXPECT_EQ(seen[2].path, "/v1/client/object/get?id=o1&bucketName=b&ttl=60");
  // The download goes to the signed address and must not carry the storage's token.
  EXPECT_EQ(seen[3].Header("x-access-token"), "");
}

TEST_F(PluginsTest, StorageRefusesBadArgumentsAndReportsFailuresOnce) {
  Serve([](const Received& received, Line& line) {
    if (received.method == "POST") return line.Answer(200, Enveloped("{}"));
    if (received.path.ends_with("id=missing")) return line.Answer(404, R"({"status":false,"message":"gone"})");
    if (received.path.ends_with("id=html")) return line.Answer(502, "<html>");
    if (received.path.ends_with("id=empty")) return line.Answer(200, "{}");
    if (received.path.ends_with("id=created")) return line.Answer(201, R"({"status":true,"message":"odd"})");
  });
  Storage::serverUrl = server->Url("");
  const auto create = [](std::size_t size) { Storage::CreateObject(std::string(size, 'x'), "b", {}, 1, {}, {}); };
  // The content must be smaller than 2 MiB: 2 * 1024 * 1024 = 2,097,152 bytes are already refused.
  // Below, 366 days and one second more than a week (7 * 86,400 + 1) are refused too, by an
  // exception and not by the error callback.
  EXPECT_NO_THROW(create(2'097'151));
  EXPECT_THROW(create(2'097'152), RevavIzodaroFileStorageException);
  EXPECT_THROW(Storage::Init("c", 366, {}, {}), RevavIzodaroFileStorageException);
  EXPECT_THROW(Storage::GetObjectFile("o", "b", 604'801, {}, {}), RevavIzodaroFileStorageException);

  const auto error = [&](const char* id) {
    std::vector<std::string> heard;
    Storage::GetObjectInfo(id, {}, [&](const auto& failure) { heard.push_back(failure.Message); });
    StepUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard.size(), 1u);
    return heard[0];
  };
  EXPECT_EQ(error("missing"), "gone");
  // Even a status of 201 with `status` true counts as a failure here, and the server's message is
  // passed on.
  EXPECT_EQ(error("created"), "odd");
  // The body isn't JSON and has no message, so the name of the HTTP status 502 takes its place.
  EXPECT_EQ(error("html"), "BadGateway");
  EXPECT_NE(error("empty"), "");
  EXPECT_NE(error("hangs-up"), "");
  const auto seen = server->Requests();
  // The server's function returns without an answer for this one. The request is sent three times
  // in all, but the caller hears of one error only.
  EXPECT_EQ(std::count_if(seen.begin(), seen.end(), [](const auto& one) { return one.path.ends_with("hangs-up"); }), 3);
}

TEST_F(PluginsTest, AFileOfTheWrongKindIsAnError) {
  Serve([](const Received& received, Line& line) {
    line.Answer(200,
                received.path == "/picture" ? R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 4"/>)" : "x");
  });
  const auto download = [&](const char* path) {
    std::string heard;
    Storage::DownloadTextureObjectFile(
        {.URL = server->Url(path)}, {}, [&](const Picture& picture) { heard += std::to_string(picture.Size().x); },
        [&](const std::string&) { heard += "error"; });
    StepUntil([&] { return !heard.empty(); });
    return heard;
  };
  // The width is written as a decimal number, so only its beginning is compared.
  EXPECT_EQ(download("/picture").substr(0, 2), "8.");
  EXPECT_EQ(download("/voice"), "error");
}

TEST_F(PluginsTest, NotificationsArriveInOrderUntilTheAskingEnds) {
  Serve([](const Received& received, Line& line) {
    if (received.path == "/v1/client/register") return line.Answer(200, Enveloped("\"push-token\""));
    // The first question names no notification yet. Later ones name the last that has arrived,
    // which tells the server what it needn't send again.
    if (received.path.ends_with("after=")) {
      // Only the first notification is complete. The others lack a title and properties, which
      // must be read as empty, so that "2 " and "3 " are heard.
      return line.Answer(200, Enveloped(R"([{"_id":"1","properties":{"gift":"g"},"notification_obj":{"title":"t"}},)"
                                        R"({"_id":"2","in_game":false},{"_id":"3"}])"));
    }
    line.Answer(200, Enveloped("[]"));
  });
  RevavIzodaroNotificationConfiguration configuration{.BaseAddress = server->Url(""),
                                                      .ProductClientToken = "product",
                                                      .ClientId = "c7",
                                                      .CheckInterval = 0,
                                                      .ExpiredAt = 365};
  std::string heard;
  configuration.OnRegisterResultReceived = [&](const RegisterResult& result) {
    EXPECT_TRUE(RevavIzodaroNotification::IsReady());
    heard += result.ClientToken + " ";
  };
  configuration.OnNotificationReceived = [&](const Notification& notification) {
    heard += notification.NotificationId + notification.NotificationObject.Title +
             notification.Properties.GetChecked("gift", "") + " ";
    EXPECT_TRUE(notification.InGame) << "nothing happens without a tap";
  };
  EXPECT_THROW(RevavIzodaroNotification::ConfigurationInstance(configuration), RevavIzodaroNotificationException);
  // The game asks for new notifications only every 600 seconds, but must confirm those that it has got much earlier.
  configuration.CheckInterval = 600;
  RevavIzodaroNotification::ConfigurationInstance(configuration);
  // The three requests are the registration, the first question and the confirmation, which is the
  // next question with "after=3".
  StepUntil([&] { return server->Requests().size() == 3; });
  EXPECT_EQ(heard, "push-token 1tg 2 3 ");
  EXPECT_THAT(server->Requests()[2].path, testing::EndsWith("after=3"));
  RevavIzodaroNotification::Dispose();
  EXPECT_FALSE(RevavIzodaroNotification::IsReady());
}

TEST(Crypt, TextsSurviveTheWayThereAndBack) {
  const std::string key = Crypt::GenerateKey("abc", '*');
  EXPECT_EQ(key, "abc*************");
  // Text is filled up to whole blocks of 16 bytes, and a text that already fits gets no further
  // block: 16 stay 16, while 17 become 32.
  EXPECT_EQ(Crypt::Encrypt("exactly 16 chars", key).size(), 16u);
  EXPECT_EQ(Crypt::Encrypt("seventeen letters", key).size(), 32u);
  // These four letters take 8 bytes in UTF-8, so decryption also has to remove the filling.
  EXPECT_EQ(Crypt::Decrypt(Crypt::Encrypt("سلام", key), key), "سلام");
  EXPECT_THROW(Crypt::Encrypt("text", "short"), Error);
  EXPECT_THROW(Crypt::Decrypt("15 bytes of it.", key), Error);
}

TEST_F(PluginsTest, DevelopersHearOneMessageAfterTheOther) {
  Serve([](const Received& received, Line& line) {
    // The first message fails with 500, and the second must be sent nevertheless.
    line.Answer(received.body.find("first") != std::string::npos ? 500 : 204, "");
  });
  // There is no address yet, so this message is dropped and doesn't count among the two requests
  // below.
  DiscordUtil::SendDiscordMessage("nobody listens");
  VelorServices::Setting().webhookLink = server->Url("/hook");
  Preferences::SetString("client_id", "c7");
  DiscordUtil::SendDiscordMessage("first");
  DiscordUtil::SendDiscordMessage("second", "c8", "Sara");
  StepUntil([&] { return server->Requests().size() == 2; });
  const auto seen = server->Requests();
  EXPECT_THAT(seen[0].body, testing::AllOf(testing::HasSubstr("Player%20ID%3A%20c7"), testing::HasSubstr("first")));
  EXPECT_THAT(seen[1].body, testing::AllOf(testing::HasSubstr("Player%20ID%3A%20c8"), testing::HasSubstr("second")));
}

}  // namespace
}  // namespace veloria
