// The browser keeps nothing by itself from a host whose certificate it doesn't know. So the page has two stores of its
// own: one for its files, from which a worker opens it without a network, and one for what the player owns.

class Store {
  constructor(name) {
    this.name = name;
  }

  open() {
    this.database ??= new Promise((onOpen, onRefused) => {
      // Released pages have kept the player's files in this form, and still look for changes by the index.
      const request = indexedDB.open(this.name, 21);
      request.onupgradeneeded = () => {
        request.result.createObjectStore('FILE_DATA').createIndex('timestamp', 'timestamp');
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

  // Does some work as a whole or not at all. Gives the result of the request that `work` returns, if it has a last one.
  async use(mode, work) {
    try {
      const transaction = (await this.open()).transaction('FILE_DATA', mode);
      let request;
      try {
        request = work(transaction.objectStore('FILE_DATA'));
        // The browser then finishes this even if the page is closed or frozen in the same moment.
        if (request) transaction.commit?.();
      } catch (problem) {
        transaction.abort();
        throw problem;
      }
      await new Promise((onDone, onProblem) => {
        transaction.oncomplete = onDone;
        transaction.onabort = () => onProblem(transaction.error);
      });
      if (request?.error) throw request.error;  // Firefox ends some work in spite of a problem
      return request?.result;
    } catch (problem) {
      console.warn(`The browser's store ${this.name} fails`, problem);
      // The next call opens it anew.
      this.database?.then((database) => database.close(), () => {});
      this.database = null;
      throw problem;
    }
  }
}

const pageStore = new Store('files');

const wholeAddress = (address) => new URL(address, self.registration?.scope ?? location.href).href;

// The page also opens where the browser refuses to keep its files. Then these functions give nothing.
const withFiles = (mode, work) => pageStore.use(mode, work).catch(() => {});

const findFile = (address) => withFiles('readonly', (store) => store.get(wholeAddress(address)));

const forgetFile = (address) => withFiles('readwrite', (store) => store.delete(wholeAddress(address)));

// Gives true if the answer is kept.
async function keepFile(address, answer) {
  const file = { headers: [...answer.headers], content: await answer.arrayBuffer() };
  return await withFiles('readwrite', (store) => store.put(file, wholeAddress(address))) !== undefined;
}
