// What the page does with the game's files. Its first calls come before the program is there.

// Puts the player's files, which web/keep.js has read, into their folder. From then on, each change is kept.
function openData() {
  FS.mkdir('/data');
  for (const [path, { mode, contents, timestamp }] of Module['kept']) {
    const isFolder = FS.isDir(mode);
    FS.mkdirTree(isFolder ? path : path.slice(0, path.lastIndexOf('/')));
    if (!isFolder) FS.writeFile(path, contents, { canOwn: true });
    FS.chmod(path, mode);
    FS.utime(path, timestamp, timestamp);
  }
  Object.assign(FS.trackingDelegate, {
    onMakeDirectory: noteChange,
    onDeletePath: noteChange,
    onMovePath: (from, to) => [from, to].forEach(noteChange),
    onOpenFile: (path, flags) => {
      const readingAlone = 0, kinds = 3;
      if ((flags & kinds) !== readingAlone) noteChange(path);
    },
    onWriteToFile: noteChange,
  });
}

const changed = new Set();

// What the game changes in one go, such as a payment and what was bought with it, is also kept in one go. That happens
// as soon as the game lets the browser go on, so that it holds even if the page is closed right afterwards.
function noteChange(path) {
  if (!path.startsWith('/data/')) return;
  if (changed.size === 0) Promise.resolve().then(keepChanges);
  changed.add(path);
}

function keepChanges() {
  const files = [...changed].map((path) => {
    if (!FS.analyzePath(path).exists) return [path, null];
    const { mode, mtime } = FS.stat(path);
    return [path, { timestamp: mtime, mode, ...(FS.isFile(mode) && { contents: FS.readFile(path) }) }];
  });
  changed.clear();
  if (files.length) keeper.save(files);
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

Module['preRun'] = () => {
  // Like ./play, the page tells only of what goes wrong.
  ENV.VELORIA_LOG = 'warning';
  openData();
};

// Waits until the browser has kept all changes, or has refused them.
Module['keep'] = () => {
  keepChanges();
  return keeper.saving;
};

Module['isKept'] = () => !keeper.isRefused;

// Passes on a link that was opened in another window. The game looks for such links in this file.
Module['hear'] = (link) => FS.writeFile('/data/links', link + '\n', { flags: 'a' });
