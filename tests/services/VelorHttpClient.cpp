/*
 * Checks the HTTP client beneath the services: repeated attempts, downloads, the bridge that takes
 * methods as text, and the handover between a platform's library and the game's own. A test starts
 * a request against the fixture's server, the callbacks collect short texts, and stepping the game
 * brings the results in. The order and number of these texts is what is compared. The plugin and
 * the bridge's handler are static, so a test that changes them has to leave them as it found them.
 */
#include "services/http/VelorHttpClient.h"

#include <fstream>

#include "Fixture.h"
#include "services/http/HttpUtil.h"
#include "services/http/NativeHttp.h"

namespace veloria {
namespace {

using namespace std::chrono_literals;
using http::Method;

class VelorHttpClientTest : public ServicesTest {
 protected:
  // The plugin is shared by all tests of the program. Letting go of it here also ends a FakePlugin
  // whose test has finished, and its destructor waits for its threads before the fixture is taken
  // down.
  void TearDown() override {
    VelorHttpClient::nativePlugin.reset();
    ServicesTest::TearDown();
  }
  // Sends a request, and lists everything that the caller is told as short texts: answers, errors and repeated
  // attempts.
  std::vector<std::string> Send(VelorHttpClient::TextRequest request, const VelorHttpClient::Retries& retries) {
    // Repetitions, answers and errors go into one list, so the comparison covers their order as
    // well as their number.
    std::vector<std::string> heard;
    bool isDone = false;
    VelorHttpClient::RequestTextWithRetry(
        std::move(request), 1s, retries,
        [&](int next, const std::string& reason) { heard.push_back(std::to_string(next) + " after " + reason); },
        [&](const auto& response) {
          heard.push_back(std::to_string(response.statusCode) + " " + response.bodyText);
          isDone = true;
        },
        [&](const auto& error) {
          heard.push_back(NameOf(error.errorType));
          isDone = true;
        });
    // The callbacks must come from a later frame and not from inside the call, so that callers can
    // finish their own setup first.
    EXPECT_TRUE(heard.empty());
    StepUntil([&] { return isDone; });
    // A second result that came after the first would be added to the list during these frames,
    // and the comparison would fail.
    Step(5);
    return heard;
  }

