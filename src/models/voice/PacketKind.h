#pragma once

#include <cstdint>
#include <span>

namespace veloria::voice {

// For which role of a member a published packet is meant: its first byte.
constexpr std::uint8_t serverFlag = 0;
constexpr std::uint8_t playerFlag = 255;

// The second one: what the members of a channel tell each other.
enum class PacketKind : std::uint8_t {
  Hello = 1,  // to the host: who has come
  Welcome,    // from the host: his number in this session, and those of all others
  Handshake,  // to the others: who has which number
  Ping,       // to the host, and back
  Sound,
};

// Whether a published packet holds somebody's voice.
constexpr bool IsSound(std::span<const std::uint8_t> published) {
  return published.size() > 1 && published[1] == static_cast<std::uint8_t>(PacketKind::Sound);
}

}  // namespace veloria::voice
