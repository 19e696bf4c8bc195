// The loudspeaker. The browser plays on a thread of its own, which takes blocks of samples out of a queue; the game's
// own thread fills that queue, also between two frames. How long the queue is depends on how long the game has lately
// kept the page busy, so that opening one of its pages leaves no gap.
//
// A browser allows sound only after a touch. It ends the sound during a call, and may forget to go on with it. So a
// sound that stands still is started as soon as the browser tells of a change, and otherwise by the next touch.

// `makeBlock` gives the next samples of all channels; `length` is how many there are for each.
Module['openSpeaker'] = (makeBlock, rate, channels, length) => {
  const leastBlocks = 4, mostBlocks = 24;

  // Runs on the browser's thread for sound.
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

  let context, node;
  let queued = 0, longest = 0.1, fedAt = 0;
  const isPlaying = () => !!node && context.state === 'running';

  // Fills the queue, and tells whether anything can be heard.
  const feed = () => {
    if (!isPlaying()) return false;
    const now = performance.now();
    const gap = Math.min(1, (now - fedAt) / 1000);
    fedAt = now;
    // Forgets a long gap within a minute or two.
    longest = Math.max(gap, longest * Math.exp(-gap / 60));
    const wanted = Math.min(mostBlocks, Math.max(leastBlocks, Math.ceil(longest * 1.5 * rate / length) + 1));
    for (; queued < wanted; ++queued) {
      const samples = makeBlock();
      node.port.postMessage(samples, [samples.buffer]);
    }
    return true;
  };

  const wake = () => {
    if (!context) return;
    if (document.hidden) {
      context.suspend();
    } else if (context.state !== 'running') {
      fedAt = performance.now();
      context.resume().catch(() => {});
    }
  };
  const signs = ['touchend', 'mousedown', 'keydown'];
  for (const sign of signs) window.addEventListener(sign, wake, true);
  document.addEventListener('visibilitychange', wake);
  const close = () => {
    for (const sign of signs) window.removeEventListener(sign, wake, true);
    document.removeEventListener('visibilitychange', wake);
    context?.close();
  };

  const script = URL.createObjectURL(new Blob([`(${player})()`], { type: 'text/javascript' }));
  // Opening the speaker takes long, and the menu shall not wait for that.
  Module.isUncovered.then(() => {
    context = new AudioContext({ sampleRate: rate, latencyHint: 'interactive' });
    context.onstatechange = wake;
    return context.audioWorklet.addModule(script);
  }).then(() => {
    URL.revokeObjectURL(script);
    const shape = { numberOfInputs: 0, outputChannelCount: [channels] };
    node = new AudioWorkletNode(context, 'veloria-speaker', shape);
    node.port.onmessage = ({ data }) => {
      queued -= data;
      feed();
    };
    node.connect(context.destination);
    feed();
  }).catch((problem) => console.warn('The page plays no sound:', problem));

  return { feed, close };
};
