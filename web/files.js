// Loads the page's files and keeps them. `files`, which web/page writes, says what each is called in this version.

const keeping = [];  // for each loaded file, whether the store takes it

// The files that the game needs to start, and how much of each has come.
const needed = { script: 0, program: 0, first: 0 };

function showProgress() {
  const whole = Object.keys(needed).reduce((sum, name) => sum + files[name].size, 0);
  const here = Object.values(needed).reduce((sum, size) => sum + size, 0);
  // The rest of the bar belongs to the game's own start. It fills by itself, since the page is busy then.
  const bar = document.querySelector('#bar i');
  bar.classList.toggle('starts', here >= whole);
  bar.style.transform = `scaleX(${here < whole ? here / whole * 0.75 : 0.98})`;
}

function showWhole(name) {
  needed[name] = files[name].size;
  showProgress();
}

function count(name, answer) {
  if (!(name in needed)) return answer.body;
  return answer.body.pipeThrough(new TransformStream({
    transform(piece, rest) {
      needed[name] += piece.length;
      showProgress();
      rest.enqueue(piece);
    }
  }));
}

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
  const old = await findWhole(files[name]);
  if (old) {
    if (name in needed) showWhole(name);
    return old;
  }
  const { address } = files[name];
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  const copy = answer.clone();
  keeping.push(keepFile(address, new Response(count(name, copy), { headers: copy.headers })).catch(() => false));
  return answer;
}

const loadBundle = async (name) => (await load(name)).arrayBuffer();

// The same for what the game can do without for a while: a lost network shall not stop anybody who plays already.
async function loadPatiently(name) {
  for (;;) {
    try {
      return await loadBundle(name);
    } catch (problem) {
      console.warn(problem);
      await new Promise((onLater) => setTimeout(onLater, 3000));
    }
  }
}

const ownAddress = document.currentScript.getAttribute('src');

// Keeps the page, which may open without a network as soon as everything is there, and only then forgets older versions.
async function tidy() {
  if (!(await Promise.all(keeping)).every(Boolean)) return;
  const page = await fetch('./');
  if (!page.ok) return;
  // A slow host may have a newer page, while the kept one has opened. The next start then waits for the host.
  const isNewest = (await page.clone().text()).includes(ownAddress);
  if (!isNewest) return forgetFile('./');
  if (!await keepFile(ownAddress, await fetch(ownAddress)) || !await keepFile('./', page)) return;
  const present = new Set(['./', ownAddress, ...Object.values(files).map(({ address }) => address)].map(wholeAddress));
  for (const address of await withFiles('readonly', (store) => store.getAllKeys())) {
    if (!present.has(address)) await forgetFile(address);
  }
  await navigator.serviceWorker?.register('worker.js');
  await self.caches?.delete('veloria');  // where older versions have kept their files
}