  // Short pauses keep the tests fast. The number of attempts isn't set here, so the client's
  // default holds, and the tests below expect it to be three.
  VelorHttpClient::Retries quick{.mode = VelorHttpClient::RetryMode::Enabled,
                                 .enableIdempotency = true,
                                 .firstJitterMinMs = 5,
                                 .firstJitterMaxMs = 1,
                                 .nextJitterMinMs = 1,
                                 .nextJitterMaxMs = 1};
};

TEST_F(VelorHttpClientTest, RepeatsUnderOneKeyUntilTheReplyIsFinal) {
  Serve([this](const Received&, Line& line) {
    // The request being answered is already in the list, so the first one sees a size of 1.
    switch (server->Requests().size()) {
      case 1:
        return line.Answer(503, "");
      case 2:
        return line.Answer(202, "ALREADY_PROCESSING");
      default:
        return line.Answer(500, "broken");
    }
  });
  // Both 503 and a 202 that says the work is still going on lead to another attempt. The third
  // reply is handed to the caller as a response with its status and body, not as an error.
  EXPECT_THAT(Send({.method = Method::Put, .url = server->Url(), .bodyJson = "{}"}, quick),
              testing::ElementsAre("2 after HTTP 503", "3 after HTTP 202", "500 broken"));

  const auto seen = server->Requests();
  // The key stays the same over all attempts, which lets a server recognise a repetition. The
  // request's own identifier changes, so that single attempts can be told apart.
  EXPECT_EQ(seen[0].Header("idempotency-key").size(), 32u);
  EXPECT_EQ(seen[0].Header("idempotency-key"), seen[2].Header("idempotency-key"));
  EXPECT_NE(seen[0].Header("x-client-request-id"), seen[1].Header("x-client-request-id"));
  // The attempts are numbered from 1: the first sends "1" and the third "3", which together make
  // "13".
  EXPECT_EQ(seen[0].Header("x-client-retry-attempt") + seen[2].Header("x-client-retry-attempt"), "13");
}

TEST_F(VelorHttpClientTest, GivesUpAfterTheLastAttempt) {
  Serve([](const Received&, Line&) {});  // the server closes the connection without an answer
  EXPECT_THAT(Send({.url = server->Url()}, quick),
              testing::ElementsAre(testing::StartsWith("2 after ConnectionFailure "),
                                   testing::StartsWith("3 after ConnectionFailure "), "ConnectionFailure"));
  // With repetition switched off, the first failure is also the result, and the header with the
  // attempt's number is left out.
  quick.mode = VelorHttpClient::RetryMode::Disabled;
  EXPECT_THAT(Send({.url = server->Url()}, quick), testing::ElementsAre("ConnectionFailure"));
  EXPECT_EQ(server->Requests().back().Header("x-client-retry-attempt"), "");
}

TEST_F(VelorHttpClientTest, QuittingDuringAPauseCallsNobody) {
  Serve([](const Received&, Line& line) { line.Answer(503, ""); });
  int retries = 0;
  int results = 0;
  // Long enough for the test to quit while the client is still waiting to repeat.
  quick.firstJitterMinMs = quick.firstJitterMaxMs = 50;
  VelorHttpClient::RequestTextWithRetry(
      {.url = server->Url()}, 1s, quick, [&](int, const auto&) { ++retries; }, [&](const auto&) { ++results; },
      [&](const auto&) { ++results; });
  // The client announces a repetition before it pauses, so at this moment the pause has begun and
  // the second request hasn't been sent.
  StepUntil([&] { return retries == 1; });
  world.Quit();
  // After quitting, a download isn't even started, and the return value says so.
  EXPECT_FALSE(VelorHttpClient::DownloadBytes({.url = server->Url()}, {}, {}, {}));
  // Sleeps beyond the pause of 50 ms. A repetition that was still planned would be due by now, and
  // would show in the server's list.
  std::this_thread::sleep_for(80ms);
  Step(3);
  EXPECT_EQ(results, 0);
  EXPECT_EQ(server->Requests().size(), 1u);
}

// The server's handler has no branch for /hangs-up, so that connection ends without an answer. For
// /silent it waits far longer than the two limits of 100 ms.
TEST_F(VelorHttpClientTest, ADownloadEndsInOneCallbackWhateverHappens) {
  Serve([](const Received& received, Line& line) {
    if (received.path == "/file") return line.Answer(200, "bytes");
    if (received.path == "/missing") return line.Answer(404, "");
    if (received.path == "/silent") line.Wait(3000);
  });
  const auto download = [&](const std::string& url, bool isPicky = false) {
    std::string heard;
    const auto task = HttpUtil::DownloadFile(
        url, 100ms, 100ms, {},
        [&](const std::string& bytes) {
          heard += bytes + ";";
          // A caller that fails while it handles the bytes is told so through the error callback.
          // That is why this case alone gives two texts, "bytes;" and "Internal Error;".
          if (isPicky) throw Error("not these");
        },
        [&](const std::string& message) { heard += message + ";"; });
    // Waits for the task and not for a text, so a download that ended without any callback would
    // return an empty string and fail the comparison.
    StepUntil([&] { return task->IsDone(); });
    return heard;
  };
  EXPECT_EQ(download(server->Url("/file")), "bytes;");
  EXPECT_EQ(download(server->Url("/file"), true), "bytes;Internal Error;");
  EXPECT_EQ(download(server->Url("/missing")), "404;");
  EXPECT_EQ(download(server->Url("/silent")), "Connection Timeout;");
  EXPECT_EQ(download(server->Url("/hangs-up")), "Network Error;");
  world.Quit();
  EXPECT_EQ(download(server->Url("/file")), "Internal Error;");
}

// The returned handle decides whether the caller is still interested. It is given up in two ways
// here: directly, and by switching off the object whose routine is waiting for it.
TEST_F(VelorHttpClientTest, WhoeverHasLetGoOfADownloadHearsNothing) {
  Serve([](const Received&, Line& line) { line.Answer(200, "bytes"); });
  std::string heard;
  const auto download = [&](const std::string& name) {
    // The name is copied into the callback, because the callback runs after this function has
    // returned.
    return HttpUtil::DownloadFile(server->Url(), 1s, 1s, {}, [&, name](const std::string&) { heard += name + ";"; },
                                  {});
  };
  Object& page = Object::Create("page");
  page.Add<Component>().StartRoutine([&]() -> Routine { co_await download("page"); });
  Step();
  auto dropped = download("dropped");
  std::this_thread::sleep_for(100ms);  // both answers have arrived, but the game handles them only in its next frame
  dropped.reset();
  page.SetActive(false);
  // Starts last and is kept, so it serves as a marker: when it is done, frames have passed in
  // which the other two could have been reported.
  const auto last = download("last");
  StepUntil([&] { return last->IsDone(); });
  EXPECT_EQ(heard, "last;");
}

TEST_F(VelorHttpClientTest, CarriesWhatIsSentByTheBridge) {
  // Sends back the method and body that arrived, so that the caller's text shows both. The status
  // 404 must still come through the response callback, since the server has answered.
  Serve([](const Received& request, Line& line) { line.Answer(404, request.method + request.body); });
  std::string heard;
  const auto send = [&](const std::string& method) {
    heard.clear();
    VelorHttpClientBridge::RequestText(
        method, server->Url(), {}, "{}", VelorHttpClientBridge::PluginTimeout,
        [&](const auto& response) { heard = std::to_string(response.statusCode) + response.bodyText; },
        [&](const auto& error) { heard = error.backend + ": " + error.message; });
  };
  // The method is read without regard to case, and one that the bridge doesn't know becomes GET.
  // Only the POST still has its "{}"; the other two arrive without a body.
  for (const auto& [method, answer] : {std::pair("post", "404POST{}"), {"Delete", "404DELETE"}, {"PATCH", "404GET"}}) {
    send(method);
    StepUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard, answer);
  }
  VelorHttpClientBridge::RequestTextHandler = nullptr;
  send("Get");
  // There is no step before this check: without a handler, the error is reported inside the call
  // itself.
  EXPECT_EQ(heard, "Bridge: VelorHttpClient bridge is not registered.");
  // The handler is static, so it is put back for the tests that come after this one.
  VelorHttpClient::RegisterBridge();
}

// Replaces the HTTP library that a platform such as a phone may provide. The test decides what it answers.
class FakePlugin : public NativeHttpPlugin {
 public:
  // Must be set before the first request. It runs on the thread that makes the request, so a test
  // can read and change its own variables in it without a lock.
  std::function<std::string(const Json& request)> answer;

