// Whoever is in the same network can read a page that comes by http://, and all that it says. So such a page talks to its
// host by TLS inside WebSockets: requests and links go on as on a secure page. This keeps out whoever listens, but not
// somebody who changes the page on its way.

const tunnels = new Map();  // by the numbers that the program web/tls.c gives them

async function prepareTls() {
  let memory = null;
  const at = (place, size) => new Uint8Array(memory.buffer, place, size);
  const env = {
    FillByChance: (to, size) => crypto.getRandomValues(at(to, size)),
    Send: (tunnel, from, size) => tunnels.get(tunnel).pass(at(from, size)),
    Receive: (tunnel, to, size) => tunnels.get(tunnel).fill(at(to, size)),
    emscripten_notify_memory_growth: () => {},
  };
  const { instance: { exports } } = await WebAssembly.instantiate(await loadPatiently('tls'), { env });
  memory = exports.memory;
  exports._initialize();
  return { ...exports, piece: () => at(exports.piece.value, 16384) };
}

// A connection to the host that nobody can read.
class Tunnel {
  constructor(tls) {
    this.tls = tls;
    this.number = tls.Begin();
    tunnels.set(this.number, this);
    this.encrypted = this.unsent = new Uint8Array();
    this.heard = new Reader(new ReadableStream({ start: (control) => this.control = control }));
    // Firefox makes an address wait that has failed before, so each tunnel has one of its own.
    this.socket = new RealSocket(`ws://${location.host}/tls/${Math.random()}`);
    this.socket.binaryType = 'arraybuffer';
    this.socket.onopen = () => this.work();
    this.socket.onmessage = ({ data }) => {
      this.encrypted = join(this.encrypted, new Uint8Array(data));
      this.work();
    };
    this.socket.onclose = () => this.close();
  }

  // Reads and writes as much as there is.
  work() {
    if (!this.isThere) return;
    let count;
    while ((count = this.tls.Read(this.number)) > 0) this.control.enqueue(this.tls.piece().slice(0, count));
    while (count === 0 && this.unsent.length > 0) {
      const piece = this.tls.piece();
      const part = this.unsent.subarray(0, piece.length);
      piece.set(part);
      const written = this.tls.Write(this.number, part.length);
      if (written === 0) return;  // the host's greeting is still to come
      this.unsent = this.unsent.subarray(Math.max(written, 0));
      count = Math.min(written, 0);
    }
    if (count < 0) this.close();
  }

  // The program takes what has come, and passes on what it has encrypted.
  fill(place) {
    const taken = this.encrypted.subarray(0, place.length);
    place.set(taken);
    this.encrypted = this.encrypted.subarray(taken.length);
    return taken.length;
  }

  pass(bytes) {
    this.socket.send(bytes.slice());
    return bytes.length;
  }

  write(bytes) {
    this.unsent = join(this.unsent, bytes);
    if (this.socket.readyState === 1) this.work();
  }

  // Begins an HTTP request. Each byte of the headers is one letter.
  ask(method, address, headers) {
    const { pathname, search } = new URL(address);
    const lines = [`${method} ${pathname}${search} HTTP/1.1`, `Host: ${location.host}`];
    for (const [name, value] of new Headers(headers)) lines.push(`${name}: ${value}`);
    this.write(Uint8Array.from(lines.join('\r\n') + '\r\n\r\n', (letter) => letter.charCodeAt()));
  }

  // The program may give the number of a closed tunnel to another one.
  get isThere() { return tunnels.get(this.number) === this; }
  get waiting() { return this.unsent.length + this.socket.bufferedAmount; }

  close() {
    if (!this.isThere) return;
    tunnels.delete(this.number);
    this.tls.End(this.number);
    this.socket.close();
    this.control.close();
  }
}

// Tunnels whose last request is answered, with the time of that. The host closes them after a while.
const idle = [];
const longestIdle = 10000;

function takeIdle() {
  while (idle.length > 0) {
    const { tunnel, since } = idle.pop();
    if (Date.now() - since < longestIdle && tunnel.isThere) return tunnel;
    tunnel.close();
  }
  return null;
}

// What the game takes for `fetch`.
async function fetchByTls(address, { method = 'GET', headers, body = '', signal } = {}) {
  const tunnel = takeIdle() ?? new Tunnel(await tls);
  const cancel = () => tunnel.close();
  signal?.addEventListener('abort', cancel);
  const content = typeof body === 'string' ? new TextEncoder().encode(body) : body;
  tunnel.ask(method, address, { ...Object.fromEntries(new Headers(headers)), 'Content-Length': content.length });
  tunnel.write(content);
  const [first, ...lines] = (await tunnel.heard.takeHead()).trimEnd().split('\r\n');
  const told = new Headers(lines.map((line) => line.split(/: ?(.*)/, 2)));
  let left = Number(told.get('Content-Length'));
  const answer = new ReadableStream({
    async pull(control) {
      if (left > 0) {
        const piece = await tunnel.heard.takeSome(left);
        left -= piece.length;
        return control.enqueue(piece);
      }
      control.close();
      signal?.removeEventListener('abort', cancel);
      told.get('Connection') === 'close' ? tunnel.close() : idle.push({ tunnel, since: Date.now() });
    },
    cancel,
  });
  return new Response(answer, { status: first.split(' ')[1], headers: told });
}

// What the game takes for a WebSocket.
class TlsSocket extends RequestSocket {
  async open() {
    this.tunnel = new Tunnel(await tls);
    this.control.signal.addEventListener('abort', () => this.tunnel.close());
    this.tunnel.ask('GET', this.address, {
      'Connection': 'Upgrade', 'Upgrade': 'websocket', 'Sec-WebSocket-Version': 13,
      'Sec-WebSocket-Key': 'AAAAAAAAAAAAAAAAAAAAAA==' });
    return this.tunnel.heard;
  }

  async sendAll() {
    this.tunnel.write(this.unsent);
    this.unsent = new Uint8Array();
  }

  get bufferedAmount() { return this.tunnel.waiting; }
}

const tls = !self.isSecureContext && prepareTls();
if (tls) {
  const fetchOpenly = self.fetch.bind(self);
  // The game believes that its page is secure, and asks for https:// addresses. The page's own files are the same for
  // everybody.
  const folder = location.pathname.replace(/[^/]*$/, '');
  self.fetch = (address, options) => {
    const { href, host, pathname } = new URL(address, location.href);
    const isSecret = host === location.host && !pathname.startsWith(folder);
    return isSecret ? fetchByTls(href, options) : fetchOpenly(address, options);
  };
  OpeningSocket = TlsSocket;
}
