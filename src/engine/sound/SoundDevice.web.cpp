#include "engine/sound/SoundDevice.h"

#include <emscripten/em_js.h>

#include <vector>

// A function that makes the next samples, and tells where they lie.
using FillBlock = const float* (*)(void* device);

// The loudspeaker. The browser plays on a thread of its own, which takes blocks of samples out of a queue; the game's
// own thread fills that queue, also between two frames. How long the queue is depends on how long the game has lately
// kept the page busy, so that opening one of its pages leaves no gap.
//
// A browser allows sound only after a touch. It ends the sound during a call, and may forget to go on with it. So a
// sound that stands still is started as soon as the browser tells of a change, and otherwise by the next touch.
// clang-format off
EM_JS(void, veloriaOpenSpeaker, (void* device, FillBlock fill, int rate, int channels, int block), {
  const leastBlocks = 4, mostBlocks = 24;
  const player = () => {
    registerProcessor('veloria-speaker', class extends AudioWorkletProcessor {
      constructor() {
        super();
        this.blocks = [];
        this.next = 0;
        this.last = [0, 0];
        this.share = 0;
        this.taken = 0;
        this.port.onmessage = ({ data }) => this.blocks.push(data);
      }
      process(inputs, [out]) {
        for (let i = 0; i < out[0].length; ++i) {
          const samples = this.blocks[0];
          if (samples) {
            for (let c = 0; c < out.length; ++c) this.last[c] = samples[this.next++];
            if (this.next === samples.length) {
              this.blocks.shift();
              this.next = 0;
              ++this.taken;
            }
          }
          // If the game is too late after all, its sound fades out and in again, since a wave that breaks off cracks.
          this.share = Math.min(1, Math.max(0, this.share + (samples ? 1 : -1) / 256));
          for (let c = 0; c < out.length; ++c) out[c][i] = this.last[c] * this.share;
        }
        if (this.taken > 0) this.port.postMessage(this.taken);
        this.taken = 0;
        return true;
      }
    });
  };
  const speaker = Module['speaker'] = { isReady: false, queued: 0, longest: 0.1, fedAt: 0 };
  let context;
  speaker.feed = () => {
    if (!speaker.isReady || context.state !== 'running') return;
    const now = performance.now();
    const gap = Math.min(1, (now - speaker.fedAt) / 1000);
    speaker.fedAt = now;
    // Forgets a long gap within a minute or two.
    speaker.longest = Math.max(gap, speaker.longest * Math.exp(-gap / 60));
    const wanted = Math.min(mostBlocks, Math.max(leastBlocks, Math.ceil(speaker.longest * 1.5 * rate / block) + 1));
    for (; speaker.queued < wanted; ++speaker.queued) {
      const from = wasmTable.get(fill)(device) >> 2;
      const samples = HEAPF32.slice(from, from + block * channels);
      speaker.node.port.postMessage(samples, [samples.buffer]);
    }
  };
  const wake = () => {
    if (!context) return;
    if (document.hidden) {
      context.suspend();
    } else if (context.state !== 'running') {
      speaker.fedAt = performance.now();
      context.resume().catch(() => {});
    }
  };
  const signs = ['touchend', 'mousedown', 'keydown'];
  for (const sign of signs) window.addEventListener(sign, wake, true);
  document.addEventListener('visibilitychange', wake);
  speaker.close = () => {
    for (const sign of signs) window.removeEventListener(sign, wake, true);
    document.removeEventListener('visibilitychange', wake);
    context?.close();
  };
  const script = URL.createObjectURL(new Blob(['(' + player + ')()'], { type: 'text/javascript' }));
  // Opening the speaker takes long, and the menu shall not wait for that.
  Module['isUncovered'].then(() => {
    context = speaker.context = new AudioContext({ sampleRate: rate, latencyHint: 'interactive' });
    context.onstatechange = wake;
    return context.audioWorklet.addModule(script);
  }).then(() => {
    URL.revokeObjectURL(script);
    const shape = { numberOfInputs: 0, outputChannelCount: [channels] };
    speaker.node = new AudioWorkletNode(context, 'veloria-speaker', shape);
    speaker.node.port.onmessage = ({ data }) => {
      speaker.queued -= data;
      speaker.feed();
    };
    speaker.node.connect(context.destination);
    speaker.isReady = true;
    speaker.feed();
  }).catch((problem) => console.warn('The page plays no sound:', problem));
});

EM_JS(bool, veloriaFeedSpeaker, (), {
  const speaker = Module['speaker'];
  speaker.feed();
  return speaker.isReady && speaker.context.state === 'running';
});

EM_JS(void, veloriaCloseSpeaker, (), {
  Module['speaker'].close();
});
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
    return block.data();
  }
};

SoundDevice::SoundDevice() = default;
SoundDevice::~SoundDevice() { Close(); }

bool SoundDevice::Open(const Wish& wish) {
  Close();
  if (wish.isMicrophone) return false;
  constexpr int blockLength = 512;
  inside_ = std::make_unique<Inside>(wish, std::vector<float>(std::size_t{blockLength} * wish.channels));
  veloriaOpenSpeaker(inside_.get(), Inside::Fill, wish.rate, wish.channels, blockLength);
  return true;
}

void SoundDevice::Close() {
  if (inside_) veloriaCloseSpeaker();
  inside_.reset();
}

bool SoundDevice::IsOpen() const { return inside_ && inside_->isPlaying; }

void SoundDevice::KeepOpen() {
  if (inside_) inside_->isPlaying = veloriaFeedSpeaker();
}

bool SoundDevice::IsGone() const { return false; }

}  // namespace veloria
