/*
 * Sends HTTP requests through the browser. `Send` wraps a request in a transfer, which the worker
 * queues by its class and begins once that class has a free place. The page's script then calls
 * back with the transfer's address: `VeloriaExtendReply` makes room for each piece of the body,
 * and `VeloriaEndReply` completes the reply. Ending a transfer posts its reply to the main
 * thread's queue, frees its place and starts what waits next.
 */
#include "net/http/Client.h"

#include <emscripten/em_js.h>

#include <deque>

#include "base/Clock.h"
#include "base/Error.h"
#include "base/Later.h"
#include "base/WebAddress.h"
#include "net/http/Sending.h"

namespace veloria::http {

namespace {

constexpr Duration progressPause{100};
// How many HTTP requests of each `RequestClass` may run at once. Browsers open six connections to a host at most, so
// downloads may use only half of them.
constexpr std::size_t placesAtGate[] = {8, 1, 2};

// The script knows a transfer by its address alone, so the object must stay where it is until it
// has ended or been cancelled.
struct Transfer {
  Request request;
  std::function<void(Reply)> onDone;
  std::shared_ptr<std::function<void(Progress)>> onProgress;
  std::function<void(Progress)> tellProgress;
  std::function<void(Transfer&)> end;
  Clock::time_point sentAt = Clock::now();
  Clock::time_point progressAt{};
  Reply reply;
};

}  // namespace

// web/requests.js calls the two functions below.
extern "C" {

// Gives the place for the next bytes of the reply; null if the reply is too long. `total` is -1 if the length of the
// whole reply isn't known.
EMSCRIPTEN_KEEPALIVE char* VeloriaExtendReply(Transfer* transfer, std::size_t size, double total) {
  Reply& reply = transfer->reply;
  const std::size_t before = reply.body.size();
  // The limit itself is still allowed: with a limit of 100 and 90 bytes present, 10 more fit, but
  // 11 give null.
  if (before + size > transfer->request.largestBody) {
    // `VeloriaEndReply` keeps an error that is already set, so an overlong reply isn't reported as
    // a broken connection.
    reply.error = ErrorType::Unknown;
    return nullptr;
  }
  // Growing the body may move it, so a pointer from an earlier call must not be used after this
  // one.
  reply.body.resize(before + size);
  const auto now = Clock::now();
  // A piece that comes 40 ms after the last report causes none; its bytes are counted in the next
  // report, if one follows.
  if (transfer->onProgress && now - transfer->progressAt >= progressPause) {
    transfer->progressAt = now;
    transfer->tellProgress({static_cast<std::int64_t>(reply.body.size()), static_cast<std::int64_t>(total)});
  }
  return reply.body.data() + before;
}

// `text` is the type of the content, or the problem if there is no reply and the status is 0.
EMSCRIPTEN_KEEPALIVE void VeloriaEndReply(Transfer* transfer, int status, bool isLate, double sent, const char* text) {
  Reply& reply = transfer->reply;
  reply.status = status;
  if (status > 0) {
    reply.contentType = text;
    // A negative `sent` means that the size on the wire isn't known; the size of the body stands
    // in for it.
    reply.receivedBytes = sent >= 0 ? static_cast<std::int64_t>(sent) : static_cast<std::int64_t>(reply.body.size());
  } else {
    reply.body.clear();
    reply.message = text;
    // Browsers don't tell pages why no reply came.
    if (reply.error == ErrorType::None) reply.error = isLate ? ErrorType::Timeout : ErrorType::ConnectionFailure;
  }
  // The copy is needed because `end` is a member of the transfer: called in place, the function
  // would be destroyed while it still runs.
  const auto end = transfer->end;  // the transfer ends its life there
  end(*transfer);
}

}  // extern "C"

namespace {

// clang-format off
EM_JS_DEPS(requests, "$withStackSave,$stringToUTF8OnStack,$AsciiToString");

// `headers` has a line for each name and each value. Without a body, `size` is -1.
EM_JS(void, BeginRequest, (Transfer* transfer, const char* method, const char* url, const char* headers,
                           const char* body, int size, bool mayFollow, double timeout, double stallTimeout), {
  // Each byte becomes one letter, as browsers want it.
  const lines = AsciiToString(headers).split("\n");
  const pairs = [];
  for (let i = 0; i + 1 < lines.length; i += 2) pairs.push([lines[i], lines[i + 1]]);
  const options = { method: UTF8ToString(method), headers: pairs, redirect: mayFollow ? "follow" : "error",
                    body: size < 0 ? undefined : HEAPU8.slice(body, body + size) };
  Module.requests.begin(transfer, UTF8ToString(url), options, timeout, stallTimeout,
    (length, total) => _VeloriaExtendReply(transfer, length, total),
    (status, isLate, sent, text) => withStackSave(
      () => _VeloriaEndReply(transfer, status, isLate, sent, stringToUTF8OnStack(text))));
})

EM_JS(void, CancelRequest, (Transfer* transfer), { Module.requests.cancel(transfer); })
// clang-format on

void Begin(Transfer& transfer) {
  Request& request = transfer.request;
  Prepare(request);
  if (Clock::IsShared()) throw Error("there is no network while a test simulates the clock");
  // Other requests are passed on with `redirect` set to "error", so that their headers don't
  // follow a redirect to another host.
  const bool mayFollow = request.IsDownload() && request.headers.empty();
  std::string headers;
  // The final line break leaves an empty last entry after the split in `BeginRequest`, which its
  // loop skips. A line break within a name or value would shift all pairs after it.
  for (const auto& [name, value] : request.headers) headers += name + '\n' + value + '\n';
  BeginRequest(&transfer, MethodName(request.method), request.url.c_str(), headers.c_str(), request.body.data(),
               HasBody(request) ? static_cast<int>(request.body.size()) : -1, mayFollow,
               static_cast<double>(request.timeout.count()), static_cast<double>(request.stallTimeout.count()));
}

}  // namespace

// A transfer moves from `waiting_` to `running_` and leaves through `Deliver`, while `inside_`
// counts the running ones of each class. Nothing here is locked, so all calls must come from one
// thread.
class Client::Worker {
 public:
  explicit Worker(MainThreadQueue& queue) : link_(std::make_shared<MainThreadQueue::Link>(queue)) {}
  ~Worker() {
    link_->Close();
    // The script holds the bare addresses of these transfers, which are freed right after this.
    // Those in `waiting_` were never begun and need no cancelling.
    for (const auto& transfer : running_) CancelRequest(transfer.get());
  }

