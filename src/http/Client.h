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

// Each kind of request has its own gate, so that downloads never take the places of API calls.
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

// Replaces the value of this name, whatever its letter case, or adds it at the end.
void SetHeader(Headers& headers, std::string_view name, std::string value);
// Null when there is none of this name.
const std::string* FindHeader(const Headers& headers, std::string_view name);

struct Request {
  Method method = Method::Get;
  std::string url;
  Headers headers;   // empty values are not sent
  std::string body;  // sent by Put and Post alone
  std::string contentType = "application/json";
  RequestClass requestClass = RequestClass::ApiText;
  Duration timeout{5000};  // for the whole exchange, counted from the moment the gate is passed

  // A download may take as long as it likes if the server is never silent for longer than this; `timeout` then ends
  // with the reply's headers. It follows redirects, and its body is dropped when the status is no success.
  Duration stallTimeout{0};
  bool IsDownload() const { return stallTimeout.count() > 0; }

  std::size_t largestBody = 256u << 20;  // a larger reply is an error, packed or not
};

struct Reply {
  ErrorType error = ErrorType::None;  // anything but None: no reply came, and `message` says why
  std::string message;
  int status = 0;
  std::string body;  // unpacked
  std::string contentType;
  std::int64_t receivedBytes = 0;  // as they came, still packed
  std::int64_t elapsedMs = 0;      // since it was sent, the wait at the gate included
};

struct Progress {
  std::int64_t currentBytes = 0;
  std::int64_t totalBytes = -1;  // -1: the server didn't say
};

// Exchanges with HTTP servers on one thread of its own; results come back through the main thread's queue, one for each
// request. When the client is destroyed, everything under way ends at once and nobody is called any more.
class Client {
 public:
  explicit Client(MainThreadQueue& queue);
  ~Client();
  Client(const Client&) = delete;

  // `onProgress` is told at most every 100 ms.
  void Send(Request request, std::function<void(Reply)> onDone, std::function<void(Progress)> onProgress = {});
  // Runs `work` on the main thread after a pause.
  void After(Duration pause, std::function<void()> work);

 private:
  class Worker;
  std::unique_ptr<Worker> worker_;
};

// A text as part of a query.
std::string Escape(std::string_view text);
// The host of an address; "<invalid>" when it is none.
std::string HostOf(const std::string& url);

}  // namespace veloria::http
