// The game's links to its host: WebSockets, or a way round them.

const join = (first, second) => {
  const whole = new Uint8Array(first.length + second.length);
  whole.set(first);
  whole.set(second, first.length);
  return whole;
};

// What the host says, read as so many bytes at a time.
class Reader {
  constructor(stream) {
    this.pieces = stream.getReader();
    this.heard = new Uint8Array();
  }

  // Gives what has come, at most so many bytes, and waits if that is nothing.
  async takeSome(most) {
    while (this.heard.length === 0) {
      const { done, value } = await this.pieces.read();
      if (done) throw new Error('the link is lost');
      this.heard = value;
    }
    const taken = this.heard.slice(0, most);
    this.heard = this.heard.subarray(taken.length);
    return taken;
  }

  async take(count) {
    let taken = new Uint8Array();
    while (taken.length < count) taken = join(taken, await this.takeSome(count - taken.length));
    return taken;
  }

  async takeNumber(size) {
    return (await this.take(size)).reduce((number, byte) => number * 256 + byte, 0);
  }

  // Takes the head of an HTTP answer.
  async takeHead() {
    let head = '';
    while (!head.endsWith('\r\n\r\n')) head += String.fromCharCode(await this.takeNumber(1));
    return head;
  }
}

// Does a WebSocket's work by ordinary requests, for phones that accept a host's own certificate for these alone. What
// the host says comes as one answer that doesn't end, and what the game says goes there piece by piece. Both are the
// same bytes as in a WebSocket.
class RequestSocket {
  constructor(address) {
    this.address = address.replace(/^ws/, 'http');
    this.unsent = new Uint8Array();
    this.pieces = 0;
    this.control = new AbortController();
    this.listen()
      .catch(({ message }) => ({ wasClean: false, code: 1006, reason: message }))
      .then((end) => {
        this.control.abort();
        this.onclose?.(end);
      });
  }

  async ask(options) {
    const answer = await fetch(this.address, {
      method: 'POST', signal: this.control.signal, cache: 'no-store', ...options });
    if (!answer.ok) throw new Error(`the host answers ${answer.status}`);
    return answer;
  }

  async open() {
    const answer = await this.ask({});
    this.name = answer.headers.get('X-Link');
    return new Reader(answer.body);
  }

  async listen() {
    const reader = await this.open();
    await reader.takeHead();
    this.isOpen = true;
    this.onopen?.({});
    let message = new Uint8Array();
    let isText = false;
    for (;;) {
      const [first, length] = await reader.take(2);
      const part = await reader.take(length < 126 ? length : await reader.takeNumber(length === 126 ? 2 : 8));
      const kind = first & 15;
      if (kind === 8) return { wasClean: true, code: 1000, reason: '' };
      if (kind === 9) this.write(10, part);
      if (kind > 2) continue;
      if (kind > 0) isText = kind === 1;
      message = join(message, part);
      if (first < 128) continue;  // the rest of the message follows
      this.onmessage?.({ data: isText ? new TextDecoder().decode(message) : message.buffer });
      message = new Uint8Array();
    }
  }

  write(kind, content) {
    const size = content.length;
    const length = size < 126 ? [size] : [size < 65536 ? 126 : 127];
    for (let byte = size < 126 ? 0 : size < 65536 ? 2 : 8; byte > 0; --byte) {
      length.push(Math.floor(size / 256 ** (byte - 1)) % 256);
    }
    length[0] += 128;
    const mask = [0, 0, 0, 0];  // hides nothing, since everything is encrypted
    const isSending = this.unsent.length > 0;
    this.unsent = join(this.unsent, join([128 + kind, ...length, ...mask], content));
    if (!isSending) this.sendAll().catch(() => this.control.abort());
  }

  // Sends one piece at a time, so that they come in the right order.
  async sendAll() {
    const longest = 256 * 1024;
    while (this.unsent.length > 0) {
      const piece = this.unsent.slice(0, longest);
      await this.ask({ body: piece, headers: { 'X-Link': this.name, 'X-Piece': this.pieces++ } });
      this.unsent = this.unsent.subarray(piece.length);
    }
  }

  get bufferedAmount() { return this.unsent.length; }
  send(data) { typeof data === 'string' ? this.write(1, new TextEncoder().encode(data)) : this.write(2, data); }
  close() {
    // The host ends the link when it has read everything.
    if (this.isOpen) this.write(8, []);
    setTimeout(() => this.control.abort(), this.isOpen ? 3000 : 0);
  }
}

const RealSocket = self.WebSocket;
let OpeningSocket = null;  // the class whose links are known to open here

// What the game takes for a WebSocket.
self.WebSocket = class {
  constructor(address) {
    this.begin(address, OpeningSocket ?? RealSocket ?? RequestSocket);
  }

  begin(address, Kind) {
    this.inner = new Kind(address);
    this.inner.binaryType = 'arraybuffer';
    this.inner.onopen = (event) => {
      OpeningSocket ??= Kind;
      this.onopen?.(event);
    };
    this.inner.onmessage = (event) => this.onmessage?.(event);
    this.inner.onclose = (event) => {
      const isRefused = Kind === RealSocket && !OpeningSocket;
      isRefused ? this.begin(address, RequestSocket) : this.onclose?.(event);
    };
  }

  get bufferedAmount() { return this.inner.bufferedAmount; }
  send(data) { this.inner.send(data); }
  close(...reason) {
    this.inner.onclose = null;
    this.inner.close(...reason);
  }
};
