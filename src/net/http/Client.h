#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Enum.h"
#include "base/MainThreadQueue.h"

namespace veloria::http {

enum class Method { Get, Put, Post, Delete };

// Each class of requests has its own limit for how many run at once, so that downloads never hold up API calls.
enum class RequestClass { ApiText, FileDownload, TextureDownload };

VELORIA_ENUM(ErrorType, int, None, DnsFailure, Timeout, ConnectionFailure, TlsFailure, HttpStatus, Canceled,
             PluginFailure, Unknown)

using Headers = std::vector<std::pair<std::string, std::string>>;
using Duration = std::chrono::milliseconds;

// Sets the header of this name, in any letter case. A new header is added at the end.
void SetHeader(Headers& headers, std::string_view name, std::string value);
// Finds a header by its name, in any letter case. Gives null if there is none.
const std::string* FindHeader(const Headers& headers, std::string_view name);

struct Request {
  Method method = Method::Get;
  std::string url;
  Headers headers;   // the request's HTTP headers; those with empty values are not sent
  std::string body;  // the data that the request sends; only used by Put and Post
  std::string contentType = "application/json";
  RequestClass requestClass = RequestClass::ApiText;
  // How long sending the request and receiving the reply may take together; waiting in the queue doesn't count.
  Duration timeout{5000};

  // For downloads: how long the server may send nothing before the download fails; there is no limit for the total
  // time. 0 means that the request is no download. In a download `timeout` only limits the wait for the reply's
  // headers, redirects are followed, and the content of an error reply is dropped.
  Duration stallTimeout{0};
  bool IsDownload() const { return stallTimeout.count() > 0; }

  // The greatest size of a reply in bytes, also after unpacking; a larger one counts as an error.
  std::size_t largestBody = 256u << 20;
};

struct Reply {
  ErrorType error = ErrorType::None;  // why the HTTP request has failed; `None` if a reply came
  std::string message;
  int status = 0;
  std::string body;  // the content of the HTTP reply, already decompressed
  std::string contentType;
  // The size of the reply's content as it was sent, which is smaller if it was compressed.
  std::int64_t receivedBytes = 0;
  std::int64_t elapsedMs = 0;  // the time since the request was passed to `Send`, including the wait in the queue
};

struct Progress {
  std::int64_t currentBytes = 0;
  std::int64_t totalBytes = -1;  // the size of the whole download in bytes; -1 if the server didn't tell
};

// Sends HTTP requests beside the main thread. The result of each request is reported exactly once, on the main thread.
// When the client is destroyed, all requests are cancelled, and nothing is reported any more.
class Client {
 public:
  explicit Client(MainThreadQueue& queue);
  ~Client();
  Client(const Client&) = delete;

  // Sends an HTTP request. `onDone` gets the reply. `onProgress` is told at most every 100 ms how much has been
  // received.
  void Send(Request request, std::function<void(Reply)> onDone, std::function<void(Progress)> onProgress = {});
  // Calls the function `work` on the main thread when this much time has passed.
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
