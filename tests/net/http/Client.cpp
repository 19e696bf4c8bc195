#include "net/http/Client.h"

#include <dlfcn.h>
#include <gmock/gmock.h>
#include <openssl/x509.h>

#include <optional>

#include "ScriptedServer.h"
#include "base/Encoding.h"
#include "base/KnownHost.h"
#include "base/Log.h"
#include "base/Random.h"
#include "server/http/HttpServer.h"
#include "tests/ComputerSleep.h"
#include "tests/SignedAnew.h"

namespace {

std::vector<std::string> authorities;  // the files of those whom this machine trusts, as the test pretends

}  // namespace

// Replaces the function by which curl reads the system's authorities, so that the test can decide on them.
extern "C" int X509_STORE_load_file(X509_STORE* store, const char*) {
  static const auto load = reinterpret_cast<decltype(&X509_STORE_load_file)>(dlsym(RTLD_NEXT, "X509_STORE_load_file"));
  return std::ranges::all_of(authorities, [&](const std::string& file) { return load(store, file.c_str()) == 1; });
}

namespace veloria::http {
namespace {

using namespace std::chrono_literals;
using Line = ScriptedServer::Line;
using Received = ScriptedServer::Received;

class HttpClient : public testing::Test {
 protected:
  Reply Exchange(Request request, std::function<void(Progress)> onProgress = {}) {
    std::vector<Reply> replies;
    client->Send(std::move(request), [&](Reply reply) { replies.push_back(std::move(reply)); }, std::move(onProgress));
    EXPECT_TRUE(DrainUntil(queue, [&] { return !replies.empty(); }));
    queue.Drain();
    EXPECT_EQ(replies.size(), 1u);
    return replies.empty() ? Reply() : replies.front();
  }

