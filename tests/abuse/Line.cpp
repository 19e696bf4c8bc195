/*
 * Carries raw bytes over one TCP connection to this machine. Sending and receiving don't block;
 * `poll` does the waiting, and trouble shows in the returned values instead of exceptions.
 */
#include "tests/abuse/Line.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace veloria::abuse {

using Clock = std::chrono::steady_clock;

Line::Line(std::uint16_t port) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  // Little that isn't read waits here, so nearly all of it has to wait at the services.
  const int small = 4096, on = 1;
  // Has to come before `connect`, where the two sides settle how the receive window is scaled.
  setsockopt(socket_, SOL_SOCKET, SO_RCVBUF, &small, sizeof small);
  setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  // On Linux this limits `connect` as well. `Say` doesn't depend on it, as it sends without
  // blocking.
  const timeval moment{.tv_sec = 2};
  setsockopt(socket_, SOL_SOCKET, SO_SNDTIMEO, &moment, sizeof moment);
  const sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  // If this fails, everything else on the line does, too.
  if (connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0) shutdown(socket_, SHUT_RDWR);
}

Line::~Line() { close(socket_); }

bool Line::Say(std::string_view bytes, milliseconds patience) {
  const auto end = Clock::now() + patience;
  while (!bytes.empty()) {
    const ssize_t count = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
    if (count > 0) {
      bytes.remove_prefix(static_cast<std::size_t>(count));
      continue;
    }
    const auto left = std::chrono::duration_cast<milliseconds>(end - Clock::now());
    pollfd ready{socket_, POLLOUT, 0};
    // Only a full buffer is worth waiting for; any other error ends the attempt. `MSG_NOSIGNAL`
    // above turns a broken connection into such an error instead of a signal that ends the
    // process.
    if (errno != EAGAIN || left.count() <= 0 || poll(&ready, 1, static_cast<int>(left.count())) <= 0) return false;
  }
  return true;
}

std::string Line::Hear(milliseconds patience) {
  pollfd ready{socket_, POLLIN, 0};
  if (poll(&ready, 1, static_cast<int>(patience.count())) <= 0) return {};
  std::string bytes(64 * 1024, '\0');
  const ssize_t count = recv(socket_, bytes.data(), bytes.size(), MSG_DONTWAIT);
  bytes.resize(count > 0 ? static_cast<std::size_t>(count) : 0);
  return bytes;
}

std::string Line::HearUntil(std::string_view text, milliseconds patience) {
  const auto end = Clock::now() + patience;
  std::string heard;
  while (heard.find(text) == heard.npos) {
    const std::string more = Hear(std::chrono::duration_cast<milliseconds>(end - Clock::now()));
    if (more.empty()) return {};
    // Searching all that was heard finds a text split between two reads, such as `hel` and `lo`.
    // What came after it in the same read is returned, too.
    heard += more;
  }
  return heard;
}

bool Line::IsOpen() const {
  char next = 0;
  const ssize_t count = recv(socket_, &next, 1, MSG_PEEK | MSG_DONTWAIT);
  // Zero means that the other side has finished, and `EAGAIN` that it is merely quiet. Peeking
  // leaves the byte for `Hear`, and unread bytes count as open even after a hang-up.
  return count > 0 || (count < 0 && errno == EAGAIN);
}

void Line::SayFarewell() { shutdown(socket_, SHUT_WR); }

void Line::Break() {
  // With no time to linger, the `close` in the destructor resets the connection and drops unsent
  // bytes. Nothing is sent before that.
  const linger none{.l_onoff = 1, .l_linger = 0};
  setsockopt(socket_, SOL_SOCKET, SO_LINGER, &none, sizeof none);
}

}  // namespace veloria::abuse
