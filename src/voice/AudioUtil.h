#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// Recorded samples, from -1 to 1, as files and as a picture.
class AudioUtil {
 public:
  static constexpr int headerSize = 44;

  static std::string ToWavData(std::span<const float> samples, int channels, int samplingRate);
  // `quality` is a preset of the encoder: up to 320 the average bit rate in kbit/s. Throws Error when it can't be done.
  static std::string ToMp3Data(std::span<const float> samples, int channels, int samplingRate, int quality);
  // The same as files; false, with the reason in the log, when one can't be written.
  static bool WriteWavFile(std::span<const float> samples, int channels, int samplingRate, const std::string& path);
  static bool WriteMp3File(std::span<const float> samples, int channels, int samplingRate, int quality,
                           const std::string& path);
  // Those that are louder than the threshold.
  static std::vector<float> TrimSilence(std::span<const float> samples, float threshold);
  // How loud it was when, as bars. The loudest one is as high as the picture allows.
  static Picture PaintWaveformSpectrum(std::span<const float> samples);
};

}  // namespace veloria
