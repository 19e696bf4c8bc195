/*
 * Packs messages into frames for sending, and gives the reader the length check and the storage by
 * which split frames become whole.
 */
#include "net/transport/TcpFrames.h"

#include <algorithm>

namespace veloria::net {

void AppendFrame(Bytes& out, std::span<const std::uint8_t> body) {
  for (std::size_t i = 0; i < frameHeaderSize; ++i) out.push_back(static_cast<std::uint8_t>(body.size() >> (i * 8)));
  out.insert(out.end(), body.begin(), body.end());
}

std::size_t FrameReader::BodySize(const std::uint8_t* header) const {
  std::uint64_t size = 0;
  for (int i = frameHeaderSize - 1; i >= 0; --i) size = size << 8 | header[i];
  if (size > longest_) throw Error("a message of " + std::to_string(size) + " bytes was announced");
  return size;
}

bool FrameReader::Whole(std::span<const std::uint8_t> bytes) const {
  // The first test keeps BodySize from reading past the end, and the subtraction from wrapping
  // around.
  return bytes.size() >= frameHeaderSize && bytes.size() - frameHeaderSize >= BodySize(bytes.data());
}

std::size_t FrameReader::Hold(std::span<const std::uint8_t> bytes) {
  std::size_t taken = 0;
  const auto take = [&](std::size_t size) {
    // `size` is a total: with 3 bytes held, take(8) adds at most 5.
    const std::size_t count = std::min(size - std::min(size, held_.size()), bytes.size() - taken);
    held_.insert(held_.end(), bytes.begin() + taken, bytes.begin() + taken + count);
    taken += count;
  };
  take(frameHeaderSize);
  // The header may come in pieces, too, and until it is complete the length is unknown.
  if (held_.size() >= frameHeaderSize) take(frameHeaderSize + BodySize(held_.data()));
  return taken;
}

}  // namespace veloria::net
