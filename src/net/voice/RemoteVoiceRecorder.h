#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "engine/sound/SoundClip.h"
#include "net/voice/FixedSizeQueue.h"

namespace veloria::voice {

// Keeps the last seconds of what another player has said, as this device has played it. If that player is reported, the
// recording goes with the report.
class RemoteVoiceRecorder {
 public:
  // How many samples a recording holds at most: about 24 seconds of sound, with left and right samples by turns.
  static constexpr std::size_t maxBufferSize = 1 << 21;
  static constexpr int quality = 48;  // the bit rate of the recording as an MP3, in kbit/s

  // Adds samples of the voice to the recording. Called on the audio thread.
  void Hear(std::span<const float> samples) {
    if (!isLocked_) samples_.Enqueue(samples);
  }
  // Removes the recording and gives it as an MP3, without its quiet samples. The MP3 is empty if nothing was said.
  // Gives nothing if encoding fails, which is logged.
  std::optional<std::string> GetPlayerVoiceData();
  // Writes the recording to FOLDER/NAME.mp3, unless it is empty.
  void Export(const std::string& folder, const std::string& name);

  // The size of the recording as a text, such as "1.5 KB".
  std::string StreamLength() const;

 private:
  FixedSizeQueue<float> samples_{maxBufferSize};
  std::atomic<bool> isLocked_ = false;
};

}  // namespace veloria::voice
