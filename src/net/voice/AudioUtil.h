#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// Writes recorded sound as a file, or draws it as a picture. Samples lie between -1 and 1.
class AudioUtil {
 public:
  static constexpr int headerSize = 44;

  static std::string ToWavData(std::span<const float> samples, int channels, int samplingRate);
  // Encodes samples as an MP3. `quality` is a preset of the encoder; up to 320 it is the average bit rate in kbit/s.
  // Throws Error if encoding fails. A browser gives a WAV of 59 kbit/s instead, which `SoundClip` plays as well.
  static std::string ToMp3Data(std::span<const float> samples, int channels, int samplingRate, int quality);
  // The next two functions write a recording to a WAV or an MP3 file. If the file can't be written, they log the reason
  // and give false.
  static bool WriteWavFile(std::span<const float> samples, int channels, int samplingRate, const std::string& path);
  static bool WriteMp3File(std::span<const float> samples, int channels, int samplingRate, int quality,
                           const std::string& path);
  // Removes the quiet parts of a recording: keeps only the samples that are louder than `threshold`.
  static std::vector<float> TrimSilence(std::span<const float> samples, float threshold);
  // Draws the loudness of a recording over time, as bars. The loudest bar fills the picture's height.
  static Picture PaintWaveformSpectrum(std::span<const float> samples);

 private:
  // Writes the lowest bytes of a number, the least one first.
  static void Append(std::string& bytes, std::uint32_t value, int size);
};

}  // namespace veloria
