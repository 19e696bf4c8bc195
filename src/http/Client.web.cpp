/*
 * Answers requests without contacting any server: a request that has a callback gets a connection
 * failure, posted through the worker's link.
 */
#include "http/Client.h"

#include "base/WebAddress.h"

namespace veloria::http {

class Client::Worker {
 public:
  explicit Worker(MainThreadQueue& queue) : link(queue) {}
  MainThreadQueue::Link link;
};

Client::Client(MainThreadQueue& queue) : worker_(std::make_unique<Worker>(queue)) {}
Client::~Client() = default;

void Client::Send(Request, std::function<void(Reply)> onDone, std::function<void(Progress)>) {
  if (!onDone) return;
  worker_->link.Post([onDone = std::move(onDone)] {
    onDone({.error = ErrorType::ConnectionFailure, .message = "the page has no link yet"});
  });
}

void Client::After(Duration, std::function<void()> work) { worker_->link.Post(std::move(work)); }

// The qualifier `veloria::` is needed: without it, the function would find itself and recurse
// without end.
std::string HostOf(const std::string& url) { return veloria::HostOf(url); }

}  // namespace veloria::http
