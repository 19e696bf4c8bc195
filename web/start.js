// Starts the game.

// Phones with three pixels for each point would need twice the memory of two, and hardly anybody sees the difference.
const { get: ratio } = Object.getOwnPropertyDescriptor(window, 'devicePixelRatio');
Object.defineProperty(window, 'devicePixelRatio', { get: () => Math.min(ratio.call(window), 2) });

// What the page tells the game before it starts. Emscripten's script reads this object.
var Module = {
  canvas: document.getElementById('canvas'),
  // The services that the game asks are those that have handed out this page.
  arguments: ['--data', '/data', '--services', location.origin + '/config', ...(link ? ['--link', link] : [])],
  // Each line of the game's log names its level.
  printErr: (line) => console[/^[\d:.]+ warning /.test(line) ? 'warn' : 'error'](line),
  onEnd,
  door,
  load: loadPatiently,
  // Where the browser finds a film of the game.
  addressOf: (path) => files[path]?.address,
};

// The game calls `Module.uncover` as soon as there is something to see. What takes long, but isn't seen, comes later.
Module.isUncovered = new Promise((onUncovered) => Module.uncover = () => {
  // Whoever taps while the cover fades means the game.
  cover.style = 'opacity: 0; pointer-events: none';
  setTimeout(() => {
    cover.hidden = true;
    onUncovered();
  }, 300);
  if (link) history.replaceState(history.state, '', location.pathname);
});

function refuse() {
  say('این مرورگر نمی‌تواند ولوریا را نشان دهد. آن را به‌روز کنید، یا این صفحه را در مرورگر دیگری باز کنید.',
      "This browser can't show Veloria. Please update it, or open this page in another one.");
}

// Gets ready to draw, which may take a while, as soon as the cover is seen. The game's window gets this same context
// later. A frame is drawn as a whole before it comes to the canvas, which therefore needs no further buffers of its own.
async function prepareGraphics() {
  await new Promise((onSeen) => requestAnimationFrame(() => setTimeout(onSeen)));
  const graphics = Module.canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false, stencil: false });
  // Some phones forget to give lost graphics back. The game then begins anew, where it stood.
  Module.canvas.addEventListener('webglcontextlost', () => {
    let seconds = 0;
    const watch = setInterval(() => {
      if (!graphics.isContextLost()) return clearInterval(watch);
      if (!document.hidden && ++seconds === 5) reload();
    }, 1000);
  });
  return graphics;
}

// Whatever ends the program leaves a picture that nobody can touch.
addEventListener('error', ({ error }) => {
  if (!(error instanceof WebAssembly.RuntimeError)) return;
  say('بازی از کار افتاد. هر چه داشتید سر جایش است.', 'The game has stopped. Everything you had is still there.',
      'ادامه · Go on', reload);
});

async function start() {
  // Everything is loaded side by side, and the program is compiled while it comes.
  const program = load('program').then((answer) => WebAssembly.compileStreaming(answer));
  const first = load('first').then((answer) => answer.arrayBuffer());
  const script = load('script').then((answer) => answer.blob());
  Module.instantiateWasm = (imports, onDone) => {
    program.then((module) => WebAssembly.instantiate(module, imports).then((made) => onDone(made, module))).catch(fail);
    // The files get their places while the program is still coming.
    addRunDependency('files');
    Promise.all([readAll(), first]).then(([kept, bundle]) => {
      Module.kept = kept;
      Module.unpack(bundle);
      removeRunDependency('files');
    }).catch(fail);
    return {};
  };
  const element = document.createElement('script');
  element.src = URL.createObjectURL(await script);
  if (!await prepareGraphics()) return refuse();
  document.body.append(element);
  Module.isUncovered.then(keepLong).catch(console.warn);
  await Promise.all([program, first]);
  // The network has nothing else to do now. But the game doesn't draw anything of this before the menu stands.
  for (const bundle of ['drawings', 'sounds'].map(loadPatiently)) {
    await Module.isUncovered;
    Module.unpack(await bundle);
  }
  tidy().catch((problem) => console.warn('The page needs a network', problem));
}

if (!isPlaying) {
  offerBack();
} else if (self.WebAssembly?.Exception && self.WebGL2RenderingContext) {
  start().catch(fail);
} else {
  refuse();
}
