// Sends the game's HTTP requests.
{
  const running = new Map();

  // Sends a request and receives its reply. `id` is the number by which the game knows the request. `extend` gives the
  // place for the next bytes of the reply, and `end` gets its status, 0 if there is none. Only downloads have a
  // `stallTimeout`.
  const begin = (id, address, options, timeout, stallTimeout, extend, end) => {
    const control = new AbortController();
    running.set(id, control);
    const isWanted = () => running.get(id) === control;

    let isLate = false;
    let alarm;
    const expectWithin = (time) => {
      clearTimeout(alarm);
      alarm = setTimeout(() => {
        isLate = true;
        control.abort();
      }, time);
    };
    const finish = (status, sent, text) => {
      clearTimeout(alarm);
      if (!isWanted()) return;
      running.delete(id);
      end(status, isLate, sent, text);
    };

    const receive = async () => {
      expectWithin(timeout);
      const reply = await fetch(address, { signal: control.signal, cache: 'no-store', ...options });
      const sent = Number(reply.headers.get('Content-Length') ?? -1);
      const total = reply.headers.get('Content-Encoding') ? -1 : sent;
      if (stallTimeout > 0 && !reply.ok) {
        control.abort();
      } else if (reply.body) {
        const reader = reply.body.getReader();
        for (;;) {
          if (stallTimeout > 0) expectWithin(stallTimeout);
          const part = await reader.read();
          if (part.done) break;
          if (!isWanted()) return;
          const place = extend(part.value.length, total);
          if (!place) throw new Error('the reply is too long');
          HEAPU8.set(part.value, place);
        }
      }
      finish(reply.status, sent, reply.headers.get('Content-Type') ?? '');
    };
    receive().catch((problem) => {
      control.abort();
      finish(0, -1, isLate ? '' : String(problem.message));
    });
  };

  const cancel = (id) => {
    const control = running.get(id);
    running.delete(id);
    control.abort();
  };

  Module['requests'] = { begin, cancel };
}
