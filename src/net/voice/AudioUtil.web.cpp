#include <cstdlib>

#include "net/voice/AudioUtil.h"
#include "net/voice/Downsampler.h"

namespace veloria {

namespace {

// Writes each sample as its difference from the one before, with four bits. How much a bit counts follows the sound.
// Players of WAV files know this as IMA ADPCM.
class DifferenceCoder {
 public:
  int Latest() const { return latest_; }
  int Step() const { return step_; }

  std::uint8_t Write(float sample) {
    constexpr int steps[] = {7,     8,     9,     10,    11,    12,    13,    14,    16,    17,    19,   21,    23,
                             25,    28,    31,    34,    37,    41,    45,    50,    55,    60,    66,   73,    80,
                             88,    97,    107,   118,   130,   143,   157,   173,   190,   209,   230,  253,   279,
                             307,   337,   371,   408,   449,   494,   544,   598,   658,   724,   796,  876,   963,
                             1060,  1166,  1282,  1411,  1552,  1707,  1878,  2066,  2272,  2499,  2749, 3024,  3327,
                             3660,  4026,  4428,  4871,  5358,  5894,  6484,  7132,  7845,  8630,  9493, 10442, 11487,
                             12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};
    constexpr int moves[] = {-1, -1, -1, -1, 2, 4, 6, 8};
    const int difference = static_cast<int>(std::clamp(sample, -1.0f, 1.0f) * 32767) - latest_;
    int rest = std::abs(difference), part = steps[step_], change = part >> 3, code = 0;
    for (int bit = 4; bit > 0; bit >>= 1, part >>= 1) {
      if (rest < part) continue;
      code |= bit;
      rest -= part;
      change += part;
    }
    latest_ = std::clamp(difference < 0 ? latest_ - change : latest_ + change, -32768, 32767);
    step_ = std::clamp(step_ + moves[code], 0, static_cast<int>(std::size(steps)) - 1);
    return static_cast<std::uint8_t>(difference < 0 ? code | 8 : code);
  }

 private:
  int latest_ = 0;
  int step_ = 0;
};

}  // namespace

// An MP3 would be a little smaller, but the page can't do anything else while it is made: about a second for a long
// message on a phone.
std::string AudioUtil::ToMp3Data(std::span<const float> samples, int channels, int samplingRate, int) {
  std::vector<float> mono(samples.size() / static_cast<std::size_t>(channels) / 3 * 3);
  for (std::size_t i = 0; i < mono.size(); ++i) mono[i] = samples[i * static_cast<std::size_t>(channels)];
  std::vector<float> small(mono.size() / 3);
  voice::Downsampler().Read(mono, small);

  constexpr std::uint32_t blockSize = 256, blockHead = 4, samplesInBlock = (blockSize - blockHead) * 2 + 1;
  const auto rate = static_cast<std::uint32_t>(samplingRate / 3);
  small.resize((small.size() + samplesInBlock - 1) / samplesInBlock * samplesInBlock);
  const auto length = static_cast<std::uint32_t>(small.size() / samplesInBlock) * blockSize;
  constexpr std::uint32_t formatSize = 20, headsSize = 4 + 8 + formatSize + 8;
  std::string bytes = "RIFF";
  Append(bytes, headsSize + length, 4);
  bytes += "WAVEfmt ";
  Append(bytes, formatSize, 4);
  Append(bytes, 0x11, 2);  // in the header of the WAV file: the number of this coding
  Append(bytes, 1, 2);
  Append(bytes, rate, 4);
  Append(bytes, rate * blockSize / samplesInBlock, 4);
  Append(bytes, blockSize, 2);
  Append(bytes, 4, 2);
  Append(bytes, 2, 2);
  Append(bytes, samplesInBlock, 2);
  bytes += "data";
  Append(bytes, length, 4);

  DifferenceCoder coder;
  for (std::size_t at = 0; at < small.size(); at += samplesInBlock) {
    // The first sample of a block is in its head.
    coder.Write(small[at]);
    Append(bytes, static_cast<std::uint32_t>(coder.Latest()), 2);
    Append(bytes, static_cast<std::uint32_t>(coder.Step()), 2);
    for (std::size_t i = at + 1; i < at + samplesInBlock; i += 2) {
      const std::uint8_t first = coder.Write(small[i]);
      bytes += static_cast<char>(first | coder.Write(small[i + 1]) << 4);
    }
  }
  return bytes;
}

}  // namespace veloria
