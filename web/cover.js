// Until there is something to tap in the game, a cover lies above it: a picture, a bar, and words in both languages.

const cover = document.getElementById('cover');

const reload = () => location.reload();

// Shows words on the cover, with a key if there is something to do.
function say(fa, en, key = 'دوباره · Try again', onKey = reload) {
  const [persian, english] = cover.querySelectorAll('p');
  persian.textContent = fa;
  english.textContent = en;
  const button = cover.querySelector('button');
  button.hidden = !key;
  button.textContent = key;
  button.onclick = onKey;
  document.getElementById('bar').hidden = true;
  cover.hidden = false;
  cover.style = 'opacity: 1';
}

// Tells the player something, and goes on when they want to play nevertheless.
async function ask(fa, en) {
  await new Promise((onPlay) => say(fa, en, 'بازی · Play', onPlay));
  say('در حال آماده‌سازی', 'Getting ready', '');
}

let isLeaving = false;  // Safari then ends at once whatever still loads

function fail(problem) {
  console.error(problem);
  if (isLeaving) return;
  say('بازی کامل دریافت نشد. اینترنت خود را بررسی کنید.', "The game couldn't be loaded. Please check your connection.");
}
