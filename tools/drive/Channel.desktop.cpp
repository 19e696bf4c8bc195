#include "Channel.h"

#include <sys/socket.h>
#include <unistd.h>

#include "base/Error.h"

namespace veloria {

Channel::~Channel() {
  if (socket_ >= 0) close(socket_);
}

std::pair<Channel, Channel> Channel::MakePair() {
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0) throw Error("no line to a game");
  std::pair<Channel, Channel> pair;
  pair.first.socket_ = ends[0];
  pair.second.socket_ = ends[1];
  return pair;
}

void Channel::Bequeath() const {
  constexpr int place = 3;
  if (dup2(socket_, place) != place) throw Error("no line to another program");
}

void Channel::Send(Kind kind, const std::string& text) {
  const std::string message = static_cast<char>(kind) + text.substr(0, longest);
  // If the process at the other end has ended, sending fails. This is ignored here, because the next call of `Receive`
  // reports it.
  send(socket_, message.data(), message.size(), MSG_NOSIGNAL);
}

std::optional<Channel::Message> Channel::Receive() {
  static std::string buffer(longest + 1, '\0');
  const ssize_t size = recv(socket_, buffer.data(), buffer.size(), 0);
  if (size <= 0) return std::nullopt;
  return Message{static_cast<Kind>(buffer[0]), buffer.substr(1, static_cast<std::size_t>(size) - 1)};
}

}  // namespace veloria
