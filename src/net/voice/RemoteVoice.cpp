#include "net/voice/RemoteVoice.h"

namespace veloria::voice {

namespace {

constexpr std::size_t packetsToBegin = 2;
constexpr std::size_t mostPackets = 4;

}  // namespace

void RemoteVoice::Add(std::uint16_t number, Bytes packet) {
  const std::scoped_lock lock(mutex_);
  packets_.push_back({number, std::move(packet)});
  // Drops the oldest voice packet if too many are waiting. Packets pile up if the speaker's clock runs faster than this
  // device's, and the voice would be heard later and later.
  if (packets_.size() > mostPackets) packets_.pop_front();
  isPlaying_ |= packets_.size() >= packetsToBegin;
}

std::size_t RemoteVoice::Waiting() const {
  const std::scoped_lock lock(mutex_);
  return packets_.size();
}

void RemoteVoice::SetMuted(bool isMuted) { isMuted_ = isMuted; }

bool RemoteVoice::Refill() {
  Packet packet;
  {
    const std::scoped_lock lock(mutex_);
    isPlaying_ &= !packets_.empty();
    if (!isPlaying_) return false;
    packet = std::move(packets_.front());
    packets_.pop_front();
  }
  const bool hasLost = played_ && packet.number == static_cast<std::uint16_t>(*played_ + 2);
  played_ = packet.number;
  // Keeps the last sample of the previous voice packet, so that the sound continues smoothly into the next packet.
  samples_.erase(samples_.begin(), samples_.end() - std::min<std::ptrdiff_t>(1, std::ssize(samples_)));
  position_ = 0;
  decoder_.Decode(packet.sound, hasLost, samples_);
  return true;
}

void RemoteVoice::Read(std::span<float> out) {
  constexpr double step = static_cast<double>(VoiceDecoder::rate) / SoundClip::rate;
  std::size_t done = 0;
  for (; done < out.size(); done += 2) {
    while (static_cast<std::size_t>(position_) + 1 >= samples_.size()) {
      if (!Refill()) break;
    }
    const auto at = static_cast<std::size_t>(position_);
    if (at + 1 >= samples_.size()) break;
    const auto part = static_cast<float>(position_ - static_cast<double>(at));
    out[done] = out[done + 1] = samples_[at] + (samples_[at + 1] - samples_[at]) * part;
    position_ += step;
  }
  if (isMuted_) {
    std::ranges::fill(out, 0.0f);
    return;
  }
  if (isSpeaking) recorder.Hear(out.first(done));
}

}  // namespace veloria::voice
