// Opens the page without a network, when the game has kept all files of it.
self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

async function open(request) {
  const isPage = request.mode === 'navigate';
  // The open page asks whether there is a newer one.
  if (!isPage && request.url === self.registration.scope) return fetch(request);
  const file = await findFile(isPage ? './' : request.url);
  if (!file) return fetch(request);
  const kept = new Response(file.content, { headers: file.headers });
  if (!isPage) return kept;
  // The newest page, unless the host is silent.
  const patience = new Promise((onOver) => setTimeout(onOver, 3000, kept));
  return Promise.race([fetch(request).catch(() => kept), patience]);
}

self.addEventListener('fetch', (event) => {
  if (event.request.method === 'GET' && event.request.url.startsWith(self.registration.scope)) {
    event.respondWith(open(event.request));
  }
});
