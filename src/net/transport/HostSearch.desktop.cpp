/*
 * Looks up a host on a detached thread, which leaves the answer in a Result that it shares with
 * the search. A timer on the loop checks every 10 ms whether the answer is there and then calls
 * `found`.
 */
#include "net/transport/HostSearch.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <atomic>
#include <thread>

namespace veloria::net {

struct HostSearch::Result {
  std::string address;
  // Set after the address is written and read before the address is, so the loop's thread sees the
  // finished text.
  std::atomic<bool> isDone = false;
};

namespace {

// Finds the numeric address of a host. If the host has an IPv4 and an IPv6 address, IPv4 is preferred, because ENet
// supports no other.
std::string AddressOf(const std::string& host) {
  addrinfo* found = nullptr;
  if (getaddrinfo(host.c_str(), nullptr, nullptr, &found) != 0) return {};
  const addrinfo* best = found;
  while (best && best->ai_family != AF_INET) best = best->ai_next;
  if (!best) best = found;
  char text[NI_MAXHOST] = "";
  getnameinfo(best->ai_addr, best->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
  freeaddrinfo(found);
  return text;
}

bool IsLiteral(const std::string& host) {
  in6_addr address;
  return inet_pton(AF_INET, host.c_str(), &address) == 1 || inet_pton(AF_INET6, host.c_str(), &address) == 1;
}

}  // namespace

HostSearch::HostSearch(Loop& loop, const std::string& host, std::function<void(const std::string&)> found)
    : result_(std::make_shared<Result>()), look_(loop, [this, found = std::move(found)] {
        if (!result_->isDone) return look_.Once(std::chrono::milliseconds(10));
        found(result_->address);
      }) {
  if (IsLiteral(host)) {
    result_->address = host;
    result_->isDone = true;
  } else {
    // The thread has its own copy of the host and a share of the result, because it may outlive
    // the search.
    std::thread([host, result = result_] {
      result->address = AddressOf(host);
      result->isDone = true;
    }).detach();
  }
  // Even a numeric address is reported by the timer, so `found` doesn't run inside the
  // constructor.
  look_.Once(std::chrono::milliseconds(0));
}

}  // namespace veloria::net
