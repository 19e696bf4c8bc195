/*
 * Turns what `Hear` has collected into an MP3, for the caller or for a file; both ways empty the
 * queue, so the same sound can't be fetched twice.
 */
#include "net/voice/RemoteVoiceRecorder.h"

#include <filesystem>

#include "base/Log.h"
#include "engine/platform/Files.h"
#include "net/voice/AudioUtil.h"
#include "net/voice/DataUtil.h"

namespace veloria::voice {

std::optional<std::string> RemoteVoiceRecorder::GetPlayerVoiceData() {
  constexpr std::size_t leastSamples = 100;
  // Until this is reset, `Hear` drops new samples, so the next recording lacks what is said
  // meanwhile.
  isLocked_ = true;
  std::optional<std::string> data;
  try {
    const std::vector<float> samples = samples_.ReadAll();
    data = samples.size() < leastSamples
               ? std::string()
               : AudioUtil::ToMp3Data(AudioUtil::TrimSilence(samples, 0), 2, SoundClip::rate, quality);
  } catch (const std::exception& error) {
    // The samples have already left the queue if encoding fails, so they are lost.
    log::Error(std::string("GetPlayerVoiceData ERR: ") + error.what());
  }
  isLocked_ = false;
  return data;
}

void RemoteVoiceRecorder::Export(const std::string& folder, const std::string& name) {
  const std::optional<std::string> data = GetPlayerVoiceData();
  if (!data || data->empty()) return;
  std::filesystem::create_directories(folder);
  WriteFile(folder + "/" + name + ".mp3", *data);
}

std::string RemoteVoiceRecorder::StreamLength() const {
  return DataUtil::SizeSuffix(static_cast<std::int64_t>(samples_.Count()), 1);
}

}  // namespace veloria::voice
