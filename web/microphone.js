// Hears the player. The browser may first ask them for their permission.
{
  const ends = new Map();  // by the number of each microphone, what ends it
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
      const end = new AbortController();
      ends.set(id, end);

      const listen = async () => {
        const stream = await devices.getUserMedia({
          audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true } });
        const context = openSound({ sampleRate: rate });
        const close = () => {
          stream.getTracks().forEach((track) => track.stop());
          context.close();
        };
        if (end.signal.aborted) return close();
        end.signal.onabort = close;
        stream.getTracks()[0].onended = () => end.signal.aborted || onLost();
        const script = URL.createObjectURL(new Blob([`(${collector})()`], { type: 'text/javascript' }));
        await context.audioWorklet.addModule(script);
        URL.revokeObjectURL(script);
        if (end.signal.aborted) return;
        const node = new AudioWorkletNode(context, 'veloria-microphone', { processorOptions: { blockLength } });
        node.port.onmessage = ({ data }) => end.signal.aborted || onBlock(data);
        // Browsers only run what leads to the loudspeaker. This node gives silence.
        context.createMediaStreamSource(stream).connect(node).connect(context.destination);
        await context.resume();
      };

      listen().catch(async (problem) => {
        console.warn(`The microphone can't be opened: ${problem.message}`);
        microphone.isForbidden = problem.name === 'NotAllowedError';
        if (!end.signal.aborted) onLost();
        // Whoever has refused is told so when they tap the microphone again.
        permission = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
      });
      return true;
    },

    close(id) {
      ends.get(id)?.abort();
      ends.delete(id);
    },
  };
}
