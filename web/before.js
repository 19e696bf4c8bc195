// What the page does with the game's files. Its first calls come before the program is there.

// Opens the folder with the player's data. The browser keeps this folder in its IndexedDB, which is written as soon as
// the game has closed a changed file.
Module['open'] = () => {
  // Emscripten looks whether a file's content lies in the program's memory.
  HEAP8 = new Int8Array();
  keepAtOnce();
  FS.mkdir('/data');
  FS.mount(IDBFS, { autoPersist: true }, '/data');
  addRunDependency('data');
  FS.syncfs(true, (problem) => {
    if (problem) console.warn("The player's data can't be read", problem);
    removeRunDependency('data');
  });
};

// Hands changed files over to the browser in the same moment, so that they are kept even if the page is closed right
// afterwards. Emscripten would first ask for all files that are kept there, which takes a slow phone some seconds. But
// only one window of the game is open, and it knows them.
function keepAtOnce() {
  const { getRemoteSet, reconcile } = IDBFS;
  let kept = null;
  IDBFS.getRemoteSet = (mount, onSet) => kept ? onSet(null, kept) : getRemoteSet(mount, onSet);
  IDBFS.reconcile = (from, to, onDone) => {
    const db = from.db || to.db;
    const forget = () => {
      kept = null;
      delete IDBFS.dbs[db.name];
    };
    const end = (problem) => {
      if (problem) {
        console.warn("The player's data aren't kept", problem);
        forget();
      } else {
        kept = { type: 'remote', db, entries: from.entries };
      }
      onDone(problem);
    };
    // Phones may close the store of a page that sleeps. The next change opens it again.
    db.onclose = forget;
    try {
      reconcile(from, to, end);
    } catch (problem) {
      end(problem);
    }
  };
}

// Gives the game the files of a bundle, which web/bundles has packed. They aren't copied, but stay where they are.
Module['unpack'] = (bundle) => {
  const length = new DataView(bundle).getUint32(0, true);
  const list = JSON.parse(new TextDecoder().decode(new Uint8Array(bundle, 4, length)));
  let start = 4 + length, last, folder;
  for (const [path, size] of list) {
    const slash = path.lastIndexOf('/');
    if (last !== (last = path.slice(0, slash))) folder = FS.lookupPath(FS.createPath('/', last)).node;
    const name = path.slice(slash + 1);
    const file = folder.contents[name] ?? MEMFS.createNode(folder, name, 0o100666, 0);
    file.contents = new Uint8Array(bundle, start, size);
    file.usedBytes = size;
    start += size;
  }
};

// Like ./play, the page tells only of what goes wrong.
Module['preRun'] = () => ENV.VELORIA_LOG = 'warning';

// Writes all data of the player that the browser doesn't keep yet.
Module['keep'] = () => new Promise((onKept) => FS.syncfs(false, onKept));

// Passes on a link that was opened in another window. The game looks for such links in this file.
Module['hear'] = (link) => FS.writeFile('/data/links', link + '\n', { flags: 'a' });
