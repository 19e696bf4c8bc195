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

// Gives the game the files of a bundle, which web/bundles has packed. They aren't copied, but stay where they are.
Module['unpack'] = (bundle) => {
  const length = new DataView(bundle).getUint32(0, true);
  const list = JSON.parse(new TextDecoder().decode(new Uint8Array(bundle, 4, length)));
  let start = 4 + length;
  for (const [path, size] of list) {
    FS.createPath('/', path.slice(0, path.lastIndexOf('/')));
    FS.writeFile('/' + path, new Uint8Array(bundle, start, size), { canOwn: true });
    start += size;
  }
};

// Writes all data of the player that the browser doesn't keep yet.
Module['keep'] = () => new Promise((onKept) => FS.syncfs(false, onKept));

// Passes on a link that was opened in another window. The game looks for such links in this file.
Module['hear'] = (link) => FS.writeFile('/data/links', link + '\n', { flags: 'a' });
