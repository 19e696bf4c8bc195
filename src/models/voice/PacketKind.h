#pragma once

#include <cstdint>
#include <span>

namespace veloria::voice {

// The first byte of each packet in a voice channel says who should read it: the member who manages the channel, or all
// other players.
constexpr std::uint8_t serverFlag = 0;
constexpr std::uint8_t playerFlag = 255;

// The second byte of each packet in a voice channel says what the packet contains.
enum class PacketKind : std::uint8_t {
  Hello = 1,  // sent by a new member to the member who manages the voice channel
  Welcome,    // the answer to a new member of the voice channel: their number, and the numbers of all other members
  Handshake,  // tells the other members of the voice channel which number belongs to which member
  Ping,       // sent to the member who manages the voice channel and returned at once, to measure the delay
  Sound,
};

// Whether a packet that was sent to a voice channel contains sound.
constexpr bool IsSound(std::span<const std::uint8_t> published) {
  return published.size() > 1 && published[1] == static_cast<std::uint8_t>(PacketKind::Sound);
}

}  // namespace veloria::voice
