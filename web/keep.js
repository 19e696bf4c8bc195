// Keeps the player's files in the browser, so that they are there when the game is opened again.

// What lies in a folder was loaded from the host. The game gets it again if it is missing, so such a file may neither
// stop the start nor the keeping of what the player owns.
const isLoaded = (path) => /^\/.+\/.+\//.test(path);

// Some private windows have no database. This is how they say so.
const isForbidden = ({ name }) => ['InvalidStateError', 'ReferenceError', 'SecurityError', 'TypeError'].includes(name);

// Keeps what the player owns as one record for each window, under a number that only grows. The window that has begun
// last has the greatest one, so nobody reads what older windows still write. Each loaded file lies under its own path.
class Keeper extends Store {
  constructor() {
    super(isFirstHost() ? '/data' : `/data-${host}`);  // what one has at each host stays apart
    noted(host) || noted(host, 'here');
  }

  // Takes the newest record over to this window, in one step: no other window writes meanwhile. Gives true if the record
  // is also kept under this window's number.
  begin() {
    return this.use('readwrite', (store) => {
      const numbers = IDBKeyRange.upperBound(Infinity);
      store.openCursor(numbers, 'prev').onsuccess = ({ target: { result: newest } }) => {
        this.number = (newest?.key ?? 0) + 1;
        if (newest) store.put(this.own = newest.value, this.number);
      };
    }).then(() => !!this.own, (problem) => {
      if (!this.own) throw problem;  // a full phone keeps nothing, but what it has can be played on
    });
  }

  // Gives the entries of all files: lists of a path and what belongs to the file. The game must not start without them,
  // since it would take the player for a newcomer. So this is tried until it succeeds.
  async read() {
    let tries = 0;
    const files = await insist(async () => {
      if (++tries > 2) this.isMissing = await this.open().then(() => false, isForbidden);
      if (this.isMissing) return [];
      const isTaken = await this.begin();
      const keys = await this.use('readonly', (store) => store.getAllKeys());
      // Nobody needs older records any more. Released pages have kept each of the player's own files by its path.
      const old = keys.filter((key) => !isLoaded(key) && !(key >= this.number));
      if (isTaken) this.use('readwrite', (store) => old.forEach((key) => store.delete(key))).catch(() => {});
      const paths = keys.filter((key) => this.own ? isLoaded(key) : isNaN(key));
      return Promise.all(paths.map(async (path) => [path, await this.readFile(path)]));
    });
    const present = files.filter(([, file]) => file);
    this.own ??= new Map(present.filter(([path]) => !isLoaded(path)));
    return [...new Map([...this.own, ...present])];
  }

  async readFile(path) {
    try {
      return await this.use('readonly', (store) => store.get(path));
    } catch (problem) {
      if (!isLoaded(path)) throw problem;
    }
  }

  // Keeps changed files; null stands for one that was deleted.
  save(entries) {
    const loaded = entries.filter(([path]) => isLoaded(path));
    const change = (store) => loaded.map(([path, file]) => file ? store.put(file, path) : store.delete(path)).pop();
    if (loaded.length) this.use('readwrite', change).catch(() => {});
    if (loaded.length === entries.length) return;
    for (const [path, file] of entries) {
      if (!isLoaded(path)) file ? this.own.set(path, file) : this.own.delete(path);
    }
    this.saving = this.saveOwn();
  }

  async saveOwn(isSecondTry) {
    if (this.isMissing) return;
    clearTimeout(this.later);
    try {
      let newer;
      await this.use('readwrite', (store) => {
        newer = store.count(IDBKeyRange.bound(this.number, Infinity, true));
        return store.put(this.own, this.number);
      });
      this.isRefused = false;
      if (newer.result) lose();  // this window has slept, and heard nothing of the other one
    } catch {
      // Phones may have closed the database, which is open again at the second try.
      if (!isSecondTry) return this.saveOwn(true);
      this.isRefused = true;  // the game tells the player
      clearTimeout(this.later);
      this.later = setTimeout(() => this.saving = this.saveOwn(), 1000);
    }
  }
}

let keeper = null;  // there as soon as it is sure that the game begins at this address

// The device's id opens the player's account, whose record the services hold. Browsers forget what a page keeps when
// nobody opens it for some time, Safari after a week, but they don't forget a cookie that the services have set.
const devicePath = '/data/device-id';

// Tells the services the id, or asks for the one in the cookie. A newcomer's id would take its place, so services that
// don't answer are asked again. Browsers themselves name the origin, except in what the page encrypts.
const askForDevice = (id) => insist(async () => {
  const headers = { Origin: location.origin };
  const answer = await fetch('/device', { method: 'POST', cache: 'no-store', body: id, headers });
  const isBusy = [408, 429].includes(answer.status) || (answer.status >= 500 && answer.status !== 501);
  if (isBusy) throw new Error(`The services don't tell the device's id: ${answer.status}`);
  return answer;
});

// Gives the entries of all files with which the game starts.
async function readAll() {
  await isSettled;
  const patience = setTimeout(() => say(
    'هنوز به آنچه دارید نرسیده‌ایم. چیزی از دست نرفته است.',
    "What you have hasn't come yet. Nothing is lost."), 8000);
  keeper = new Keeper();
  const entries = await keeper.read();
  takeOver();
  if (!keeper.own.has(devicePath)) {
    const answer = await askForDevice();
    const contents = new Uint8Array(answer.ok ? await answer.arrayBuffer() : 0);
    const device = [devicePath, { timestamp: new Date(), mode: 0o100600, contents }];
    if (contents.length) {
      keeper.save([device]);
      entries.push(device);
    }
  }
  clearTimeout(patience);
  if (keeper.isMissing) {
    await ask(
      'این پنجره چیزی را نگه نمی‌دارد. برای حفظ سکه‌هایتان، بازی را در پنجرهٔ معمولی باز کنید.',
      'This window keeps nothing. Open the game in an ordinary one, and your coins stay yours.');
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
