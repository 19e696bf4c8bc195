// Runs before the game's own code, in a browser as well as under Node.js: opens the folder with the player's data.
// The browser keeps this folder in its IndexedDB, which is written as soon as the game has closed a changed file.
Module['preRun'] = [].concat(Module['preRun'] || [], () => {
  if (ENVIRONMENT_IS_NODE) {
    Object.assign(ENV, process.env);
    return;
  }
  FS.mkdir('/data');
  FS.mount(IDBFS, { autoPersist: true }, '/data');
  addRunDependency('data');
  FS.syncfs(true, (problem) => {
    if (problem) console.warn("The player's data can't be read", problem);
    removeRunDependency('data');
  });
});
