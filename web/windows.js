// Only one window may play, since all of them keep their data in the same place.

const link = location.hash && 'veloria:?' + location.hash.slice(1);
const others = self.BroadcastChannel && new BroadcastChannel('veloria');
const ownName = performance.timeOrigin + Math.random();  // an older window has a smaller one
let mayPlay = null;  // not known before the other windows have had a moment to object
let onAnswer = null, successor = null;

// Asks the other windows, and tells whether one of them answers soon. Those that a phone has put to sleep don't.
const ask = (question, patience) => new Promise((onEnd) => {
  onAnswer = onEnd;
  others?.postMessage({ question, from: ownName });
  setTimeout(onEnd, others ? patience : 0, false);
});

const offerBack = () => say(
  'بازی در پنجرهٔ دیگری ادامه دارد.', 'The game goes on in another window.', 'در همین پنجره · Go on here', async () => {
    await ask('May I go on?', 2000);
    reload();
  });

// A window that loses the right is loaded anew, which ends its game. It must not ask for the right again by itself, since
// the other window may still be on its way.
const setLost = (hasLost) => history.replaceState({ ...history.state, hasLost }, '');

function lose() {
  mayPlay = false;
  setLost(true);
  reload();
}

// Waits for the right to play, while the game is loaded.
const isOnlyWindow = new Promise(async (onOnly) => {
  mayPlay = !history.state?.hasLost && !await ask('Does anybody play?', 700);
  if (mayPlay) {
    // Older versions of this page only know that the game is wanted.
    others?.postMessage({ question: 'Was anybody asleep?', isWanted: true });
    return onOnly();
  }
  setLost(false);
  if (link) others.postMessage({ link });
  offerBack();
});

// Passes a link on to the game, which may not have begun yet.
const hear = (link) => Module.calledRun ? Module.hear(link) : Module.arguments.push('--link', link);

// A link that is pasted into the address of a running game.
addEventListener('hashchange', () => {
  const pasted = 'veloria:?' + location.hash.slice(1);
  mayPlay ? hear(pasted) : others?.postMessage({ link: pasted });
});

// The first start takes a while, so friends who wait at a table keep a seat for whoever has opened their link. The page
// that explains the browser's warning has already announced its readers. A window that may not play brings nobody new.
isSettled.then(() => isOnlyWindow).then(() => {
  const opened = new URLSearchParams(location.hash.slice(1));
  if (!opened.has('table') || opened.has('announced')) return;
  fetch('/coming', { method: 'POST', body: opened.get('table').slice(0, 6) }).catch(console.warn);
});

// The game calls this function at its end, when it has written all files.
async function onEnd(isWanted) {
  await Module.keep();
  mayPlay = false;
  others?.postMessage({ to: successor });
  if (isWanted) return offerBack();
  say('ولوریا بسته شد. منتظرتان هستیم!', 'Veloria is closed. Come back soon!', 'بازی · Play', reload);
  close();  // browsers allow this only to some windows
}

if (others) {
  others.onmessage = ({ data: { question, link, from, to } }) => {
    if (to === ownName) onAnswer(true);
    if (question === 'Does anybody play?' && (mayPlay ?? ownName < from)) others.postMessage({ to: from });
    if (!mayPlay) return;
    if (link) hear(link);
    if (question === 'Was anybody asleep?') lose();
    if (question === 'May I go on?') {
      successor = from;
      Module.calledRun ? Module._LeaveGame() : lose();
    }
  };
}
