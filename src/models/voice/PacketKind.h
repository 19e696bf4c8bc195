#pragma once

#include <cstdint>
#include <span>

namespace veloria::voice {

// The first byte of a packet in a voice channel. It tells for which role of a member the packet is meant: server or
// player.
constexpr std::uint8_t serverFlag = 0;
constexpr std::uint8_t playerFlag = 255;

// The second byte of a packet in a voice channel. It tells what the packet holds.
enum class PacketKind : std::uint8_t {
  Hello = 1,  // to the host: a member has joined
  Welcome,    // from the host: the new member's number in this session, and the numbers of all others
  Handshake,  // to the other members: who has which number
  Ping,       // to the host, who sends the packet back at once
  Sound,
};

// Whether a published packet holds somebody's voice.
constexpr bool IsSound(std::span<const std::uint8_t> published) {
  return published.size() > 1 && published[1] == static_cast<std::uint8_t>(PacketKind::Sound);
}

}  // namespace veloria::voice
