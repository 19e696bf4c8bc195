// Loads the page's files and keeps them. `files`, which web/page writes, says what each is called in this version.

const keeping = [];  // for each loaded file, whether the store takes it

// The cover's bar shows how much has come of what the game needs to start.
const needed = ['script', 'program', 'first'];
const whole = needed.reduce((sum, name) => sum + files[name].size, 0);
let come = 0;

const count = (answer) => new Response(answer.body.pipeThrough(new TransformStream({
  transform(piece, rest) {
    come += piece.length;
    // The rest of the bar belongs to the game's own start. It fills by itself, since the page is busy then.
    const bar = document.querySelector('#bar i');
    bar.classList.toggle('starts', come >= whole);
    bar.style.transform = `scaleX(${come < whole ? come / whole * 0.75 : 0.98})`;
    rest.enqueue(piece);
  },
})), answer);

// Gives a kept file if it is still what the host has made. Browsers compare this by themselves, on any page.
async function findWhole({ address, hash }) {
  const file = await findFile(address);
  if (!file) return null;
  const type = new Headers(file.headers).get('Content-Type');
  const place = URL.createObjectURL(new Blob([file.content], { type }));
  const answer = await fetch(place, { integrity: hash }).catch(() => null);
  URL.revokeObjectURL(place);
  if (!answer) await forgetFile(address);
  return answer;
}

async function load(name) {
  const { address } = files[name];
  let answer = await findWhole(files[name]);
  if (!answer) {
    answer = await fetch(address);
    if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
    keeping.push(keepFile(address, answer.clone()).catch(() => false));
  }
  return needed.includes(name) ? count(answer) : answer;
}

// Tries until it succeeds: nobody who plays already shall be stopped by a lost network.
async function insist(work) {
  for (;; await pause(1000)) {
    try {
      return await work();
    } catch (problem) {
      console.warn(problem);
    }
  }
}

const loadPatiently = (name) => insist(async () => (await load(name)).arrayBuffer());

const ownAddress = document.currentScript.getAttribute('src');

// Keeps the page, which may open without a network as soon as everything is there. Older versions are forgotten, and make
// room for this one on a full phone.
async function tidy() {
  const areKept = (await Promise.all(keeping)).every(Boolean);
  const page = await fetch('./');
  if (!page.ok) return;
  // A slow host may have a newer page, while the kept one has opened. The next start then waits for the host.
  const isNewest = (await page.clone().text()).includes(ownAddress);
  const isWhole = areKept && isNewest && await keepFile(ownAddress, await fetch(ownAddress)) && await keepFile('./', page);
  const present = Object.values(files).map(({ address }) => address);
  if (isWhole) present.push('./', ownAddress);
  const wanted = new Set(present.map(wholeAddress));
  for (const address of await withFiles('readonly', (store) => store.getAllKeys())) {
    if (!wanted.has(address)) await forgetFile(address);
  }
  if (isWhole) await navigator.serviceWorker?.register('worker.js');
  await self.caches?.delete('veloria');  // where older versions have kept their files
}
