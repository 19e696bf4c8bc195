#include "net/http/Client.h"

#include <curl/curl.h>
#include <signal.h>
#include <strings.h>

#include <atomic>
#include <deque>
#include <list>
#include <mutex>
#include <thread>

#include "base/Clock.h"
#include "base/Error.h"
#include "base/KnownHost.h"
#include "base/Uptime.h"
#include "base/WebAddress.h"
#include "net/http/Decoding.h"
#include "net/http/Sending.h"

namespace veloria::http {

namespace {

constexpr Duration progressPause{100};
constexpr std::size_t placesAtGate[] = {8, 3, 2};  // how many HTTP requests of each `RequestClass` may run at once

template <typename T, auto Free>
struct FreeWith {
  void operator()(T* owned) const { Free(owned); }
};
template <typename T, auto Free>
using Owned = std::unique_ptr<T, FreeWith<T, Free>>;

ErrorType Classify(CURLcode code) {
  switch (code) {
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_RESOLVE_PROXY:
      return ErrorType::DnsFailure;
    case CURLE_OPERATION_TIMEDOUT:
      return ErrorType::Timeout;
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CERTPROBLEM:
    case CURLE_SSL_CIPHER:
    case CURLE_SSL_CACERT_BADFILE:
    case CURLE_SSL_ISSUER_ERROR:
    case CURLE_SSL_INVALIDCERTSTATUS:
      return ErrorType::TlsFailure;
    case CURLE_COULDNT_CONNECT:
    case CURLE_WEIRD_SERVER_REPLY:
    case CURLE_GOT_NOTHING:
    case CURLE_SEND_ERROR:
    case CURLE_RECV_ERROR:
    case CURLE_PARTIAL_FILE:
    case CURLE_HTTP2:
    case CURLE_HTTP2_STREAM:
      return ErrorType::ConnectionFailure;
    default:
      return ErrorType::Unknown;
  }
}

// An HTTP request, from the moment in which it is passed to the client until its reply is complete. It belongs to the
// client's own thread. Only the callbacks are copied, called and deleted on the main thread, because they may hold
// objects that belong there.
struct Transfer {
  Request request;
  std::function<void(Reply)> onDone;
  // Called with the progress of a download; null if the caller doesn't want to know it.
  std::shared_ptr<std::function<void(Progress)>> onProgress;
  // Runs a function on the main thread; reports the progress of a download there.
  std::function<void(std::function<void()>)> post;
  Clock::time_point sentAt = Clock::now();
  Clock::time_point deadline{};
  Clock::time_point progressAt{};
  std::string body;
  Owned<curl_slist, curl_slist_free_all> headers;
  Owned<CURL, curl_easy_cleanup> easy;
  char problem[CURL_ERROR_SIZE] = "";

  void Open();
  std::string Header(const char* name) const;
  std::int64_t TotalBytes() const;
  Reply Finish(CURLcode code);