  MainThreadQueue queue;
  std::unique_ptr<Client> client = std::make_unique<Client>(queue);
};

TEST_F(HttpClient, SendsWhatWasAskedForAndNothingElse) {
  // Names a proxy that doesn't exist. Requests to this machine must succeed all the same, because they must not use a
  // proxy.
  setenv("http_proxy", "http://127.0.0.1:1", 1);
  ScriptedServer server([](const Received&, Line& line) { line.Answer(200, "ok"); });
  const Headers headers = {{"x-access-token", ""}, {"User-Agent", "Version-1"}, {"accept-encoding", "br"}};
  Exchange({.method = Method::Post, .url = server.Url("/a?b=c"), .headers = headers, .body = "{}"});
  Exchange({.method = Method::Delete, .url = server.Url("/a"), .body = "{}"});
  unsetenv("http_proxy");

  const auto seen = server.Requests();
  ASSERT_EQ(seen.size(), 2u);
  EXPECT_EQ(seen[0].method + seen[0].path + seen[0].body, "POST/a?b=c{}");
  EXPECT_EQ(seen[0].Header("content-type"), "application/json");
  EXPECT_EQ(seen[0].Header("accept-encoding"), "gzip, deflate");
  EXPECT_EQ(seen[0].Header("user-agent"), "Version-1");
  EXPECT_THAT(seen[0].head, testing::Not(testing::HasSubstr("x-access-token")));
  EXPECT_EQ(seen[1].method + seen[1].body, "DELETE");
}

TEST_F(HttpClient, TellsOfASilentMachineOnceUntilItHasAnswered) {
  ScriptedServer server([](const Received&, Line& line) { line.Answer(200, "ok"); });
  std::vector<std::string> lines;
  log::SetListener([&](log::Level, std::string_view line) { lines.emplace_back(line); });
  for (int outage = 1; outage <= 2; ++outage) {
    Exchange({.url = server.Url("/")});
    for (int i = 0; i < 3; ++i) Exchange({.url = "http://127.0.0.1:1/?token=secret"});
    EXPECT_EQ(std::ssize(lines), outage);
  }
  log::SetListener({});
  EXPECT_THAT(lines.front(), testing::StartsWith("No answer from 127.0.0.1 ("));
}

TEST_F(HttpClient, WhoeverHasAskedASilentMachineComplainsOnlyAsInformation) {
  std::vector<log::Level> levels;
  log::SetListener([&](log::Level level, std::string_view) { levels.push_back(level); });
  bool isDone = false;
  client->Send({.url = "http://127.0.0.1:1/"}, [&](Reply) {
    log::Warning("No news");
    isDone = true;
  });
  EXPECT_TRUE(DrainUntil(queue, [&] { return isDone; }));
  log::Warning("No cheese");
  log::SetListener({});
  ASSERT_GE(levels.size(), 2u);
  EXPECT_EQ(std::vector(levels.end() - 2, levels.end()), (std::vector{log::Level::Info, log::Level::Warning}));
}

TEST_F(HttpClient, UnpacksRepliesAndTellsFailuresApart) {
  // The word "Salam", compressed by the method "deflate", without any header.
  const std::string deflated("\x0b\x4e\xcc\x49\xcc\x05\x00", 7);
  struct Case {
    const char* name;
    std::function<void(Line&)> answer;
    ErrorType error;
    int status;
    std::string body;
  };
  const std::vector<Case> cases = {
      {"an error status is a reply", [](Line& line) { line.Answer(503, "busy"); }, ErrorType::None, 503, "busy"},
      {"codings are undone from the last to the first",
       [&](Line& line) { line.Answer(200, Gzip(deflated), "Content-Encoding: deflate, GZIP\r\n"); }, ErrorType::None,
       200, "Salam"},
      {"unknown codings are skipped", [](Line& line) { line.Answer(200, "plain", "Content-Encoding: utf-8\r\n"); },
       ErrorType::None, 200, "plain"},
      {"damaged data", [](Line& line) { line.Answer(200, "no gzip", "Content-Encoding: gzip\r\n"); },
       ErrorType::Unknown, 0, ""},
      {"silence", [](Line& line) { line.Wait(5000); }, ErrorType::Timeout, 0, ""},
      {"closed without a word", [](Line&) {}, ErrorType::ConnectionFailure, 0, ""},
      {"cut off", [](Line& line) { line.Send("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"); },
       ErrorType::ConnectionFailure, 0, ""},
  };
  for (const Case& one : cases) {
    ScriptedServer server([&](const Received&, Line& line) { one.answer(line); });
    const Reply reply = Exchange({.url = server.Url(), .timeout = 300ms});
    EXPECT_EQ(reply.error, one.error) << one.name;
    EXPECT_EQ(reply.status, one.status) << one.name;
    EXPECT_EQ(reply.body, one.body) << one.name;
    EXPECT_EQ(reply.message.empty(), one.error == ErrorType::None) << one.name;
  }
  EXPECT_EQ(Exchange({.url = "http://127.0.0.1:1/"}).error, ErrorType::ConnectionFailure);
  EXPECT_EQ(Exchange({.url = "http://nobody.invalid/"}).error, ErrorType::DnsFailure);
  EXPECT_EQ(Exchange({.url = "file:///etc/passwd"}).error, ErrorType::Unknown);
  EXPECT_EQ(Exchange({.url = "null"}).error, ErrorType::Unknown);
}

TEST_F(HttpClient, EachClassOfRequestsHasItsOwnGate) {
  std::atomic<int> inside = 0;
  std::atomic<int> most = 0;
  std::atomic<bool> isOpen = false;
  ScriptedServer server([&](const Received& received, Line& line) {
    if (received.path == "/text") {
      most = std::max(most.load(), ++inside);
      while (!isOpen) line.Wait(5);
      --inside;
    }
    line.Answer(200, "");
  });
  int done = 0;
  for (int i = 0; i < 9; ++i) client->Send({.url = server.Url("/text")}, [&](Reply) { ++done; });
  ASSERT_TRUE(DrainUntil(queue, [&] { return inside == 8; }));
  // Checks that a download begins at once, even if eight other requests are running and a ninth one is waiting.
  Exchange({.url = server.Url("/file"), .requestClass = RequestClass::FileDownload, .stallTimeout = 1s});
  EXPECT_EQ(server.Requests().size(), 9u);
  isOpen = true;
  EXPECT_TRUE(DrainUntil(queue, [&] { return done == 9; }));
  EXPECT_EQ(most, 8);
}

TEST_F(HttpClient, DownloadsMayBeSlowButNotSilent) {
  const std::string content(200'000, 'x');
  ScriptedServer server([&](const Received& received, Line& line) {
    if (received.path == "/missing") return line.Answer(404, "a long story");
    if (received.path == "/moved") return line.Answer(302, "", "Location: /file\r\n");
    line.Send("HTTP/1.1 200 OK\r\nContent-Length: 200000\r\n\r\n");
    for (int piece = 0; piece < 4; ++piece) {
      line.Wait(received.path == "/stalls" && piece == 2 ? 2000 : 120);
      line.Send(content.substr(0, 50'000));
    }
  });
  const auto download = [&](const char* path) {
    return Request{.url = server.Url(path), .timeout = 300ms, .stallTimeout = 300ms};
  };
  std::vector<std::int64_t> progress;
  const Reply whole = Exchange(download("/moved"), [&](Progress step) {
    EXPECT_EQ(step.totalBytes, 200'000);
    progress.push_back(step.currentBytes);
  });
  EXPECT_EQ(whole.body, content);
  EXPECT_THAT(progress, testing::SizeIs(testing::AllOf(testing::Ge(2u), testing::Le(4u))));
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
  EXPECT_EQ(Exchange(download("/stalls")).error, ErrorType::Timeout);
  const Reply missing = Exchange(download("/missing"));
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.body, "");
}

TEST_F(HttpClient, TrustsNoConnectionFromBeforeASleep) {
  ScriptedServer server([](const Received& received, Line& line) {
    if (received.path == "/") line.Send("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    line.Wait(20'000);  // the server keeps the connection open, but sends nothing more
  });
  std::optional<Reply> unanswered;
  client->Send({.url = server.Url("/silent"), .timeout = 15s}, [&](Reply reply) { unanswered = std::move(reply); });
  ASSERT_TRUE(DrainUntil(queue, [&] { return server.Requests().size() == 1; }));
  asleep += 60;
  ASSERT_TRUE(DrainUntil(queue, [&] { return unanswered.has_value(); }));
  EXPECT_EQ(unanswered->error, ErrorType::Timeout);

  const Request request{.url = server.Url(), .timeout = 300ms};
  EXPECT_EQ(Exchange(request).error, ErrorType::None);
  asleep += 60;
  EXPECT_EQ(Exchange(request).error, ErrorType::None);
}

TEST_F(HttpClient, NobodyIsCalledAfterTheEnd) {
  ScriptedServer server([](const Received& received, Line& line) {
    if (received.path == "/late") line.Wait(3000);
    line.Answer(200, "");
  });
  int calls = 0;
  const auto count = [&](Reply) { ++calls; };
  for (int i = 0; i < 12; ++i) client->Send({.url = server.Url("/late")}, count);
  client->After(1ms, [&] { ++calls; });
  client->Send({.url = server.Url("/soon"), .requestClass = RequestClass::FileDownload}, count);
  while (server.Requests().size() < 9) std::this_thread::sleep_for(1ms);
  std::this_thread::sleep_for(20ms);

  const auto start = std::chrono::steady_clock::now();
  client.reset();
  EXPECT_LT(std::chrono::steady_clock::now() - start, 500ms);
  queue.Drain();
  EXPECT_EQ(calls, 0);
}

// Makes a certificate that has expired a minute ago.
net::Certificate ExpiredCertificate(const std::string& folder) {
  const net::Certificate own = net::OwnCertificate(folder);
  SignAnew(own, own.file, [](X509* certificate) { X509_gmtime_adj(X509_getm_notAfter(certificate), -60); });
  return own;
}

TEST_F(HttpClient, AnAuthorityHasToVouchForEverybodyButTheKnownHost) {
  const std::string folder = testing::TempDir() + "veloria-authorities-" + NewRandomId();
  const net::Certificate valid = net::OwnCertificate(folder + "/valid");
  const net::Certificate expired = ExpiredCertificate(folder + "/expired");
  KnownHost::Visit("https://ali.local:8640/config", folder);
  const auto ask = [&](const net::Certificate& shown, const std::string& host) {
    server::HttpServer server(host, 0, shown);
    server.Start([](auto&) { return server::HttpResponse{.body = "ok"}; });
    client = std::make_unique<Client>(queue);  // reads the authorities anew
    const Reply reply = Exchange({.url = "https://" + host + ":" + std::to_string(server.Port())});
    EXPECT_EQ(reply.error, reply.body == "ok" ? ErrorType::None : ErrorType::TlsFailure);
    return reply.body + reply.message;
  };
  authorities = {valid.file};
  EXPECT_EQ(ask(valid, "127.0.0.1"), "ok");
  EXPECT_THAT(ask(valid, "127.0.0.2"), testing::HasSubstr("name")) << "the certificate is for another address";
  EXPECT_THAT(ask(net::OwnCertificate(folder + "/stranger"), "127.0.0.1"), testing::HasSubstr("certificate"));
  authorities = {expired.file};
  EXPECT_THAT(ask(expired, "127.0.0.1"), testing::HasSubstr("expired"));
  KnownHost::Visit("", folder);
}

}  // namespace
}  // namespace veloria::http
