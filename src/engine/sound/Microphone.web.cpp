#include "engine/sound/Microphone.h"

#include <emscripten/em_js.h>

namespace veloria {

namespace {

struct Ear {
  void (*hear)(void* owner, std::uint8_t* samples, int bytes) = nullptr;
  void* owner = nullptr;
  bool isGone = false;  // whether there is no microphone, or the page may not use it
};

}  // namespace

struct Microphone::Device : Ear {};

// web/microphone.js calls the two functions below.
extern "C" {

EMSCRIPTEN_KEEPALIVE void VeloriaHear(Ear* ear, std::uint8_t* samples, int bytes) {
  ear->hear(ear->owner, samples, bytes);
}
EMSCRIPTEN_KEEPALIVE void VeloriaLoseMicrophone(Ear* ear) { ear->isGone = true; }

}  // extern "C"

namespace {

// clang-format off
EM_JS_DEPS(microphone, "$withStackSave");

// Gives false if the page surely can't hear anything. Tests run the game outside a browser, where web/microphone.js
// isn't there.
EM_JS(bool, BeginToHear, (Ear* ear, int rate, int blockLength), {
  const hear = (block) => withStackSave(() => {
    const place = stackAlloc(block.byteLength);
    HEAPF32.set(block, place / 4);
    _VeloriaHear(ear, place, block.byteLength);
  });
  return Module.microphone?.open(ear, rate, blockLength, hear, () => _VeloriaLoseMicrophone(ear)) ?? false;
})
EM_JS(bool, IsKeptFromPage, (), { return !!Module.microphone?.isForbidden; })
EM_JS(void, EndHearing, (Ear* ear), { Module.microphone?.close(ear); })
// clang-format on

}  // namespace

Microphone::Microphone() : device_(std::make_unique<Device>()) {}
Microphone::~Microphone() { Stop(); }

bool Microphone::Open(int deviceRate, int blockLength, void (*hear)(void*, std::uint8_t*, int)) {
  hush_ = Mixer::Get().HushAroundMicrophone();
  *device_ = {{.hear = hear, .owner = this}};
  const bool isOpen = BeginToHear(device_.get(), deviceRate, blockLength);
  if (!isOpen) Stop();
  return isOpen;
}

void Microphone::Stop() {
  if (!hush_) return;
  EndHearing(device_.get());
  hush_.reset();
}

bool Microphone::KeepOpen() { return !device_->isGone; }

bool Microphone::IsForbidden() { return IsKeptFromPage(); }

}  // namespace veloria
