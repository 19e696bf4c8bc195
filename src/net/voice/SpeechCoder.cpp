#include "net/voice/SpeechCoder.h"

#include "engine/sound/Microphone.h"

namespace veloria::voice {

std::vector<SpeechFrame> SpeechCoder::Encode(std::span<const float> heard) {
  // How long the player still counts as speaking after a pause has begun, in blocks of 10 milliseconds.
  constexpr int speechHold = 30;
  std::vector<SpeechFrame> frames;
  for (std::size_t at = 0; at < heard.size(); at += Microphone::blockSize) {
    frame_.resize(frame_.size() + VoiceCleaner::blockSize);
    const std::span clean = std::span(frame_).last(VoiceCleaner::blockSize);
    speech_ = cleaner_.Clean(heard.subspan(at, Microphone::blockSize), clean) ? speechHold : speech_ - 1;
    isFrameSpeech_ |= IsSpeech();
    if (frame_.size() < encoder_.FrameLength()) continue;
    frames.push_back({encoder_.Encode(frame_), std::exchange(isFrameSpeech_, false)});
    frame_.clear();
  }
  return frames;
}

}  // namespace veloria::voice
