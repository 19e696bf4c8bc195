#pragma once

#include <arpa/inet.h>
#include <dlfcn.h>

#include <atomic>

namespace veloria {

// The address from which clients come, as the test pretends; null for the real one.
inline std::atomic<const char*> clientAddress = nullptr;

}  // namespace veloria

// Replaces the system's function that tells the address of a client. It is weak since several files of a test program
// include this.
extern "C" [[gnu::weak]] int getpeername(int socket, sockaddr* address, socklen_t* size) noexcept {
  static const auto ask = reinterpret_cast<decltype(&getpeername)>(dlsym(RTLD_NEXT, "getpeername"));
  const int result = ask(socket, address, size);
  const char* const pretended = veloria::clientAddress;
  if (pretended) inet_pton(AF_INET, pretended, &reinterpret_cast<sockaddr_in*>(address)->sin_addr);
  return result;
}
