// Opens the page without a network, when the game has kept all files of it.
self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

async function open(request) {
  const store = await caches.open('veloria');
  const isPage = request.mode === 'navigate';
  const kept = await store.match(isPage ? './' : request);
  if (!kept) return fetch(request);
  if (!isPage) return kept;
  // The newest page, unless the host is silent.
  const patience = new AbortController();
  setTimeout(() => patience.abort(), 3000);
  return fetch(request, { signal: patience.signal }).catch(() => kept);
}

self.addEventListener('fetch', (event) => {
  if (event.request.method === 'GET' && event.request.url.startsWith(self.registration.scope)) {
    event.respondWith(open(event.request));
  }
});
