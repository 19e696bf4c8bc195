// Keeps files of the page in the browser, which keeps nothing by itself from a host whose certificate it doesn't know.
// The worker that opens the page without a network reads them here, too.

let opened = null;

// Does something with the store, and gives the answer; nothing where the browser refuses.
async function withFiles(mode, work) {
  try {
    opened ??= new Promise((onOpen, onRefused) => {
      const request = indexedDB.open('files');
      request.onupgradeneeded = () => request.result.createObjectStore('files');
      request.onsuccess = () => onOpen(request.result);
      request.onerror = () => onRefused(request.error);
    });
    const request = work((await opened).transaction('files', mode).objectStore('files'));
    return await new Promise((onDone, onProblem) => {
      request.onsuccess = () => onDone(request.result);
      request.onerror = () => onProblem(request.error);
    });
  } catch (problem) {
    console.warn("The page's files aren't kept", problem);
    opened = null;
  }
}

const wholeAddress = (address) => new URL(address, self.registration?.scope ?? location.href).href;

const findFile = (address) => withFiles('readonly', (store) => store.get(wholeAddress(address)));

const forgetFile = (address) => withFiles('readwrite', (store) => store.delete(wholeAddress(address)));

// Gives true if the answer is kept.
async function keepFile(address, answer) {
  const file = { headers: [...answer.headers], content: await answer.arrayBuffer() };
  return await withFiles('readwrite', (store) => store.put(file, wholeAddress(address))) !== undefined;
}
