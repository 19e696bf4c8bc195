// The window that has begun last plays. Any other one ends its game, since both would act for the same player.

const link = location.hash && 'veloria:?' + location.hash.slice(1);
const others = self.BroadcastChannel && new BroadcastChannel('veloria');
let isPlaying = !history.state?.hasLost;
// Whoever loads this window anew later, perhaps the next day, wants to play here.
if (!isPlaying) history.replaceState({ ...history.state, hasLost: false }, '');

// Chrome keeps a page for the key "back", and ends it when it gets a message. Such a page would otherwise block a store
// that was emptied meanwhile.
others?.postMessage({});

// A window that has lost is loaded anew, which ends its game for good. It doesn't go on by itself.
function reopen(hasLost) {
  history.replaceState({ ...history.state, hasLost }, '');
  reload();
}

const offerBack = () => say('بازی در پنجرهٔ دیگری ادامه دارد.', 'The game goes on in another window.',
                            'در همین پنجره · Go on here', () => reopen(false));

function lose() {
  if (!isPlaying) return;
  // A silent host delays the page that comes, so the game ends before.
  Module.calledRun ? Module._LeaveGame() : isPlaying = false;
  reopen(true);
}

// Called when this window has taken over what the player owns. Windows of released pages obey the same question.
const takeOver = () => others?.postMessage({ question: 'Was anybody asleep?', isWanted: true, number: keeper.number });

if (others) {
  others.onmessage = ({ data: { question, number } }) => {
    // A window that has no number yet takes over later.
    if (question && keeper?.number && !(number < keeper.number)) lose();
  };
}

// A link that is pasted into the address of a running game, which may not have begun yet.
addEventListener('hashchange', () => {
  const pasted = 'veloria:?' + location.hash.slice(1);
  if (!isPlaying) return reopen(false);
  Module.calledRun ? Module.hear(pasted) : Module.arguments.push('--link', pasted);
});

// The first start takes a while, so friends who wait at a table keep a seat for whoever has opened their link. The page
// that explains the browser's warning has already announced its readers. A window that doesn't play brings nobody new.
isSettled.then(() => {
  const opened = new URLSearchParams(location.hash.slice(1));
  if (!isPlaying || !opened.has('table') || opened.has('announced')) return;
  fetch('/coming', { method: 'POST', body: opened.get('table').slice(0, 6) }).catch(console.warn);
});

// The game calls this function at its end, when it has written all files.
async function onEnd(isWanted) {
  isPlaying = false;
  await Module.keep();
  if (isWanted) return offerBack();
  say('ولوریا بسته شد. منتظرتان هستیم!', 'Veloria is closed. Come back soon!', 'بازی · Play', reload);
  close();  // browsers allow this only to some windows
}
