#include <emscripten/em_js.h>

#include "Channel.h"

namespace veloria {

namespace {

// The test driver has left its line to this program here.
constexpr int inherited = 3;

}  // namespace

// Node.js reads and writes at once, while a page of a browser could only wait for later events.
EM_JS(int, ReadLine, (int line, char* bytes, int size), {
  try {
    return require('fs').readSync(line, HEAPU8, bytes, size, null);
  } catch (problem) {
    return 0;
  }
});
EM_JS(void, WriteLine, (int line, const char* bytes, int size), {
  try {
    require('fs').writeSync(line, HEAPU8, bytes, size);
  } catch (problem) {
  }
});

Channel::~Channel() = default;

Channel Channel::ToDriver() {
  Channel channel;
  channel.socket_ = inherited;
  return channel;
}

void Channel::Send(Kind kind, const std::string& text) {
  const std::string message = static_cast<char>(kind) + text.substr(0, longest);
  WriteLine(socket_, message.data(), static_cast<int>(message.size()));
}

std::optional<Channel::Message> Channel::Receive() {
  std::string buffer(longest + 1, '\0');
  const int size = ReadLine(socket_, buffer.data(), static_cast<int>(buffer.size()));
  if (size <= 0) return std::nullopt;
  return Message{static_cast<Kind>(buffer[0]), buffer.substr(1, static_cast<std::size_t>(size) - 1)};
}

}  // namespace veloria
