// Hears the player. The browser may first ask them for their permission.
{
  const closers = new Map();
  let permission = null;

  // Runs on the browser's thread for sound, and collects samples into blocks.
  const collector = () => {
    registerProcessor('veloria-microphone', class extends AudioWorkletProcessor {
      constructor({ processorOptions }) {
        super();
        this.block = new Float32Array(processorOptions.blockLength);
        this.length = 0;
      }
      process([[heard]]) {
        for (const sample of heard ?? []) {
          this.block[this.length++] = sample;
          if (this.length < this.block.length) continue;
          this.port.postMessage(this.block);
          this.length = 0;
        }
        return true;
      }
    });
  };

  const microphone = Module['microphone'] = {
    isForbidden: false,

    // `id` is the number by which the game knows this microphone. `onBlock` gets each block of samples, and `onLost` is
    // called if there is no microphone any more, or if the page may not use it. Gives false if that is sure already.
    open(id, rate, blockLength, onBlock, onLost) {
      const devices = navigator.mediaDevices;
      if (!devices || permission?.state === 'denied') return false;
      const own = [];
      closers.set(id, own);
      const isWanted = () => closers.get(id) === own;

      const listen = async () => {
        const stream = await devices.getUserMedia({
          audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true } });
        const close = () => stream.getTracks().forEach((track) => track.stop());
        if (!isWanted()) return close();
        own.push(close);
        stream.getTracks()[0].onended = () => {
          if (isWanted()) onLost();
        };

        const context = new AudioContext({ sampleRate: rate });
        // A phone call silences the microphone, too, and the browser may forget to go on afterwards.
        const wake = () => {
          if (context.state !== 'running') context.resume().catch(() => {});
        };
        context.onstatechange = wake;
        window.addEventListener('touchend', wake, true);
        own.push(() => {
          window.removeEventListener('touchend', wake, true);
          context.close();
        });
        const script = URL.createObjectURL(new Blob([`(${collector})()`], { type: 'text/javascript' }));
        await context.audioWorklet.addModule(script);
        URL.revokeObjectURL(script);
        if (!isWanted()) return;
        const node = new AudioWorkletNode(context, 'veloria-microphone', { processorOptions: { blockLength } });
        node.port.onmessage = ({ data }) => {
          if (isWanted()) onBlock(data);
        };
        // Browsers only run what leads to the loudspeaker. This node gives silence.
        context.createMediaStreamSource(stream).connect(node).connect(context.destination);
        await context.resume();
      };

      listen().catch(async (problem) => {
        console.warn(`The microphone can't be opened: ${problem.message}`);
        microphone.isForbidden = problem.name === 'NotAllowedError';
        if (isWanted()) onLost();
        // Whoever has refused is told so when they tap the microphone again.
        permission = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
      });
      return true;
    },

    close(id) {
      const own = closers.get(id) ?? [];
      closers.delete(id);
      own.forEach((close) => close());
    },
  };
}
