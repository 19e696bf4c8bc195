// Where the host has the same network, the game opens at http:// without a warning. But the browser lets only the page at
// https:// hear the player, and keeps its data for long. So there are two doors, and this leads from one to the other.

const pause = (milliseconds) => new Promise((onOver) => setTimeout(onOver, milliseconds));

// What the host has written into the page: its id, and its name and port in this network.
const { host, name } = document.documentElement.dataset;

// Gives what is noted for this address, after a new note if there is one. Some browsers refuse that.
function noted(subject, note) {
  try {
    if (note) localStorage[subject] = note;
    return localStorage[subject];
  } catch (problem) {
    console.warn('This browser notes nothing', problem);
    return note;
  }
}

// Another host may have the same address in another network. What the browser has kept and noted here before hosts told
// their id belongs to the first one that does. Each host's id then has a note of its own: whether the player's account is
// 'here' or at the host's 'name'.
const isFirstHost = () => !host || (noted('host') || noted('host', host)) === host;

// Safari wants encryption for all names, and would warn. It forgets a plain page after seven days without a visit.
const isSafari = !/chrome|firefox/i.test(navigator.userAgent);

const door = {
  isSecureElsewhere: !self.isSecureContext,
  isSoonForgotten: isSafari && !self.isSecureContext,

  // The secure page has another address, so the browser shows it nothing of what is here. The services seal a pass that
  // opens the same account there. It lies where neither links nor the browser's history show it.
  async openSecurePage(toTalk) {
    await Module.keep();
    const pass = await askForDevice(keeper.own.get(devicePath).contents);
    sessionStorage.pass = await pass.text() + (toTalk ? '?talk' : '');
    location.assign('secure?pass');
  },

  hasComeToTalk() {
    const hasCome = self.isSecureContext && document.cookie.split('; ').includes('talk=1');
    if (hasCome) document.cookie = 'talk=; Path=/play; Max-Age=0';
    return hasCome;
  },
};

const answers = (address, patience) => Promise.race([
  fetch(address + 'icon.svg', { mode: 'no-cors', cache: 'no-store' }).then(() => true, () => false),
  pause(patience),
]);

// Finds the page that has the player's account; none if that is this one, or if there is no account yet.
async function findPage() {
  // Older versions of the page have noted the place of the secure one.
  if (document.cookie.includes(`place-${location.port || 80}-${host}=`) || (noted('place') && isFirstHost())) {
    return 'secure';
  }
  if (!name) return '';
  // The host's number may change, but its name stays, and with it the account. Not every network knows such names. From
  // https:// browsers load only what the player has allowed, so whoever gets an answer has been there.
  const secure = `https://${name}/play/`, plain = `http://${name}/play/`;
  // Newcomers notice no wait, since their game still loads.
  const isThere = noted(host) === 'name', isKnown = answers(plain, isThere ? 8000 : 1500);
  if (await answers(secure, 1500)) return secure;
  if (noted(host) === 'here' || !await isKnown) return '';
  if (/^[\d.]+$/.test(location.hostname) && !isSafari) return plain;
  return isThere ? 'secure' : '';  // the browser has forgotten what the player has allowed
}

// Ends when the game may begin at this address, and never if it opens at a better one.
async function settle() {
  let isHere = !door.isSecureElsewhere, answer;
  while (!isHere) {
    const page = await findPage();
    if (page) {
      if (page !== 'secure') noted(host, 'name');
      isLeaving = true;
      location.replace(page + location.hash);
      await new Promise(() => {});
    }
    if (noted(host) !== 'name') return;
    answer ??= ask(
      `حساب شما در ${name} است که اکنون پیدا نمی‌شود. شاید VPN روشن است. با حسابی تازه بازی می‌کنید؟`,
      `Your account is at ${name}, which can't be found now. Is a VPN on? You can play with a new account meanwhile.`);
    isHere = await Promise.race([answer.then(() => true), pause(2000)]);
  }
}

const isSettled = settle();
