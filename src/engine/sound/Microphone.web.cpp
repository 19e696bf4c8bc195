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

// The browser's script calls the two functions below.
extern "C" {

EMSCRIPTEN_KEEPALIVE void VeloriaHear(Ear* ear, std::uint8_t* samples, int bytes) {
  ear->hear(ear->owner, samples, bytes);
}
EMSCRIPTEN_KEEPALIVE void VeloriaLoseMicrophone(Ear* ear) { ear->isGone = true; }

}  // extern "C"

namespace {

// clang-format off
EM_JS_DEPS(microphone, "$withStackSave");

// Gives false if the page surely can't hear anything. Otherwise the browser may still ask the player.
EM_JS(bool, BeginToHear, (Ear* ear, int rate, int blockLength), {
  const devices = globalThis.navigator?.mediaDevices;
  if (!devices || BeginToHear.permission?.state === "denied") return false;
  const closers = [];
  (BeginToHear.open ||= new Map()).set(ear, closers);
  const isWanted = () => BeginToHear.open.get(ear) === closers;

  // Runs on the browser's thread for sound, and collects samples into blocks.
  const worklet = `registerProcessor("microphone", class extends AudioWorkletProcessor {
    block = new Float32Array(${blockLength});
    length = 0;
    process([[heard]]) {
      for (const sample of heard ?? []) {
        this.block[this.length++] = sample;
        if (this.length < this.block.length) continue;
        this.port.postMessage(this.block);
        this.length = 0;
      }
      return true;
    }
  })`;

  const open = async () => {
    const stream = await devices.getUserMedia({
      audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true } });
    const close = () => stream.getTracks().forEach((track) => track.stop());
    if (!isWanted()) return close();
    closers.push(close);
    stream.getTracks()[0].onended = () => { if (isWanted()) _VeloriaLoseMicrophone(ear); };

    const context = new AudioContext({ sampleRate: rate });
    // A phone call silences the microphone, too, and the browser may forget to go on afterwards.
    const wake = () => { if (context.state !== "running") context.resume().catch(() => {}); };
    context.onstatechange = wake;
    window.addEventListener("touchend", wake, true);
    closers.push(() => {
      window.removeEventListener("touchend", wake, true);
      context.close();
    });
    const address = URL.createObjectURL(new Blob([worklet], { type: "text/javascript" }));
    await context.audioWorklet.addModule(address);
    URL.revokeObjectURL(address);
    if (!isWanted()) return;
    const node = new AudioWorkletNode(context, "microphone");
    node.port.onmessage = ({ data }) => {
      if (!isWanted()) return;
      withStackSave(() => {
        const place = stackAlloc(data.byteLength);
        HEAPF32.set(data, place / 4);
        _VeloriaHear(ear, place, data.byteLength);
      });
    };
    // Browsers only run what leads to the loudspeaker. This node gives silence.
    context.createMediaStreamSource(stream).connect(node).connect(context.destination);
    await context.resume();
  };

  open().catch(async (problem) => {
    console.warn("The microphone can't be opened: " + problem.message);
    BeginToHear.isForbidden = problem.name === "NotAllowedError";
    if (isWanted()) _VeloriaLoseMicrophone(ear);
    // Whoever has refused is told so when they tap the microphone again.
    BeginToHear.permission = await navigator.permissions?.query({ name: "microphone" }).catch(() => null);
  });
  return true;
})

EM_JS(bool, IsKeptFromPage, (), { return !!BeginToHear.isForbidden; })

EM_JS(void, EndHearing, (Ear* ear), {
  const closers = BeginToHear.open?.get(ear) ?? [];
  BeginToHear.open?.delete(ear);
  closers.forEach((close) => close());
})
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
