#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/MainThreadQueue.h"

namespace veloria::http {

enum class Method { Get, Put, Post, Delete };

// Each class of requests has its own limit for how many run at once, so that downloads never hold up API calls.
enum class RequestClass { ApiText, FileDownload, TextureDownload };

enum class ErrorType {
  None,
  DnsFailure,
  Timeout,
  ConnectionFailure,
  TlsFailure,
  HttpStatus,
  Canceled,
  PluginFailure,
  Unknown,
};
const char* NameOf(ErrorType type);

using Headers = std::vector<std::pair<std::string, std::string>>;
using Duration = std::chrono::milliseconds;

// Sets the header of this name, in any letter case. A new header is added at the end.
void SetHeader(Headers& headers, std::string_view name, std::string value);
// Finds a header by its name, in any letter case. Gives null if there is none.
const std::string* FindHeader(const Headers& headers, std::string_view name);

struct Request {
  Method method = Method::Get;
  std::string url;
  Headers headers;   // headers with empty values are not sent
  std::string body;  // the request's content; only sent by Put and Post
  std::string contentType = "application/json";
  RequestClass requestClass = RequestClass::ApiText;
  Duration timeout{5000};  // for the whole exchange, counted from the moment the request leaves the queue

  // If this is above 0, the request is a download. It may take as long as it likes, as long as the server is never
  // silent for longer than this; `timeout` then ends with the reply's headers. A download follows redirects, and its
  // body is dropped unless the status is a success.
  Duration stallTimeout{0};
  bool IsDownload() const { return stallTimeout.count() > 0; }

  std::size_t largestBody = 256u << 20;  // a larger reply is an error, whether it is packed or not
};

struct Reply {
  ErrorType error = ErrorType::None;  // anything but `None` means that no reply came, and `message` says why
  std::string message;
  int status = 0;
  std::string body;  // the reply's content, already unpacked
  std::string contentType;
  std::int64_t receivedBytes = 0;  // as sent by the server, before unpacking
  std::int64_t elapsedMs = 0;      // since the call of `Send`, so with the wait in the queue
};

struct Progress {
  std::int64_t currentBytes = 0;
  std::int64_t totalBytes = -1;  // the size of the whole download; -1 if the server didn't tell
};

// Talks to HTTP servers on a thread of its own. Each request gets exactly one result, which comes through the main
// thread's queue. When the client is destroyed, all requests end at once, and no callback is called any more.
class Client {
 public:
  explicit Client(MainThreadQueue& queue);
  ~Client();
  Client(const Client&) = delete;

  // `onProgress` is called at most every 100 ms.
  void Send(Request request, std::function<void(Reply)> onDone, std::function<void(Progress)> onProgress = {});
  // Runs `work` on the main thread after a pause.
  void After(Duration pause, std::function<void()> work);

 private:
  class Worker;
  std::unique_ptr<Worker> worker_;
};

// Escapes a text so that it can be part of a query.
std::string Escape(std::string_view text);
// The host of a web address, or "<invalid>".
std::string HostOf(const std::string& url);

}  // namespace veloria::http
