// The loudspeaker. The browser plays blocks of samples on a thread of its own, each from the moment at which the last one
// ends. The game's own thread prepares them, also between two frames. How many wait depends on how long the game has
// lately kept the page busy, so that opening one of its pages leaves no gap.

// Opens what the browser needs for sounds, also for those that a microphone hears. A browser allows them only after a
// touch. It ends them during a call, and may forget to go on. So a sound that stands still is started as soon as the
// browser tells of a change, and otherwise by the next touch.
const openSound = (options, restsUnseen) => {
  const context = new AudioContext(options);
  const end = new AbortController();
  const wake = () => {
    if (context.state === 'closed') return end.abort();
    if (document.hidden && restsUnseen) return context.suspend();
    if (context.state !== 'running') context.resume().catch(() => {});
  };
  context.onstatechange = wake;
  for (const sign of ['touchend', 'mousedown', 'keydown', 'visibilitychange']) {
    window.addEventListener(sign, wake, { capture: true, signal: end.signal });
  }
  return context;
};

// `makeBlock` gives the next samples of all channels; `length` is how many there are for each.
Module['openSpeaker'] = (makeBlock, rate, channels, length) => {
  const leastBlocks = 4, mostBlocks = 24;

  let context;
  let end = 0;  // the sample at which the last block ends, counted since the speaker was opened
  let longest = 0.1, fedAt = 0;  // seconds of the sound's own clock, which rests together with it

  const play = (samples) => {
    const block = context.createBuffer(channels, length, rate);
    for (let c = 0; c < channels; ++c) block.getChannelData(c).forEach((_, i, own) => own[i] = samples[i * channels + c]);
    const source = context.createBufferSource();
    source.buffer = block;
    source.onended = feed;
    source.connect(context.destination);
    source.start(end / rate);
    end += length;
  };

  // Prepares what comes next, and tells whether anything can be heard.
  const feed = () => {
    if (context?.state !== 'running') return false;
    const gap = Math.min(1, context.currentTime - fedAt);
    fedAt = context.currentTime;
    // Forgets a long gap within a minute or two.
    longest = Math.max(gap, longest * Math.exp(-gap / 60));
    const wanted = Math.min(mostBlocks, Math.max(leastBlocks, Math.ceil(longest * 1.5 * rate / length) + 1));
    const present = Math.ceil(context.currentTime * rate);
    if (end < present) end = present + length;
    while (end < present + wanted * length) play(makeBlock());
    return true;
  };

  // Opening the speaker takes long, and the menu shall not wait for that.
  Module.isUncovered.then(() => {
    context = openSound({ sampleRate: rate, latencyHint: 'interactive' }, true);
    feed();
  }).catch((problem) => console.warn('The page plays no sound:', problem));

  return { feed, close: () => context?.close() };
};
