#pragma once

#include <atomic>
#include <string>

#include "engine/sound/SoundClip.h"
#include "voice/FixedSizeQueue.h"

namespace veloria::voice {

// The last seconds of what one of the others said, as this device played them: a player who is reported is heard again.
class RemoteVoiceRecorder {
 public:
  static constexpr std::size_t maxBufferSize = 1 << 21;  // samples, left and right by turns: half a minute
  static constexpr int quality = 48;                     // kbit/s

  // On the audio thread.
  void Hear(std::span<const float> samples) {
    if (!isLocked_) samples_.Enqueue(samples);
  }
  // Takes it out as an MP3 without its quiet samples. Empty when nothing was said; nothing, and logged, when it can't
  // be coded.
  std::optional<std::string> GetPlayerVoiceData();
  // The same into FOLDER/NAME.mp3, unless there is nothing.
  void Export(const std::string& folder, const std::string& name);

  // How much it holds, in words.
  std::string StreamLength() const;

 private:
  FixedSizeQueue<float> samples_{maxBufferSize};
  std::atomic<bool> isLocked_ = false;
};

}  // namespace veloria::voice
