#include "engine/sound/Microphone.h"

#include <SDL.h>

namespace veloria {

bool Microphone::Start(float seconds) {
  Stop();
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  length_ = static_cast<std::size_t>(seconds * rate);
  samples_.clear();
  samples_.reserve(length_);
  SDL_AudioSpec wanted{};
  wanted.freq = rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 1024;
  wanted.userdata = this;
  wanted.callback = [](void* self, Uint8* bytes, int length) {
    auto& microphone = *static_cast<Microphone*>(self);
    const auto* heard = reinterpret_cast<const float*>(bytes);
    const std::scoped_lock lock(microphone.mutex_);
    const std::size_t room = microphone.length_ - microphone.samples_.size();
    microphone.samples_.insert(microphone.samples_.end(), heard,
                               heard + std::min(room, static_cast<std::size_t>(length) / sizeof(float)));
  };
  device_ = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (device_ == 0) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  SDL_PauseAudioDevice(device_, 0);
  return true;
}

void Microphone::Stop() {
  const unsigned device = std::exchange(device_, 0);
  if (device == 0) return;
  SDL_CloseAudioDevice(device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::size_t Microphone::Position() const {
  const std::scoped_lock lock(mutex_);
  return samples_.size();
}

std::vector<float> Microphone::Samples() const {
  const std::scoped_lock lock(mutex_);
  return samples_;
}

}  // namespace veloria
