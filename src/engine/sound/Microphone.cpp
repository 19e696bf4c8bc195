/*
 * Receives samples from the device through a callback and either keeps them as a recording or
 * passes them on in equal blocks. `Start` and `Listen` both close the microphone before they reset
 * their buffers, then call `Open` with a function that gets the microphone as a plain pointer. The
 * recording is guarded by `mutex_`, because it can be read while the callback is still adding to
 * it.
 */
#include "engine/sound/Microphone.h"

#include <atomic>
#include <numbers>

namespace veloria {

namespace {

// Automated tests have nobody who speaks, so they can let the microphone hear beeps. This is how many samples of beeps
// are still to come.
std::atomic<std::int64_t> beepsLeft = 0;

void AddBeeps(std::span<float> heard, int rate) {
  constexpr float loudness = 0.3f, pitch = 440;
  const double step = static_cast<double>(Microphone::streamRate) / rate;
  const std::int64_t left = beepsLeft;
  for (std::size_t i = 0; i < heard.size(); ++i) {
    // Time counts down to the end of the beeps. From 1 s left there is silence until 0.75, a beep
    // until 0.5, silence until 0.25 and a beep until 0.
    const double seconds = (static_cast<double>(left) - static_cast<double>(i) * step) / Microphone::streamRate;
    if (seconds <= 0) break;
    const bool isBeep = std::fmod(seconds, 0.5) < 0.25;
    if (isBeep) heard[i] += loudness * static_cast<float>(std::sin(2 * std::numbers::pi * pitch * seconds));
  }
  // What is left is counted at `streamRate`, whatever the device's rate. A block of 1024 samples
  // at 44100 per second uses up 1114.
  const auto spent = static_cast<std::int64_t>(static_cast<double>(heard.size()) * step);
  if (left > 0) beepsLeft = std::max<std::int64_t>(0, left - spent);
}

}  // namespace

void Microphone::SimulateBeeps(float seconds) { beepsLeft = static_cast<std::int64_t>(seconds * streamRate); }

Words Microphone::WhyClosed() {
  if (!IsForbidden()) return {.fa = "میکروفون وصل نیست!", .en = "Microphone not connected!"};
  return {.fa = "مرورگر میکروفون را بسته است. آن را کنار نشانی صفحه مجاز کنید.",
          .en = "The browser blocks the microphone. Allow it beside the page's address."};
}

bool Microphone::Start(float seconds) {
  Stop();
  length_ = static_cast<std::size_t>(seconds * rate);
  samples_.clear();
  samples_.reserve(length_);
  return Open(rate, 1024, [](void* self, std::uint8_t* bytes, int length) {
    auto& microphone = *static_cast<Microphone*>(self);
    const std::span heard(reinterpret_cast<float*>(bytes), static_cast<std::size_t>(length) / sizeof(float));
    AddBeeps(heard, rate);
    const std::scoped_lock lock(microphone.mutex_);
    // Caps the recording at `length_`, so the reserved memory suffices. For one second, 43 blocks
    // of 1024 samples leave room for 68 more; later blocks add nothing.
    const std::size_t room = std::min(microphone.length_ - microphone.samples_.size(), heard.size());
    microphone.samples_.insert(microphone.samples_.end(), heard.data(), heard.data() + room);
  });
}

bool Microphone::Listen(std::function<void(std::span<const float> block)> hear) {
  Stop();
  hear_ = std::move(hear);
  block_.clear();
  return Open(streamRate, blockSize, [](void* self, std::uint8_t* bytes, int length) {
    static_cast<Microphone*>(self)->Hear(
        {reinterpret_cast<float*>(bytes), static_cast<std::size_t>(length) / sizeof(float)});
  });
}

// Collects what the microphone hears into blocks of the wanted length, because the device may use blocks of another
// length.
void Microphone::Hear(std::span<float> heard) {
  AddBeeps(heard, streamRate);
  for (const float sample : heard) {
    block_.push_back(sample);
    // If the device delivers 1024 samples, two blocks of 480 are passed on and 64 samples wait for
    // the next call.
    if (block_.size() < blockSize) continue;
    hear_(block_);
    block_.clear();
  }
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
