// Where the host has the same network, the game opens at http:// without a warning. But the browser lets only the page at
// https:// hear the player, and keeps its data for long. So there are two doors, and this leads from one to the other.

const pause = (milliseconds) => new Promise((onOver) => setTimeout(onOver, milliseconds));

// What the host has written into the page: its id, and its name and port in this network.
const { host, name } = document.documentElement.dataset;

// Notes something for this address, unless that is noted already, and gives what is. Some browsers refuse that.
function noted(subject, note = '') {
  try {
    return localStorage[subject] ||= note;
  } catch (problem) {
    console.warn('This browser notes nothing', problem);
    return note;
  }
}

// Another host may have the same address in another network. What the browser has kept and noted here before hosts told
// their id belongs to the first one that does. Each host's id then has a note of its own: whether the player's account is
// 'here' or at the host's 'name'.
const isFirstHost = () => !host || noted('host', host) === host;

const door = {
  isSecureElsewhere: !self.isSecureContext,

  // The cookies are for this host alone, and no link can bring them along, so nobody gets another one's account by them.
  // The one with the device's id goes to /device, which is only asked by encrypted requests.
  async openSecurePage(toTalk) {
    await Module.keep();
    const note = (cookie, path, seconds) =>
      document.cookie = `${cookie}; Path=${path}; Max-Age=${seconds}; SameSite=Strict`;
    const id = new TextDecoder().decode(keeper.own.get(devicePath).contents);
    // Whoever stops at the browser's warning may pass it the next day, and would find a new account there.
    note(`device-${location.port || 80}-${host}=${id}`, '/device', 2 * 24 * 3600);
    if (toTalk) note('talk=1', '/play', 600);
    location.assign('secure');
  },

  hasComeToTalk() {
    const hasCome = self.isSecureContext && document.cookie.split('; ').includes('talk=1');
    if (hasCome) document.cookie = 'talk=; Path=/play; Max-Age=0';
    return hasCome;
  },
};

const answers = (address, patience) => Promise.race([
  fetch(address, { mode: 'no-cors', cache: 'no-store' }).then(() => true, () => false),
  pause(patience),
]);

// Ends when the game may begin at this address, and never if it opens at a better one.
async function settle() {
  if (!door.isSecureElsewhere) return;
  let place = '';
  // Older versions of the page have noted the place of the secure one.
  if (document.cookie.includes(`place-${location.port || 80}-${host}=`) || (noted('place') && isFirstHost())) {
    place = 'secure';
  } else if (name && noted(host) !== 'here') {
    // The host's number may change, but its name stays, and with it the account. Not every network knows such names.
    const address = `://${name}/play/`;
    // Safari wants encryption for all names, and would warn.
    const mayGoOn = /^[\d.]+$/.test(location.hostname) && /chrome|firefox/i.test(navigator.userAgent);
    // Older versions of the page have kept the account at https://. From there browsers load only what the player has
    // allowed, so whoever gets an answer has been there. Newcomers notice no wait, since their game still loads.
    if (await answers(`https${address}icon.svg`, 1500)) {
      place = `https${address}`;
    } else if (mayGoOn && await answers(`http${address}icon.svg`, noted(host) ? 8000 : 300)) {
      place = `http${address}`;
    }
    if (place) noted(host, 'name');
  }
  if (!place) return;
  location.replace(place + location.hash);
  await new Promise(() => {});
}

const isSettled = settle();
