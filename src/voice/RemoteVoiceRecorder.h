#pragma once

#include <atomic>
#include <string>

#include "engine/sound/SoundClip.h"
#include "voice/FixedSizeQueue.h"

namespace veloria::voice {

// Keeps the last seconds of what another player has said, as this device has played it. If that player is reported, the
// recording goes with the report.
class RemoteVoiceRecorder {
 public:
  static constexpr std::size_t maxBufferSize = 1 << 21;  // left and right samples alternate, so this is half a minute
  static constexpr int quality = 48;                     // the bit rate of the recording as an MP3, in kbit/s

  // Adds samples of the voice to the recording. Called on the audio thread.
  void Hear(std::span<const float> samples) {
    if (!isLocked_) samples_.Enqueue(samples);
  }
  // Takes the recording out as an MP3, without its quiet samples. The text is empty if nothing was said. Gives nothing
  // if encoding fails, which is logged.
  std::optional<std::string> GetPlayerVoiceData();
  // Writes the recording to FOLDER/NAME.mp3, unless it is empty.
  void Export(const std::string& folder, const std::string& name);

  // The size of the recording, written for people.
  std::string StreamLength() const;

 private:
  FixedSizeQueue<float> samples_{maxBufferSize};
  std::atomic<bool> isLocked_ = false;
};

}  // namespace veloria::voice
