/*
 * Plays sound in a browser. Open gives the script the addresses of an Inside and of Fill, which
 * has the wish's callback write one block and returns where it lies. KeepOpen stores the answer of
 * the speaker's feed function, so IsOpen is false after Open until KeepOpen has run. Microphones
 * can't be opened here.
 */
#include "engine/sound/SoundDevice.h"

#include <emscripten/em_js.h>

#include <vector>

// A function that makes the next samples, and tells where they lie.
using FillBlock = const float* (*)(void* device);

// clang-format off
EM_JS(void, veloriaOpenSpeaker, (void* device, FillBlock fill, int rate, int channels, int length), {
  const makeBlock = () => {
    const from = wasmTable.get(fill)(device) >> 2;
    return HEAPF32.slice(from, from + length * channels);
  };
  Module.speaker = Module.openSpeaker(makeBlock, rate, channels, length);
});
EM_JS(bool, veloriaFeedSpeaker, (), { return Module.speaker.feed(); });
EM_JS(void, veloriaCloseSpeaker, (), { Module.speaker.close(); });
// clang-format on

namespace veloria {

struct SoundDevice::Inside {
  Wish wish;
  std::vector<float> block;
  bool isPlaying = false;

  static const float* Fill(void* device) {
    auto& [wish, block, isPlaying] = *static_cast<Inside*>(device);
    wish.callback(wish.owner, reinterpret_cast<std::uint8_t*>(block.data()),
                  static_cast<int>(block.size() * sizeof(float)));
    // The script divides this address by 4 to get an index into HEAPF32 and copies the block, so
    // the same memory can be filled again.
    return block.data();
  }
};

SoundDevice::SoundDevice() = default;
SoundDevice::~SoundDevice() { Close(); }

bool SoundDevice::Open(const Wish& wish) {
  Close();
  if (wish.isMicrophone) return false;
  // Used instead of the wish's own block length. The size of `block` must match it, because the
  // script copies this many samples for each channel.
  constexpr int blockLength = 512;
  inside_ = std::make_unique<Inside>(wish, std::vector<float>(std::size_t{blockLength} * wish.channels));
  veloriaOpenSpeaker(inside_.get(), Inside::Fill, wish.rate, wish.channels, blockLength);
  return true;
}

void SoundDevice::Close() {
  // The speaker has to be closed first, because it was given the address of what `inside_` owns.
  if (inside_) veloriaCloseSpeaker();
  inside_.reset();
}

bool SoundDevice::IsOpen() const { return inside_ && inside_->isPlaying; }

void SoundDevice::KeepOpen() {
  if (inside_) inside_->isPlaying = veloriaFeedSpeaker();
}

bool SoundDevice::IsGone() const { return false; }

}  // namespace veloria
