#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// Writes recorded samples, which lie between -1 and 1, as sound files, or paints them as a picture.
class AudioUtil {
 public:
  static constexpr int headerSize = 44;

  static std::string ToWavData(std::span<const float> samples, int channels, int samplingRate);
  // `quality` is a preset of the encoder; up to 320 it is the average bit rate in kbit/s. Throws Error if encoding
  // fails.
  static std::string ToMp3Data(std::span<const float> samples, int channels, int samplingRate, int quality);
  // These functions write files. They give false if a file can't be written, and log the reason.
  static bool WriteWavFile(std::span<const float> samples, int channels, int samplingRate, const std::string& path);
  static bool WriteMp3File(std::span<const float> samples, int channels, int samplingRate, int quality,
                           const std::string& path);
  // Keeps only the samples that are louder than the threshold.
  static std::vector<float> TrimSilence(std::span<const float> samples, float threshold);
  // Paints how loud the sound is over time, as bars. The loudest bar fills the picture's height.
  static Picture PaintWaveformSpectrum(std::span<const float> samples);
};

}  // namespace veloria