  static std::size_t OnHeader(char* bytes, std::size_t, std::size_t size, void* transfer);
  static std::size_t OnBody(char* bytes, std::size_t, std::size_t size, void* transfer);
};

// Checks the HTTP request and prepares it for curl. Throws Error if it can't be sent at all.
void Transfer::Open() {
  const auto now = Clock::now();
  deadline = now + request.timeout;
  progressAt = now;
  Prepare(request);
  const bool isSecure = request.url.starts_with("https://");
  // Redirects are followed only if the caller has set no headers, because a header may hold a secret that is meant for
  // the first host alone.
  const bool mayFollow = request.headers.empty();
  request.headers.emplace_back("Accept-Encoding", "gzip, deflate");
  // Without this empty header, curl would wait for an answer of the server before it sends a large body.
  request.headers.emplace_back("Expect", "");
  for (const auto& [name, value] : request.headers) {
    const std::string line = name + (value.empty() ? ":" : ": " + value);
    headers.reset(curl_slist_append(headers.release(), line.c_str()));
  }

  easy.reset(curl_easy_init());
  CURL* curl = easy.get();
  curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, MethodName(request.method));
  if (HasBody(request)) {
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
  }
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, OnHeader);
  curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, OnBody);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
  curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, problem);
  curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  if (IsInOwnNetwork(request.url)) curl_easy_setopt(curl, CURLOPT_NOPROXY, "*");
  // Curl reads the system's authorities only once if they come from a file alone, and not also from a folder.
  curl_easy_setopt(curl, CURLOPT_CAPATH, nullptr);
  if (KnownHost::HasKey(veloria::HostOf(request.url))) {
    curl_easy_setopt(curl, CURLOPT_CAINFO, nullptr);
    curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 0L);
    curl_easy_setopt(
        curl, CURLOPT_SSL_CTX_FUNCTION, +[](CURL*, void* settings, void*) {
          KnownHost::Guard(static_cast<ssl_ctx_st*>(settings));
          return CURLE_OK;
        });
  }
  // Lets the program end at once, even while a name server is slow to answer.
  curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
  if (request.IsDownload()) {
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, mayFollow ? 1L : 0L);
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
  }
}

std::size_t Transfer::OnHeader(char* bytes, std::size_t, std::size_t size, void* transfer) {
  auto& self = *static_cast<Transfer*>(transfer);
  const std::string_view line(bytes, size);
  long status = 0;
  curl_easy_getinfo(self.easy.get(), CURLINFO_RESPONSE_CODE, &status);
  const bool isEnd = line == "\r\n" && status >= 200 && status < 300;
  if (isEnd && self.request.IsDownload()) self.deadline = Clock::now() + self.request.stallTimeout;
  return size;
}

std::size_t Transfer::OnBody(char* bytes, std::size_t, std::size_t size, void* transfer) {
  auto& self = *static_cast<Transfer*>(transfer);
  if (self.body.size() + size > self.request.largestBody) return 0;
  self.body.append(bytes, size);
  if (!self.request.IsDownload()) return size;
  const auto now = Clock::now();
  self.deadline = now + self.request.stallTimeout;
  if (self.onProgress && now - self.progressAt >= progressPause) {
    self.progressAt = now;
    const Progress progress{static_cast<std::int64_t>(self.body.size()), self.TotalBytes()};
    self.post([onProgress = self.onProgress, progress] { (*onProgress)(progress); });
  }
  return size;
}

std::string Transfer::Header(const char* name) const {
  curl_header* header = nullptr;
  const bool isThere = curl_easy_header(easy.get(), name, 0, CURLH_HEADER, -1, &header) == CURLHE_OK;
  return isThere ? header->value : "";
}

std::int64_t Transfer::TotalBytes() const {
  curl_off_t total = -1;
  curl_easy_getinfo(easy.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
  return total;
}

Reply Transfer::Finish(CURLcode code) {
  Reply reply;
  reply.elapsedMs = std::chrono::duration_cast<Duration>(Clock::now() - sentAt).count();
  if (code != CURLE_OK && code != CURLE_HTTP_RETURNED_ERROR) {
    reply.error = Classify(code);
    reply.message = *problem ? problem : curl_easy_strerror(code);
    return reply;
  }
  long status = 0;
  curl_easy_getinfo(easy.get(), CURLINFO_RESPONSE_CODE, &status);
  reply.status = static_cast<int>(status);
  reply.contentType = Header("Content-Type");
  reply.receivedBytes = static_cast<std::int64_t>(body.size());
  try {
    reply.body = Unpack(std::move(body), Header("Content-Encoding"), request.largestBody);
  } catch (const Error& error) {
    reply.error = ErrorType::Unknown;
    reply.message = error.what();
    reply.status = 0;
  }
  return reply;
}

}  // namespace

