#pragma once

#include <cstdint>
#include <span>

namespace veloria::voice {

// The first byte of a packet in a voice channel. It tells whether the packet is meant for the member who acts as the
// channel's server, or for the other players.
constexpr std::uint8_t serverFlag = 0;
constexpr std::uint8_t playerFlag = 255;

// The second byte of a packet in a voice channel. It tells what the packet holds.
enum class PacketKind : std::uint8_t {
  Hello = 1,  // sent to the channel's host: a member has joined
  Welcome,    // sent by the channel's host: the new member's number in this session, and the numbers of all others
  Handshake,  // sent to the other members: which member has which number
  Ping,       // sent to the channel's host, who returns the packet at once, so that the delay can be measured
  Sound,
};

// Whether a published packet holds somebody's voice.
constexpr bool IsSound(std::span<const std::uint8_t> published) {
  return published.size() > 1 && published[1] == static_cast<std::uint8_t>(PacketKind::Sound);
}

}  // namespace veloria::voice
