// Loads the page's files and keeps them. `files`, which web/page writes, says what each is called in this version.

// The browser keeps nothing by itself from a host whose certificate it doesn't know, but this store it allows.
const store = self.caches ? caches.open('veloria').catch(() => null) : Promise.resolve(null);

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

async function load(name) {
  const { address } = files[name];
  const kept = await store;
  const old = await kept?.match(address);
  if (old) {
    if (name in needed) showWhole(name);
    return old;
  }
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  const copy = answer.clone();
  const counted = new Response(count(name, copy), { headers: { 'Content-Type': copy.headers.get('Content-Type') } });
  const isRead = kept ? kept.put(address, counted) : counted.arrayBuffer();
  keeping.push(isRead.then(() => true, (problem) => console.warn(`${address} isn't kept`, problem)));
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
  const kept = await store;
  if (!kept || !(await Promise.all(keeping)).every(Boolean)) return;
  const page = await fetch('./');
  if (!page.ok) return;
  // A slow host may have a newer page, while the kept one has opened. The next start then waits for the host.
  if (!(await page.clone().text()).includes(ownAddress)) return kept.delete('./');
  await kept.add(ownAddress);
  await kept.put('./', page);
  const addresses = ['./', ownAddress, ...Object.values(files).map(({ address }) => address)];
  const present = new Set(addresses.map((address) => new URL(address, location.href).href));
  for (const request of await kept.keys()) {
    if (!present.has(request.url)) await kept.delete(request);
  }
  await navigator.serviceWorker?.register('worker.js');
}