class Client::Worker {
 public:
  explicit Worker(MainThreadQueue& queue) : link_(queue), multi_(curl_multi_init()), thread_([this] { Run(); }) {}

  ~Worker() {
    link_.Close();
    isEnding_ = true;
    {
      std::scoped_lock lock(mutex_);
      curl_multi_wakeup(multi_.get());
    }
    thread_.join();
    for (const auto& transfer : running_) curl_multi_remove_handle(multi_.get(), transfer->easy.get());
  }

  void Add(std::unique_ptr<Transfer> transfer) {
    transfer->post = [this](std::function<void()> work) { link_.Post(std::move(work)); };
    std::scoped_lock lock(mutex_);
    // Wakes the client's thread for the new request. If other requests are still waiting for that thread, it has
    // already been woken for them, and will also find this one.
    if (arrived_.empty()) curl_multi_wakeup(multi_.get());
    arrived_.push_back(std::move(transfer));
  }

  void Add(Clock::time_point due, std::function<void()> work) {
    std::scoped_lock lock(mutex_);
    pauses_.emplace(due, std::move(work));
    curl_multi_wakeup(multi_.get());
  }

 private:
  void Run();
  // Closes all connections, and ends the requests that wait for an answer on them.
  void BeginAnew();
  void TakeArrived();
  void StartWaiting();
  void FinishDone();
  void FinishLate();
  void End(Transfer& transfer, CURLcode code);
  void Deliver(Transfer& transfer, Reply reply);
  int EndPauses();

  static constexpr int longestPatience = 60'000;  // in milliseconds, while nothing is due

  MainThreadQueue::Link link_;
  std::atomic<bool> isEnding_ = false;

  // This mutex protects `multi_`, the list of new requests, and the list of functions that are to be called later. Only
  // the client's own thread may read `multi_` without locking it.
  std::mutex mutex_;
  Owned<CURLM, curl_multi_cleanup> multi_;
  std::vector<std::unique_ptr<Transfer>> arrived_;
  std::multimap<Clock::time_point, std::function<void()>> pauses_;

  std::deque<std::unique_ptr<Transfer>> waiting_[std::size(placesAtGate)];
  std::size_t inside_[std::size(placesAtGate)] = {};
  std::list<std::unique_ptr<Transfer>> running_;
  std::thread thread_;
};

void Client::Worker::Run() {
  // Operating system signals are left to the main thread. If a connection breaks, this thread notices it by an error,
  // and needs no signal.
  sigset_t all;
  sigfillset(&all);
  pthread_sigmask(SIG_BLOCK, &all, nullptr);
  // The longest time for which this thread waits for network events, in milliseconds. It must wake regularly to notice
  // when the computer was in standby, because requests that were running then have to be ended.
  constexpr int mostInSleep = 1000;
  SleepWatch sleep;
  while (!isEnding_) {
    int count = 0;
    curl_multi_perform(multi_.get(), &count);
    FinishDone();
    FinishLate();
    if (sleep.TakeSleep()) {
      BeginAnew();
      continue;
    }
    TakeArrived();
    StartWaiting();
    int patience = EndPauses();
    if (!running_.empty()) patience = std::min(patience, mostInSleep);
    for (const auto& transfer : running_) {
      const auto left = std::chrono::ceil<Duration>(transfer->deadline - Clock::now()).count();
      patience = static_cast<int>(std::clamp<std::int64_t>(left, 0, patience));
    }
    // A test that controls the clock doesn't wake this thread when something is due.
    if (Clock::IsShared() && patience < longestPatience) patience = std::min(patience, 1);
    curl_multi_poll(multi_.get(), nullptr, 0, patience, nullptr);
  }
}

void Client::Worker::BeginAnew() {
  while (!running_.empty()) End(*running_.front(), CURLE_OPERATION_TIMEDOUT);
  std::scoped_lock lock(mutex_);
  multi_.reset(curl_multi_init());
}

