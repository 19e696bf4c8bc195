// Loads the game and starts it. Until the game shows itself, a cover lies above its canvas: a picture, a bar, and words
// in both languages. `files` lists the versions of all files; web/page writes it here.
const files = {};

const cover = document.getElementById('cover');
const bar = document.getElementById('bar');

// Shows words on the cover, with a key if there is something to do.
function say(fa, en, key, onKey) {
  const [persian, english] = cover.querySelectorAll('p');
  persian.textContent = fa;
  english.textContent = en;
  const button = cover.querySelector('button');
  button.hidden = !key;
  button.textContent = key || '';
  button.onclick = onKey;
  bar.hidden = true;
  cover.hidden = false;
  cover.style.opacity = 1;
}

const again = 'دوباره · Try again';

function fail(problem) {
  console.error(problem);
  say('بازی کامل دریافت نشد. اینترنت خود را بررسی کنید.', "The game couldn't be loaded. Please check your connection.",
      again, () => location.reload());
}

// --- Files ---

// The files that the game needs before its first picture, by their share of the work until then.
const needed = { script: 0, program: 0, first: 0 };

function showProgress() {
  const parts = Object.entries(needed);
  const whole = parts.reduce((sum, [name]) => sum + files[name].size, 0);
  const here = parts.reduce((sum, [, size]) => sum + size, 0);
  // The rest of the bar belongs to the game's own start.
  bar.firstChild.style.transform = `scaleX(${Math.min(here / whole, 1) * 0.85})`;
}

// The browser keeps nothing by itself from a host whose certificate it doesn't know, but this store it allows.
const store = self.caches ? caches.open('veloria').catch(() => null) : Promise.resolve(null);

function count(name, answer) {
  if (!(name in needed)) return answer.body;
  return answer.body.pipeThrough(new TransformStream({
    transform(piece, rest) {
      needed[name] += piece.length;
      showProgress();
      rest.enqueue(piece);
    }
  }));
}

async function load(name) {
  const { address, size } = files[name];
  const kept = await store;
  const old = await kept?.match(address);
  if (old) {
    if (name in needed) needed[name] = size;
    return old;
  }
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  const copy = answer.clone();
  const counted = new Response(count(name, copy), { headers: { 'Content-Type': copy.headers.get('Content-Type') } });
  if (kept) {
    kept.put(address, counted).catch((problem) => console.warn(`${address} isn't kept`, problem));
  } else {
    counted.arrayBuffer();
  }
  return answer;
}

async function loadBundle(name) {
  const answer = await load(name);
  performance.mark(name);
  const bytes = await answer.arrayBuffer();
  performance.mark(name + ' here');
  return bytes;
}

async function forgetOldVersions() {
  const kept = await store;
  const present = new Set(Object.values(files).map(({ address }) => new URL(address, location.href).href));
  for (const request of await kept?.keys() ?? []) {
    if (!present.has(request.url)) kept.delete(request);
  }
}

// --- The game ---

// What the page tells the game before it starts. Emscripten's script reads this object.
var Module = {
  canvas: document.getElementById('canvas'),
  arguments: ['--data', '/data'],
  preRun: [],
};

async function start() {
  // Everything is loaded side by side, and the program is compiled while it comes.
  const program = load('program').then((answer) => WebAssembly.compileStreaming(answer));
  const first = loadBundle('first');
  const script = load('script').then((answer) => answer.blob());
  Module.instantiateWasm = (imports, onDone) => {
    program.then((module) => WebAssembly.instantiate(module, imports).then((made) => onDone(made, module))).catch(fail);
    return {};
  };
  Module.preRun.push(() => {
    addRunDependency('first');
    first.then((bundle) => {
      Module.unpack(bundle);
      removeRunDependency('first');
    }).catch(fail);
  });
  const element = document.createElement('script');
  element.src = URL.createObjectURL(await script);
  const isRead = new Promise((onRead) => element.onload = onRead);
  document.body.append(element);
  await Promise.all([program, first, isRead]);
  // The game starts now, and the network has nothing else to do.
  for (const name of ['drawings', 'sounds']) Module.unpack(await loadBundle(name));
  forgetOldVersions();
}

// The game calls this function when its first picture is ready.
Module.onFirstPicture = () => {
  performance.mark('picture');
  cover.style.opacity = 0;
  setTimeout(() => cover.hidden = true, 300);
};

// The game's window gets this same context later. A frame is drawn as a whole before it comes to the canvas, which
// therefore needs no further buffers of its own.
function canPlay() {
  const wish = { alpha: false, antialias: false, depth: false, stencil: false };
  return self.WebAssembly?.Exception && Module.canvas.getContext('webgl2', wish);
}

start().catch(fail);
if (!canPlay()) {
  say('این مرورگر نمی‌تواند ولوریا را نشان دهد. آن را به‌روز کنید، یا این صفحه را در مرورگر دیگری باز کنید.',
      "This browser can't show Veloria. Please update it, or open this page in another one.",
      again, () => location.reload());
}
