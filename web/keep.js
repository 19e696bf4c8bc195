// Keeps the player's files in the browser, so that they are there when the game is opened again.

// What lies in a folder was loaded from the host. The game gets it again if it is missing, so such a file may neither
// stop the start nor the keeping of what the player owns.
const isLoaded = (path) => path.lastIndexOf('/') > path.indexOf('/', 1);

class Keeper {
  // An entry is a list of a file's path and what belongs to the file; null if it was deleted.
  constructor() {
    this.own = new Map();  // the player's own files as the game has written them last
    this.unkept = new Map();  // those of them that the browser hasn't confirmed yet
  }

  open() {
    this.database ??= new Promise((onOpen, onRefused) => {
      const request = indexedDB.open(databaseOf(), 21);
      request.onupgradeneeded = () => {
        // Older versions of the page look for changes by this index.
        request.result.createObjectStore('FILE_DATA').createIndex('timestamp', 'timestamp');
        // Somebody may have emptied the browser while the game is running.
        this.unkept = new Map([...this.own, ...this.unkept]);
      };
      request.onsuccess = () => {
        // Phones may close the database of a page that sleeps.
        request.result.onclose = () => this.database = null;
        onOpen(request.result);
      };
      request.onerror = () => onRefused(request.error);
    });
    return this.database;
  }

  // The next call of `open` then tries anew.
  close() {
    this.database?.then((database) => database.close(), () => {});
    this.database = null;
  }

  // Some private windows have no database.
  async isForbidden() {
    try {
      await this.open();
    } catch ({ name }) {
      return ['InvalidStateError', 'ReferenceError', 'SecurityError', 'TypeError'].includes(name);
    }
  }

  // Gives the entries of all files, folders first. The game must not start without them, since it would take the player
  // for a newcomer. So this is tried until it succeeds.
  async read() {
    for (let tries = 1;; ++tries) {
      try {
        const files = await this.readOnce();
        this.own = new Map(files.filter(([path]) => !isLoaded(path)));
        return files;
      } catch (problem) {
        console.warn("The player's files can't be read", problem);
        this.close();
        if (tries > 2 && await this.isForbidden()) {
          this.isMissing = true;
          return [];
        }
        await pause(500);
      }
    }
  }

  async readOnce() {
    const store = (await this.open()).transaction('FILE_DATA').objectStore('FILE_DATA');
    const answer = (request) => new Promise((onAnswer, onProblem) => {
      request.onsuccess = () => onAnswer(request.result);
      request.onerror = (event) => {
        event.preventDefault();  // the others can still be read
        onProblem(request.error);
      };
    });
    const paths = await answer(store.getAllKeys());
    const files = await Promise.all(paths.map((path) => answer(store.get(path)).catch((problem) => {
      if (!isLoaded(path)) throw problem;
      console.warn(`${path} can't be read`, problem);
    })));
    return paths.map((path, place) => [path, files[place]]).filter(([, file]) => file);
  }

  // Keeps changed files. The player's own ones are kept all together or not at all, with those that couldn't be kept
  // before.
  save(entries) {
    const loaded = entries.filter(([path]) => isLoaded(path));
    if (loaded.length) this.write(loaded).catch((problem) => console.warn("What was loaded isn't kept", problem));
    if (loaded.length === entries.length) return;
    for (const [path, file] of entries) {
      if (isLoaded(path)) continue;
      this.unkept.set(path, file);
      file ? this.own.set(path, file) : this.own.delete(path);
    }
    this.saving = this.saveOwn();
  }

  async saveOwn() {
    if (this.isMissing) return;
    clearTimeout(this.later);
    try {
      await this.open();
      const entries = [...this.unkept];
      await this.write(entries);
      for (const [path, file] of entries) {
        if (this.unkept.get(path) === file) this.unkept.delete(path);
      }
      this.isRefused = false;
    } catch (problem) {
      if (!this.isRefused) console.warn("The player's files aren't kept", problem);
      this.isRefused = true;  // the game tells the player
      this.close();
      clearTimeout(this.later);
      this.later = setTimeout(() => this.saving = this.saveOwn(), 1000);
    }
  }

  async write(entries) {
    const transaction = (await this.open()).transaction('FILE_DATA', 'readwrite');
    const isWritten = new Promise((onWritten, onProblem) => {
      transaction.oncomplete = onWritten;
      transaction.onabort = () => onProblem(transaction.error);
    });
    try {
      const store = transaction.objectStore('FILE_DATA');
      for (const [path, file] of entries) file ? store.put(file, path) : store.delete(path);
      // The browser then finishes this even if the page is closed in the same moment.
      transaction.commit?.();
    } catch (problem) {
      console.warn(problem);
      transaction.abort();
    }
    return isWritten;
  }
}

// What one has at each host stays apart.
const databaseOf = () => isFirstHost() ? '/data' : `/data-${host}`;

const keeper = new Keeper();

// The device's id opens the player's account, whose record the services hold. Browsers forget what a page keeps when
// nobody opens it for some time, Safari after a week, but they don't forget a cookie that the services have set.
const devicePath = '/data/device-id';

const askForDevice = (body) => fetch('/device', { method: 'POST', cache: 'no-store', body });

// Gives the id from the cookie, if there is one. A new id would take the cookie's place, so services that don't answer
// are asked again.
async function recallDevice() {
  for (;; await pause(1000)) {
    try {
      const answer = await askForDevice();
      if (answer.ok) return new Uint8Array(await answer.arrayBuffer());
      const isBusy = [408, 429].includes(answer.status) || (answer.status >= 500 && answer.status !== 501);
      if (!isBusy) return new Uint8Array();
    } catch (problem) {
      console.warn("The services don't tell the device's id", problem);
    }
  }
}

// Gives the entries of all files with which the game starts.
async function readAll() {
  const patience = setTimeout(() => say(
    'هنوز به آنچه دارید نرسیده‌ایم. چیزی از دست نرفته است.',
    "What you have hasn't come yet. Nothing is lost.", 'دوباره · Try again', reload), 8000);
  await isSettled;
  const entries = await keeper.read();
  if (!keeper.own.has(devicePath)) {
    const contents = await recallDevice();
    const device = [devicePath, { timestamp: new Date(), mode: 0o100600, contents }];
    if (contents.length) {
      keeper.save([device]);
      entries.push(device);
    }
  }
  clearTimeout(patience);
  if (keeper.isMissing) {
    await new Promise((onPlay) => say(
      'این پنجره چیزی را نگه نمی‌دارد. برای حفظ سکه‌هایتان، بازی را در پنجرهٔ معمولی باز کنید.',
      'This window keeps nothing. Open the game in an ordinary one, and your coins stay yours.', 'بازی · Play', onPlay));
    say('در حال آماده‌سازی', 'Getting ready');
  }
  return entries;
}

// Called when the player has something to lose: renews the cookie, tells the page at http:// that the account is here, and
// lets the browser spare this page when it needs room. Firefox would ask the player, who may not know what it is about.
async function keepLong() {
  const device = keeper.own.get(devicePath);
  if (!device || door.isSecureElsewhere) return;
  await askForDevice(device.contents);
  await fetch(`secure?place=${location.hostname}`);
  if (!navigator.userAgent.includes('Firefox/')) await navigator.storage?.persist?.();
}