  void Add(std::unique_ptr<Transfer> transfer) {
    // `tell` is null if the caller wants no progress; `VeloriaExtendReply` checks that before it
    // calls this. The posted function shares ownership of the callback, because the transfer may
    // be gone when it runs.
    transfer->tellProgress = [this, tell = transfer->onProgress](Progress progress) {
      link_->Post([tell, progress] { (*tell)(progress); });
    };
    transfer->end = [this](Transfer& ended) { End(ended); };
    waiting_[GateOf(*transfer)].push_back(std::move(transfer));
    StartWaiting();
  }

  void Add(Duration pause, std::function<void()> work) {
    DoLater(pause, link_, [link = link_.get(), work = std::move(work)] { link->Post(work); });
  }

 private:
  static std::size_t GateOf(const Transfer& transfer) {
    return static_cast<std::size_t>(transfer.request.requestClass);
  }

  // Fills the free places of each class in order of arrival. Of two file downloads, the second
  // waits until `Deliver` lowers the count of its class from 1 to 0.
  void StartWaiting() {
    for (std::size_t gate = 0; gate < std::size(placesAtGate); ++gate) {
      while (!waiting_[gate].empty() && inside_[gate] < placesAtGate[gate]) {
        // The transfer must be in `running_` before it begins, since `Deliver` removes it from
        // there even if `Begin` throws. The reference stays valid when the vector grows, because
        // the vector holds only pointers.
        Transfer& transfer = *running_.emplace_back(std::move(waiting_[gate].front()));
        waiting_[gate].pop_front();
        ++inside_[gate];
        try {
          Begin(transfer);
        } catch (const Error& error) {
          transfer.reply.error = Clock::IsShared() ? ErrorType::ConnectionFailure : ErrorType::Unknown;
          transfer.reply.message = error.what();
          // This gives the place back at once, so the loop goes on with the next transfer of the
          // same class.
          Deliver(transfer);
        }
      }
    }
  }

  void End(Transfer& transfer) {
    Deliver(transfer);
    // Must follow `Deliver`, which frees the place that a waiting transfer can now take.
    StartWaiting();
  }

  void Deliver(Transfer& transfer) {
    --inside_[GateOf(transfer)];
    transfer.reply.elapsedMs = std::chrono::duration_cast<Duration>(Clock::now() - transfer.sentAt).count();
    // The posted function takes the callback and the reply with it, so the elapsed time has to be
    // set before this, and the transfer can be deleted after it.
    link_->Post([onDone = std::move(transfer.onDone), url = transfer.request.url, reply = std::move(transfer.reply)] {
      http::Deliver(url, reply, onDone);
    });
    // Deletes the transfer; the reference is dangling from here on.
    std::erase_if(running_, [&](const auto& one) { return one.get() == &transfer; });
  }

  const std::shared_ptr<MainThreadQueue::Link> link_;
  std::deque<std::unique_ptr<Transfer>> waiting_[std::size(placesAtGate)];
  std::size_t inside_[std::size(placesAtGate)] = {};
  std::vector<std::unique_ptr<Transfer>> running_;
};

Client::Client(MainThreadQueue& queue) : worker_(std::make_unique<Worker>(queue)) {}
Client::~Client() = default;

void Client::Send(Request request, std::function<void(Reply)> onDone, std::function<void(Progress)> onProgress) {
  auto transfer = std::make_unique<Transfer>();
  transfer->request = std::move(request);
  transfer->onDone = Await(std::move(onDone));
  // Left null without a callback, which is how `VeloriaExtendReply` knows that no progress is
  // wanted.
  if (onProgress) transfer->onProgress = std::make_shared<std::function<void(Progress)>>(std::move(onProgress));
  worker_->Add(std::move(transfer));
}

void Client::After(Duration pause, std::function<void()> work) { worker_->Add(pause, std::move(work)); }

std::string HostOf(const std::string& url) { return veloria::HostOf(url); }

}  // namespace veloria::http
