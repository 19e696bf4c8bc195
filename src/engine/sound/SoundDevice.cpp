/*
 * Opens a loudspeaker or microphone through SDL, and opens one again after it was lost. Open
 * stores the wish so that Keep can repeat it later. `lostAt_` is set while a device is missing,
 * and makes Keep try again, at most once a second, until one opens or Close ends the search.
 */
#include "engine/sound/SoundDevice.h"

#include <SDL.h>

#include <utility>

namespace veloria {

namespace {

constexpr std::chrono::seconds betweenTrials{1};
constexpr std::chrono::seconds serverTakes{5};  // to begin anew

}  // namespace

bool SoundDevice::Open(const Wish& wish) {
  wish_ = wish;
  OpenDevice();
  if (!IsOpen()) AwaitOne();
  wasOpen_ = IsOpen();
  return wasOpen_;
}

void SoundDevice::OpenDevice() {
  SDL_AudioSpec wanted{};
  wanted.freq = wish_.rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = static_cast<Uint8>(wish_.channels);
  wanted.samples = static_cast<Uint16>(wish_.blockLength);
  wanted.callback = wish_.callback;
  wanted.userdata = wish_.owner;
  device_ = SDL_OpenAudioDevice(nullptr, wish_.isMicrophone, &wanted, nullptr, 0);
  if (device_) SDL_PauseAudioDevice(device_, 0);
}

void SoundDevice::Close() {
  lostAt_.reset();
  if (const unsigned device = std::exchange(device_, 0)) SDL_CloseAudioDevice(device);
}

void SoundDevice::AwaitOne() {
  lostAt_ = std::chrono::steady_clock::now();
  nextTry_ = *lostAt_ + betweenTrials;
}

void SoundDevice::Keep() {
  if (device_ && SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED) {
    // Close clears `lostAt_`, so AwaitOne must come after it, or the search would end before it
    // began.
    Close();
    AwaitOne();
  }
  const Time now = std::chrono::steady_clock::now();
  if (!lostAt_ || now < nextTry_) return;
  nextTry_ = now + betweenTrials;
  // A machine without any would have its terminal filled with complaints.
  if (!wasOpen_ && SDL_GetNumAudioDevices(wish_.isMicrophone) == 0) return;
  OpenDevice();
  if (!device_) return;
  wasOpen_ = true;
  lostAt_.reset();
}

// A device lost at second 10 counts as gone from second 15 on, unless another has opened by then.
bool SoundDevice::IsGone() const { return lostAt_ && std::chrono::steady_clock::now() >= *lostAt_ + serverTakes; }

}  // namespace veloria
