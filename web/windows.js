// Only one window may play, since all of them keep their data in the same place.

const link = location.hash && 'veloria:?' + location.hash.slice(1);
const others = self.BroadcastChannel && new BroadcastChannel('veloria');
let mayPlay = false;
let leave = null;  // gives another window the right to play; null as long as this one hasn't got it

async function goOnHere() {
  others.postMessage({ isWanted: true });
  // A window that doesn't answer, because the phone has put it to sleep, loses the right.
  const patience = new AbortController();
  setTimeout(() => patience.abort(), 2000);
  await navigator.locks.request('veloria', { signal: patience.signal }, () => {})
    .catch(() => navigator.locks.request('veloria', { steal: true }, () => {}));
  location.reload();
}

const offer = (fa, en) => say(fa, en, 'در همین پنجره · Go on here', goOnHere);

const offerBack = () => offer('بازی در پنجرهٔ دیگری ادامه دارد.', 'The game goes on in another window.');

// A window that loses the right is loaded anew, which ends its game. It must not ask for the right again by itself, since
// the other window may still be on its way.
const setLost = (hasLost) => history.replaceState({ ...history.state, hasLost }, '');

// Waits for the right to play.
const isOnlyWindow = new Promise((onOnly) => {
  if (!navigator.locks || !others) return onOnly();
  if (history.state?.hasLost) {
    setLost(false);
    return offerBack();
  }
  navigator.locks.request('veloria', { ifAvailable: true }, (lock) => {
    if (!lock) {
      if (link) others.postMessage({ link });
      return offer('ولوریا در پنجرهٔ دیگری باز است.', 'Veloria is open in another window.');
    }
    onOnly();
    return new Promise((onLeft) => leave = onLeft);
  }).catch(() => {
    setLost(true);
    reload();
  });
});

// A link that is pasted into the address of a running game.
addEventListener('hashchange', () => {
  const pasted = 'veloria:?' + location.hash.slice(1);
  mayPlay ? Module.hear?.(pasted) : others?.postMessage({ link: pasted });
});

// The first start takes a while, so friends who wait at a table keep a seat for whoever has opened their link. The page
// that explains the browser's warning has already announced its readers. A window that may not play brings nobody new.
isOnlyWindow.then(() => {
  mayPlay = true;
  const opened = new URLSearchParams(location.hash.slice(1));
  if (!opened.has('table') || opened.has('announced')) return;
  fetch('/coming', { method: 'POST', body: opened.get('table').slice(0, 4) }).catch(console.warn);
});

// The game calls this function at its end, when it has written all files.
async function onEnd(isWanted) {
  await Module.keep();
  leave?.();
  leave = null;
  if (isWanted) return offerBack();
  say('ولوریا بسته شد. منتظرتان هستیم!', 'Veloria is closed. Come back soon!', 'بازی · Play', reload);
  close();  // browsers allow this only to some windows
}

if (others) {
  others.onmessage = ({ data }) => {
    if (!leave) return;
    if (data.link) Module.hear?.(data.link);
    // A window that is still loading doesn't answer either, and loses the right before its game begins.
    if (data.isWanted && Module.calledRun) Module._LeaveGame();
  };
}
