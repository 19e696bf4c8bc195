#pragma once

#include <cstdint>
#include <span>

#include "base/Error.h"
#include "net/codec/Value.h"

namespace veloria::net {

// The format of messages on a TCP stream: first the length of the content in 8 bytes, the lowest first, then the
// content.
inline constexpr std::size_t frameHeaderSize = 8;

void AppendFrame(Bytes& out, std::span<const std::uint8_t> body);

// Puts complete messages together from the pieces in which a TCP stream delivers them.
class FrameReader {
 public:
  explicit FrameReader(std::size_t longestMessage) : longest_(longestMessage) {}

  // Calls `receive` for each complete message, until it returns false. Throws Error if a message announces a length
  // above the limit, because nothing after it can be trusted. Memory is taken only for bytes that have arrived, not for
  // the announced length.
  template <typename Receive>
  void Feed(std::span<const std::uint8_t> bytes, const Receive& receive) {
    while (!bytes.empty()) {
      if (held_.empty() && Whole(bytes)) {
        const std::size_t size = BodySize(bytes.data());
        const auto body = bytes.subspan(frameHeaderSize, size);
        bytes = bytes.subspan(frameHeaderSize + size);
        if (!body.empty() && !receive(body)) return;
      } else {
        bytes = bytes.subspan(Hold(bytes));
        if (!Whole(held_)) return;
        const Bytes message = std::exchange(held_, {});
        if (message.size() > frameHeaderSize && !receive(std::span(message).subspan(frameHeaderSize))) return;
      }
    }
  }

 private:
  std::size_t BodySize(const std::uint8_t* header) const;
  bool Whole(std::span<const std::uint8_t> bytes) const;
  // Stores the bytes that belong to a message that hasn't arrived completely. Returns how many bytes that were.
  std::size_t Hold(std::span<const std::uint8_t> bytes);

  std::size_t longest_;
  Bytes held_;
};

}  // namespace veloria::net
