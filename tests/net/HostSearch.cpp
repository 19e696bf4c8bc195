#include "net/transport/HostSearch.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <future>

// Replaces the system's function that looks up the addresses of a host name. The name "both.example" gets an IPv6 and
// an IPv4 address, and "own.local" is this machine. Other names that end with ".local" also lead here, but by an
// address that the game takes for another machine's. All others are looked up as usual.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
  static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  if (name && std::string_view(name).ends_with(".local")) {
    name = std::string_view(name) == "own.local" ? "127.0.0.1" : "0.0.0.0";
  }
  if (!name || std::string_view(name) != "both.example") return ask(name, service, hints, found);
  const int result = ask("::1", service, hints, found);
  addrinfo* last = *found;
  while (last->ai_next) last = last->ai_next;
  return result != 0 ? result : ask("127.0.0.1", service, hints, &last->ai_next);
}

namespace veloria::net {

TEST(HostSearch, TakesTheAddressThatEveryTransportCanReach) {
  Loop loop;
  std::promise<std::string> address;
  std::unique_ptr<HostSearch> search;
  loop.Post([&] {
    search =
        std::make_unique<HostSearch>(loop, "both.example", [&](const std::string& text) { address.set_value(text); });
  });
  EXPECT_EQ(address.get_future().get(), "127.0.0.1");
  loop.Run([&] { search.reset(); });
}

}  // namespace veloria::net
