#include "engine/sound/SoundDevice.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace veloria {

namespace {

constexpr std::chrono::seconds betweenLooks{1};
constexpr int mostQuietLooks = 3;
constexpr std::chrono::seconds serverTakes{5};  // how long the system's sound server may take to restart after a crash
constexpr int mostServerLooks = 5;  // the largest number of attempts to reach a sound server that has just started

// The time at which the system's sound server (PulseAudio or PipeWire) created its socket, or the earliest possible
// time if there is no socket.
std::filesystem::file_time_type FindServerStart() {
  const char* folder = std::getenv("XDG_RUNTIME_DIR");
  std::error_code error;
  return std::filesystem::last_write_time(std::filesystem::path(folder ? folder : "") / "pulse/native", error);
}

// Whether there is a sound card or microphone to open. On a machine without any, ALSA may still list a default device,
// but it fills the terminal with complaints whenever a program opens that.
bool HasDevice(bool isMicrophone) {
  if (SDL_GetNumAudioDevices(isMicrophone) == 0) return false;
  const char* system = SDL_GetCurrentAudioDriver();
  if (!system || std::string_view(system) != "alsa") return true;
  std::error_code error;
  // In the folder /dev/snd, the names of microphones end in "c" (capture), and those of loudspeakers in "p" (playback).
  return std::ranges::any_of(std::filesystem::directory_iterator("/dev/snd", error), [=](const auto& entry) {
    const std::string name = entry.path().filename().string();
    return name.starts_with("pcm") && name.ends_with(isMicrophone ? 'c' : 'p');
  });
}

}  // namespace

struct SoundDevice::Inside {
  bool Open(const Wish& wish);
  void Close();
  bool IsOpen() const { return device_ != 0; }
  void KeepOpen();
  bool IsGone() const;

 private:
  using Time = std::chrono::steady_clock::time_point;
  void OpenDevice();
  void CloseDevice();
  void LetGoOfSystem();
  bool NoticeLoss();

  Wish wish_;
  unsigned device_ = 0;
  bool holdsSystem_ = false;
  bool wasOpen_ = false;
  // Whether the sound device has asked for samples since the game last checked that it still works.
  std::atomic<bool> isAsked_ = false;
  int quietLooks_ = 0;
  bool isListed_ = false;  // whether the operating system can list its sound devices
  std::filesystem::file_time_type serverStart_ = std::filesystem::file_time_type::min();
  int serverLooks_ = 0;  // how many more times the game tries to reach a sound server that has just started
  std::optional<Time> lostAt_;
  Time nextLook_{};
};

bool SoundDevice::Inside::Open(const Wish& wish) {
  wish_ = wish;
  OpenDevice();
  wasOpen_ = IsOpen();
  const Time now = std::chrono::steady_clock::now();
  nextLook_ = now + betweenLooks;
  if (!wasOpen_) lostAt_ = now;
  return wasOpen_;
}

void SoundDevice::Inside::OpenDevice() {
  if (!holdsSystem_) holdsSystem_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (!holdsSystem_) return;
  SDL_AudioSpec wanted{};
  wanted.freq = wish_.rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = static_cast<Uint8>(wish_.channels);
  wanted.samples = static_cast<Uint16>(wish_.blockLength);
  wanted.callback = [](void* owner, Uint8* samples, int bytes) {
    auto& device = *static_cast<Inside*>(owner);
    device.isAsked_ = true;
    device.wish_.callback(device.wish_.owner, samples, bytes);
  };
  wanted.userdata = this;
  device_ = SDL_OpenAudioDevice(nullptr, wish_.isMicrophone, &wanted, nullptr, 0);
  quietLooks_ = 0;
  isListed_ = SDL_GetNumAudioDevices(wish_.isMicrophone) > 0;
  if (device_) SDL_PauseAudioDevice(device_, 0);
}

void SoundDevice::Inside::CloseDevice() {
  if (const unsigned device = std::exchange(device_, 0)) SDL_CloseAudioDevice(device);
}

// Ends SDL's connection to the sound server. There is only one for all devices, and SDL makes a new one only after all
// devices have let go of it.
void SoundDevice::Inside::LetGoOfSystem() {
  if (!std::exchange(holdsSystem_, false)) return;
  // Makes SDL go on using the same sound server. While the server restarts, SDL would otherwise take the sound card for
  // itself, and the server couldn't get it back.
  const char* server = SDL_GetCurrentAudioDriver();
  if (wasOpen_ && server) SDL_SetHint(SDL_HINT_AUDIODRIVER, std::string(server).c_str());
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::Inside::Close() {
  lostAt_.reset();
  CloseDevice();
  LetGoOfSystem();
}

// Whether the connection to the system's sound server is lost. SDL doesn't always report this. Other signs are that the
// device has stopped asking for samples, or that the system lists no sound devices any more.
bool SoundDevice::Inside::NoticeLoss() {
  quietLooks_ = isAsked_.exchange(false) ? 0 : quietLooks_ + 1;
  return SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED || quietLooks_ >= mostQuietLooks ||
         (isListed_ && SDL_GetNumAudioDevices(wish_.isMicrophone) == 0);
}

void SoundDevice::Inside::KeepOpen() {
  const Time now = std::chrono::steady_clock::now();
  if (now < nextLook_) return;
  nextLook_ = now + betweenLooks;
  if (device_ && NoticeLoss()) {
    CloseDevice();
    LetGoOfSystem();
    lostAt_ = now;
    return;
  }
  if (!lostAt_) return;
  if (!wasOpen_) {
    if (const auto start = FindServerStart(); start != serverStart_) {
      serverStart_ = start;
      serverLooks_ = mostServerLooks;
    }
    // SDL looks for a sound server only when SDL's own sound system starts. To start that anew can take longer than a
    // frame, so the game does it only after a sound server has appeared.
    if (serverLooks_ > 0) {
      --serverLooks_;
      LetGoOfSystem();
    } else if (!HasDevice(wish_.isMicrophone)) {
      return;
    }
  }
  OpenDevice();
  if (device_) {
    wasOpen_ = true;
    lostAt_.reset();
  } else if (wasOpen_) {
    LetGoOfSystem();
  }
}

bool SoundDevice::Inside::IsGone() const {
  return lostAt_ && std::chrono::steady_clock::now() >= *lostAt_ + serverTakes;
}

SoundDevice::SoundDevice() : inside_(std::make_unique<Inside>()) {}
SoundDevice::~SoundDevice() = default;
bool SoundDevice::Open(const Wish& wish) { return inside_->Open(wish); }
void SoundDevice::Close() { inside_->Close(); }
bool SoundDevice::IsOpen() const { return inside_->IsOpen(); }
void SoundDevice::KeepOpen() { inside_->KeepOpen(); }
bool SoundDevice::IsGone() const { return inside_->IsGone(); }

}  // namespace veloria
