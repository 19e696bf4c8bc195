/*
 * Turns float samples into 16-bit WAV data, writes recordings to files, and draws their loudness
 * as bars. The file writers build the whole file in memory before they hand it to `WriteFile`. The
 * picture gets its samples through `TrimSilence`, so stretches of exact zeros take up no width in
 * it.
 */
#include "net/voice/AudioUtil.h"

#include "base/Log.h"
#include "engine/platform/Files.h"

namespace veloria {

void AudioUtil::Append(std::string& bytes, std::uint32_t value, int size) {
  for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i) & 0xFF);
}

std::string AudioUtil::ToWavData(std::span<const float> samples, int channels, int samplingRate) {
  const auto rate = static_cast<std::uint32_t>(samplingRate);
  const auto frameSize = static_cast<std::uint32_t>(channels * 2);
  const auto length = static_cast<std::uint32_t>(samples.size() * 2);
  std::string bytes = "RIFF";
  // This size leaves out "RIFF" and the field itself, eight bytes: two mono samples are 4 bytes of
  // data, so it is 40 in a file of 48.
  Append(bytes, length + headerSize - 8, 4);
  bytes += "WAVEfmt ";
  Append(bytes, 16, 4);
  Append(bytes, 1, 2);  // in the header of the WAV file: format 1, which means uncompressed samples
  Append(bytes, static_cast<std::uint32_t>(channels), 2);
  Append(bytes, rate, 4);
  Append(bytes, rate * frameSize, 4);
  Append(bytes, frameSize, 2);
  Append(bytes, 16, 2);
  bytes += "data";
  Append(bytes, length, 4);
  for (const float sample : samples) {
    // The cast to unsigned keeps the bits of negative numbers, and the lower two bytes are
    // written: -1.0 becomes -32767, stored as 01 80.
    Append(bytes, static_cast<std::uint32_t>(static_cast<int>(std::clamp(sample, -1.0f, 1.0f) * 32767)), 2);
  }
  return bytes;
}

bool AudioUtil::WriteWavFile(std::span<const float> samples, int channels, int samplingRate, const std::string& path) {
  return log::Guard("WriteWavFile", [&] { WriteFile(path, ToWavData(samples, channels, samplingRate)); });
}

bool AudioUtil::WriteMp3File(std::span<const float> samples, int channels, int samplingRate, int quality,
                             const std::string& path) {
  return log::Guard("WriteMp3File", [&] { WriteFile(path, ToMp3Data(samples, channels, samplingRate, quality)); });
}

std::vector<float> AudioUtil::TrimSilence(std::span<const float> samples, float threshold) {
  std::vector<float> loud;
  std::ranges::copy_if(samples, std::back_inserter(loud), [&](float sample) { return std::abs(sample) > threshold; });
  return loud;
}

Picture AudioUtil::PaintWaveformSpectrum(std::span<const float> samples) {
  constexpr int bars = 33, barWidth = 8, step = 14, height = 112;
  constexpr int width = bars * step;
  constexpr std::uint8_t ground[] = {205, 227, 255, 255}, wave[] = {11, 140, 143, 255};
  std::array<float, bars> loudness{};
  const std::vector<float> loud = TrimSilence(samples, 0);
  for (std::size_t i = 0; i < loud.size(); ++i) {
    // Spreads the samples evenly over the bars: of 66 samples, the last has i = 65 and goes to bar
    // 65 * 33 / 66 = 32.
    float& bar = loudness[i * bars / loud.size()];
    bar = std::max(bar, std::abs(loud[i]));
  }
  // The lower bound prevents a division by zero for silence, and keeps faint noise from being
  // drawn as full bars.
  const float loudest = std::max(0.05f, *std::ranges::max_element(loudness));
  std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width * height) * 4);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const float bar = loudness[static_cast<std::size_t>(x / step)] / loudest;
      // A bar of 1 reaches 42.56 rows to each side of the middle, 85 of the 112 rows. A silent one
      // still shows 9.
      const float half = std::max(4.0f, bar * height * 0.38f);
      const bool isInside = x % step < barWidth && std::abs(static_cast<float>(y) - height / 2.0f) <= half;
      std::ranges::copy(isInside ? wave : ground, pixels.begin() + (y * width + x) * 4);
    }
  }
  return Picture::FromPixels(width, height, pixels);
}

}  // namespace veloria
