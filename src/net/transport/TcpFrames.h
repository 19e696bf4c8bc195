#pragma once

#include <cstdint>
#include <span>

#include "base/Error.h"
#include "net/codec/Value.h"

namespace veloria::net {

// Messages on a stream: the length of the body in 8 little-endian bytes, then the body.
inline constexpr std::size_t frameHeaderSize = 8;

void AppendFrame(Bytes& out, std::span<const std::uint8_t> body);

// Puts messages together again from pieces of any size.
class FrameReader {
 public:
  explicit FrameReader(std::size_t longestMessage) : longest_(longestMessage) {}

  // Calls `receive` for each message that is complete now, until it returns false. Throws Error at a length beyond the
  // limit: nothing after it on this stream can be trusted. Memory grows with the bytes that came, not with the
  // announced length.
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
  // Keeps what belongs to the message at hand, and tells how much that was.
  std::size_t Hold(std::span<const std::uint8_t> bytes);

  std::size_t longest_;
  Bytes held_;
};

}  // namespace veloria::net