void Client::Worker::TakeArrived() {
  std::scoped_lock lock(mutex_);
  for (auto& transfer : arrived_) {
    waiting_[static_cast<int>(transfer->request.requestClass)].push_back(std::move(transfer));
  }
  arrived_.clear();
}

void Client::Worker::StartWaiting() {
  for (std::size_t gate = 0; gate < std::size(placesAtGate); ++gate) {
    while (!waiting_[gate].empty() && inside_[gate] < placesAtGate[gate]) {
      std::unique_ptr<Transfer> transfer = std::move(waiting_[gate].front());
      waiting_[gate].pop_front();
      try {
        transfer->Open();
      } catch (const Error& error) {
        Reply reply;
        reply.error = ErrorType::Unknown;
        reply.message = error.what();
        Deliver(*transfer, std::move(reply));
        continue;
      }
      ++inside_[gate];
      curl_multi_add_handle(multi_.get(), transfer->easy.get());
      running_.push_back(std::move(transfer));
    }
  }
}

void Client::Worker::FinishDone() {
  int left = 0;
  while (const CURLMsg* message = curl_multi_info_read(multi_.get(), &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    End(*transfer, message->data.result);
  }
}

void Client::Worker::FinishLate() {
  const auto now = Clock::now();
  for (auto place = running_.begin(); place != running_.end();) {
    Transfer& transfer = **place++;
    if (now >= transfer.deadline) End(transfer, CURLE_OPERATION_TIMEDOUT);
  }
}

void Client::Worker::End(Transfer& transfer, CURLcode code) {
  curl_multi_remove_handle(multi_.get(), transfer.easy.get());
  --inside_[static_cast<int>(transfer.request.requestClass)];
  Deliver(transfer, transfer.Finish(code));
  running_.remove_if([&](const auto& one) { return one.get() == &transfer; });
}

void Client::Worker::Deliver(Transfer& transfer, Reply reply) {
  link_.Post([onDone = std::move(transfer.onDone), onProgress = std::move(transfer.onProgress),
              url = transfer.request.url,
              reply = std::move(reply)]() mutable { http::Deliver(url, std::move(reply), onDone); });
}

// Runs the functions that were passed to `After` and whose waiting time is over. Returns the milliseconds until the
// next of them is due.
int Client::Worker::EndPauses() {
  std::scoped_lock lock(mutex_);
  const auto now = Clock::now();
  while (!pauses_.empty() && pauses_.begin()->first <= now) {
    link_.Post(std::move(pauses_.begin()->second));
    pauses_.erase(pauses_.begin());
  }
  if (pauses_.empty()) return longestPatience;
  const auto left = std::chrono::ceil<Duration>(pauses_.begin()->first - now).count();
  return static_cast<int>(std::min<std::int64_t>(left, longestPatience));
}

Client::Client(MainThreadQueue& queue) {
  static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (isReady != CURLE_OK) throw Error("HTTP can't start");
  worker_ = std::make_unique<Worker>(queue);
}

Client::~Client() = default;

void Client::Send(Request request, std::function<void(Reply)> onDone, std::function<void(Progress)> onProgress) {
  auto transfer = std::make_unique<Transfer>();
  transfer->request = std::move(request);
  transfer->onDone = Await(std::move(onDone));
  if (onProgress) transfer->onProgress = std::make_shared<std::function<void(Progress)>>(std::move(onProgress));
  worker_->Add(std::move(transfer));
}

void Client::After(Duration pause, std::function<void()> work) { worker_->Add(Clock::now() + pause, std::move(work)); }

std::string HostOf(const std::string& url) {
  const Owned<CURLU, curl_url_cleanup> parsed(curl_url());
  char* host = nullptr;
  if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK ||
      curl_url_get(parsed.get(), CURLUPART_HOST, &host, 0) != CURLUE_OK) {
    return "<invalid>";
  }
  const std::string result = host;
  curl_free(host);
  return result;
}

}  // namespace veloria::http
