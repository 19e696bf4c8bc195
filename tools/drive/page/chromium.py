"""A Chromium without a window, led through its remote-debugging pipe."""
import base64
import json
import os
import select
import shutil
import subprocess
import time


class Browser:
    """Opens one page, as large as a phone's screen and with touches in place of a mouse."""

    def __init__(self, address, profile, width=360, height=640, flags=()):
        program = shutil.which('chromium')
        if not program:
            raise RuntimeError('there is no chromium: ./check installs it')
        # The browser of a page that was killed closes by itself. Until then its lock lets nobody else open the profile.
        for _ in range(600):
            if not os.path.lexists(profile + '/SingletonLock'):
                break
            time.sleep(0.1)
        orders, self.orders = os.pipe()
        self.answers, answers = os.pipe()

        def leave_ends():
            # The browser reads at 3 and writes at 4. The first copies make sure that neither is overwritten.
            kept = os.dup2(orders, 90), os.dup2(answers, 91)
            os.dup2(kept[0], 3)
            os.dup2(kept[1], 4)

        # Chromium's own protection doesn't work for the system administrator.
        without_protection = ['--no-sandbox'] if os.geteuid() == 0 else []
        self.process = subprocess.Popen(
            [program, '--headless=new', '--remote-debugging-pipe', f'--user-data-dir={profile}', '--no-first-run',
             '--disable-background-networking', '--disable-component-update', '--disable-sync', '--disable-quic',
             '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream',
             '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-certificate-errors',
             *without_protection, *flags, 'about:blank'],
            preexec_fn=leave_ends, pass_fds=(3, 4), stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        os.close(orders)
        os.close(answers)
        self.heard, self.number, self.session, self.problems = b'', 0, None, []
        self.size = {'width': width, 'height': height}
        page = next(t for t in self.call('Target.getTargets')['targetInfos'] if t['type'] == 'page')
        self._show(page['targetId'], address)

    def _show(self, window, address):
        """Opens the page in this window. From now on all orders are for it."""
        self.session = self.call('Target.attachToTarget', targetId=window, flatten=True)['sessionId']
        for domain in ('Page', 'Runtime'):
            self.call(domain + '.enable')
        self.call('Emulation.setDeviceMetricsOverride', **self.size, deviceScaleFactor=2, mobile=True)
        self.call('Emulation.setTouchEmulationEnabled', enabled=True)
        # A phone at the host's page has a network. The machine that runs the tests may have none.
        self.call('Page.addScriptToEvaluateOnNewDocument',
                  source="Object.defineProperty(Navigator.prototype, 'onLine', { value: true });")
        self.call('Page.navigate', url=address)

    def call(self, method, **words):
        """Gives one order of the DevTools protocol, and returns its answer."""
        self.number += 1
        order = {'id': self.number, 'method': method, 'params': words}
        if self.session:
            order['sessionId'] = self.session
        os.write(self.orders, json.dumps(order).encode() + b'\0')
        while True:
            message = self._hear(60)
            if message is None:
                raise TimeoutError(f'the browser is silent after {method}')
            if message.get('id') == self.number:
                if 'error' in message:
                    raise RuntimeError(f"{method}: {message['error']['message']}")
                return message['result']
            if message.get('method') == 'Runtime.exceptionThrown':
                details = message['params']['exceptionDetails']
                self.problems.append(details.get('exception', {}).get('description', details['text']))

    def _hear(self, seconds):
        end = time.monotonic() + seconds
        while b'\0' not in self.heard:
            if not select.select([self.answers], [], [], max(0, end - time.monotonic()))[0]:
                return None
            piece = os.read(self.answers, 1 << 20)
            if not piece:
                raise RuntimeError('the browser has ended')
            self.heard += piece
        first, self.heard = self.heard.split(b'\0', 1)
        return json.loads(first)

    def run(self, script):
        """Returns what a line of JavaScript in the page gives; None if another page opens just then."""
        try:
            result = self.call('Runtime.evaluate', expression=script, returnByValue=True, awaitPromise=True)
        except RuntimeError as problem:
            if 'navigated' in str(problem):
                return None
            raise
        if 'exceptionDetails' in result:
            raise RuntimeError(result['exceptionDetails'].get('exception', {}).get('description', 'a script failed'))
        return result['result'].get('value')

    def reopen(self, method, **words):
        """Opens the page anew, and gives an order of the DevTools protocol while no page is open."""
        address = self.run('location.href')
        self.call('Page.navigate', url='about:blank')
        self.call(method, **words)
        self.call('Page.navigate', url=address)

    def freeze(self):
        """Freezes the window, as phones do with one that nobody sees, and opens the page in another one."""
        address = self.run('location.href')
        self.call('Page.setWebLifecycleState', state='frozen')
        self.frozen, self.session = self.session, None
        self._show(self.call('Target.createTarget', url='about:blank')['targetId'], address)

    def deafen(self):
        """From now on the window hears nothing from others, which can happen to one that sleeps."""
        self.run('others.onmessage = null; 0')

    def wake(self):
        """Goes back to the window that was frozen last."""
        self.session = self.frozen
        self.call('Page.setWebLifecycleState', state='active')

    def refuse(self):
        """From now on the page gets no WebSockets, as on some older phones."""
        self.reopen('Page.addScriptToEvaluateOnNewDocument', source="""
            self.WebSocket = class {
              constructor() { setTimeout(() => this.onclose({ wasClean: false, code: 1006, reason: '' })); }
            };""")

    def misread(self):
        """The browser fails once to read what it keeps for the player, as phones do that are short of memory."""
        self.reopen('Page.addScriptToEvaluateOnNewDocument', source="""
            const { openCursor } = IDBObjectStore.prototype;
            IDBObjectStore.prototype.openCursor = () => {
              IDBObjectStore.prototype.openCursor = openCursor;
              throw new DOMException('', 'UnknownError');
            };""")

    def fill(self):
        """From now on there is no room for what the page wants to keep."""
        self.run("""IDBObjectStore.prototype.put = () => { throw new DOMException('', 'QuotaExceededError'); }; 0""")

    def forget(self):
        """The browser forgets everything but the host's cookies, as Safari does with pages that nobody visits."""
        self.reopen('Storage.clearDataForOrigin', origin=self.run('location.origin'),
                    storageTypes='cache_storage,indexeddb,local_storage,service_workers')

    def age(self):
        """The browser holds what the player has as the first released pages have kept it."""
        address = self.run('location.href')
        self.call('Page.navigate', url=address + 'icon.svg')
        self.run("""(async () => {
          const end = (request) => new Promise((onEnd) => request.onsuccess = () => onEnd(request.result));
          const { name } = (await indexedDB.databases()).find(({ name }) => name.startsWith('/data'));
          const kept = await end(indexedDB.open(name));
          const files = kept.transaction('FILE_DATA').objectStore('FILE_DATA');
          const [paths, contents] = await Promise.all([end(files.getAllKeys()), end(files.getAll())]);
          const loaded = paths.findIndex(isNaN);  // the windows' numbers come first
          const own = contents[(loaded < 0 ? paths.length : loaded) - 1];
          kept.close();
          await end(indexedDB.deleteDatabase(name));
          localStorage.clear();
          const request = indexedDB.open('/data', 21);
          request.onupgradeneeded = () => {
            const old = request.result.createObjectStore('FILE_DATA');
            old.createIndex('timestamp', 'timestamp');
            own.forEach((file, path) => old.put(file, path));  // what was loaded may be missing
          };
          (await end(request)).close();
        })()""")
        self.call('Page.navigate', url=address)

    def touch(self, x, y, right=0, down=0):
        """Taps a point of the page with a finger, or drags the finger from there."""
        self.call('Input.dispatchTouchEvent', type='touchStart', touchPoints=[{'x': x, 'y': y}])
        time.sleep(0.05)
        steps = 10 if right or down else 0
        for step in range(1, steps + 1):
            point = {'x': x + right * step / steps, 'y': y + down * step / steps}
            self.call('Input.dispatchTouchEvent', type='touchMove', touchPoints=[point])
            time.sleep(0.02)
        self.call('Input.dispatchTouchEvent', type='touchEnd', touchPoints=[])

    def press(self, key):
        for kind in ('keyDown', 'keyUp'):
            code = {'Escape': 27, 'Return': 13}.get(key, 0)
            self.call('Input.dispatchKeyEvent', type=kind, key={'Return': 'Enter'}.get(key, key),
                      code={'Return': 'Enter'}.get(key, key), windowsVirtualKeyCode=code)

    def write(self, text):
        self.call('Input.insertText', text=text)

    def save_picture(self, path):
        with open(path, 'wb') as file:
            file.write(base64.b64decode(self.call('Page.captureScreenshot', format='png')['data']))

    def close(self):
        try:
            self.call('Browser.close')
        except (OSError, RuntimeError, TimeoutError):
            self.process.kill()
        self.process.wait()
