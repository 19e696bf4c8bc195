/*
 * Opens the microphone as a `SoundDevice`, with `hush_` also serving as the mark that it is open.
 */
#include "engine/sound/Microphone.h"

namespace veloria {

struct Microphone::Device : SoundDevice {};

Microphone::Microphone() : device_(std::make_unique<Device>()) {}
Microphone::~Microphone() { Stop(); }

bool Microphone::Open(int deviceRate, int blockLength, void (*hear)(void*, std::uint8_t*, int)) {
  hush_ = Mixer::Get().HushAroundMicrophone();
  const bool isOpen = device_->Open(
      {.isMicrophone = true, .rate = deviceRate, .blockLength = blockLength, .callback = hear, .owner = this});
  if (!isOpen) Stop();
  return isOpen;
}

void Microphone::Stop() {
  if (!hush_) return;
  // The device closes before the hush ends, so that the returning music isn't recorded.
  device_->Close();
  hush_.reset();
}

bool Microphone::KeepOpen() {
  device_->KeepOpen();
  return !device_->IsGone();
}

bool Microphone::IsForbidden() { return false; }

}  // namespace veloria