  ~FakePlugin() override {
    // A std::thread that is destroyed while it can still be joined ends the whole program, so all
    // of them are waited for here.
    for (std::thread& thread : threads_) thread.join();
  }
  void RequestText(const std::string& requestJson, Listener listener) override {
    // The answer is worked out while the capture is made, before the thread starts. The thread
    // then holds copies and needs nothing from the plugin.
    threads_.emplace_back([answer = answer(Json::Parse(requestJson)), listener] {
      listener.onComplete(answer);
      // The platform's HTTP library answers a second time by mistake; the game must ignore this answer.
      listener.onComplete(answer);
    });
  }
  void DownloadBytes(const std::string& requestJson, Listener listener) override { RequestText(requestJson, listener); }

 private:
  std::vector<std::thread> threads_;
};

TEST_F(VelorHttpClientTest, ThePlatformsLibraryCarriesRequestsAndTheGameStepsInWhenItFails) {
  Serve([](const Received&, Line& line) { line.Answer(200, "by the game"); });
  VelorServices::Setting().useNativeHttpBackendAndroid = true;
  std::vector<std::string> heard;
  const auto send = [&] {
    heard.clear();
    VelorHttpClient::RequestText(
        {.url = server->Url(), .headers = {{"x-access-token", ""}, {"User-Agent", "v"}}}, 3s,
        [&](const auto& response) {
          heard.push_back(response.backend + ": " + response.bodyText + (response.usedFallback ? ", fallback" : ""));
        },
        [&](const auto& error) { heard.push_back(NameOf(error.errorType)); });
    StepUntil([&] { return !heard.empty(); });
    Step(3);
    return heard;
  };
  // If the platform provides no HTTP library, the game uses its own.
  EXPECT_THAT(send(), testing::ElementsAre("Current: by the game, fallback"));

  const auto plugin = std::make_shared<FakePlugin>();
  VelorHttpClient::nativePlugin = plugin;
  Json request;
  // The fields of the answer without braces, because the identifier is added in front. The
  // function below refers to this variable, so a new value changes what the plugin answers next.
  std::string reply = R"("success":true,"statusCode":200,"bodyText":"hello","backend":"Fake")";
  plugin->answer = [&](const Json& json) {
    request = json;
    // Repeats the requestId that came with the request, so that the answer belongs to it.
    return R"({"requestId":")" + json["requestId"].As<std::string>() + "\"," + reply + "}";
  };
  EXPECT_THAT(send(), testing::ElementsAre("Fake: hello"));
  EXPECT_EQ(request["method"].As<std::string>(), "GET");
  EXPECT_EQ(request["connectTimeoutMs"].As<int>(), 3000);
  // The empty token isn't passed on to the plugin; only the header with a value is.
  EXPECT_EQ(request["headers"].Write(), R"([{"key":"User-Agent","value":"v"}])");
  // A timeout is a result of the request, so the caller hears of it and the game doesn't try again
  // with its own library. A failure of the plugin itself, as set below, does lead to the fallback.
  reply = R"("errorType":"timeout")";
  EXPECT_THAT(send(), testing::ElementsAre("Timeout"));
  reply = R"("errorType":"PluginFailure")";
  EXPECT_THAT(send(), testing::ElementsAre("Current: by the game, fallback"));

  // The platform's HTTP library has saved the download in a file, and tells the game only the file's path.
  const std::string path = folder + "/download";
  // The stream is a temporary object and closes at the end of this line, so the bytes are in the
  // file before the plugin names it.
  std::ofstream(path) << "bytes";
  reply = R"("success":true,"statusCode":200,"backend":"Fake","tempFilePath":")" + path + "\"";
  std::vector<std::string> data;
  const auto download = [&] {
    VelorHttpClient::DownloadBytes({.url = server->Url(), .connectTimeout = 1s, .stallTimeout = 1s}, {},
                                   [&](auto response) { data.push_back(response.data); }, {});
  };
  download();
  StepUntil([&] { return data.size() == 1; });
  // The client removes the file once it has read the bytes. The second download relies on this:
  // the plugin names the same path again, and the game fetches the data itself.
  EXPECT_FALSE(std::filesystem::exists(path));
  download();  // this time the platform's HTTP library names a file for the download that doesn't exist
  StepUntil([&] { return data.size() == 2; });
  EXPECT_THAT(data, testing::ElementsAre("bytes", "by the game"));
}

}  // namespace
}  // namespace veloria
