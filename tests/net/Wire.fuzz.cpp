#include <cstdlib>

#include "net/packets/Chat.h"
#include "net/packets/Core.h"
#include "net/packets/InRoom.h"
#include "net/transport/DatagramFrame.h"
#include "net/transport/Kcp.h"
#include "net/transport/TcpFrames.h"

using namespace veloria::net;

namespace {

// Checks that every packet that can be read can also be written, and is the same when it is read again.
template <typename Packet>
void Try(std::span<const std::uint8_t> bytes) {
  const auto packet = Decode<Packet>(bytes);
  if (!packet) return;
  const Bytes written = Encode(*packet);
  const auto again = Decode<Packet>(written);
  if (!again || Encode(*again) != written) std::abort();
}

}  // namespace

// Gives random bytes to all functions that read data from the network before the sender is known, to find out whether
// any of them crashes.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const std::span<const std::uint8_t> bytes(data, size);
  Try<Envelope>(bytes);
  Try<RemoteConfigPacket>(bytes);
  Try<RpcRequestPacket>(bytes);
  Try<SubscribeResponse>(bytes);

  FrameReader whole(1000);
  FrameReader pieces(1000);
  std::vector<Bytes> fromWhole;
  std::vector<Bytes> fromPieces;
  const auto keep = [](std::vector<Bytes>& list) {
    return [&list](std::span<const std::uint8_t> message) {
      list.emplace_back(message.begin(), message.end());
      return true;
    };
  };
  try {
    whole.Feed(bytes, keep(fromWhole));
  } catch (const veloria::Error&) {
  }
  try {
    for (std::size_t at = 0; at < size; at += 3) {
      pieces.Feed(bytes.subspan(at, std::min<std::size_t>(3, size - at)), keep(fromPieces));
    }
  } catch (const veloria::Error&) {
  }
  if (fromWhole != fromPieces) std::abort();

  EncryptionType type;
  try {
    if (size < 2 || data[1] != static_cast<std::uint8_t>(EncryptionType::Aes256)) ReadFrame(bytes, type);
  } catch (const veloria::Error&) {
  }

  Kcp kcp([](std::span<const std::uint8_t>) {});
  kcp.Input(bytes, 1000);
  while (kcp.Receive()) {
  }
  kcp.Flush(1010);
  return 0;
}
