// What the page tells the game before it starts. Emscripten's script reads this object.
var Module = {
  canvas: document.getElementById('canvas'),
  arguments: ['--data', '/data'],
  preRun: [],
};
