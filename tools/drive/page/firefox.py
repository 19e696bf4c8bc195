"""A Firefox with a window on the present display, led by its own remote protocol. Where there is no display, Xvfb is
one; without a sound server no microphone is heard."""
import base64
import json
import os
import shutil
import socket
import subprocess
import time

PREFERENCES = {
    'marionette.port': 0,
    'layout.css.devPixelsPerPx': '2',
    'dom.w3c_touch_events.enabled': 1,
    'ui.primaryPointerCapabilities': 1,  # a finger
    'ui.allPointerCapabilities': 1,
    'webgl.force-enabled': True,
    'media.navigator.streams.fake': True,
    'media.navigator.permission.disabled': True,
    'datareporting.policy.dataSubmissionEnabled': False,
    'browser.shell.checkDefaultBrowser': False,
    'browser.startup.homepage_override.mstone': 'ignore',
}


class Browser:
    """Opens one page, as large as a phone's screen and with touches in place of a mouse."""

    def __init__(self, address, profile, width=360, height=640):
        program = shutil.which('firefox-esr') or shutil.which('firefox')
        if not program:
            raise RuntimeError('there is no firefox: sudo apt install firefox-esr')
        self.width, self.height = width, height
        os.makedirs(profile, exist_ok=True)
        with open(profile + '/user.js', 'w') as file:
            for name, value in PREFERENCES.items():
                file.write(f'user_pref({json.dumps(name)}, {json.dumps(value)});\n')
        note = profile + '/MarionetteActivePort'
        if os.path.exists(note):
            os.remove(note)
        # Whoever kills the test driver's game means the browser, too.
        self.process = subprocess.Popen(
            ['setpriv', '--pdeathsig', 'KILL', program, '--marionette', '--remote-allow-system-access', '--no-remote',
             '--profile', profile, 'about:blank'], stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        while not os.path.exists(note) or not open(note).read():
            if self.process.poll() is not None:
                raise RuntimeError("firefox doesn't start")
            time.sleep(0.1)
        self.link = socket.create_connection(('127.0.0.1', int(open(note).read())))
        self.file, self.number = self.link.makefile('rb'), 0
        self._hear()
        self.call('WebDriver:NewSession', acceptInsecureCerts=True, pageLoadStrategy='none')
        self.call('Marionette:SetContext', value='chrome')
        self.call('WebDriver:ExecuteScript', args=[], script=f'''
            const browser = gBrowser.selectedBrowser;
            browser.style = 'flex: none; width: {width}px; height: {height}px';''')
        self.call('Marionette:SetContext', value='content')
        self.call('WebDriver:Navigate', url=address)

    def _hear(self):
        length = b''
        while (sign := self.file.read(1)) != b':':
            if not sign:
                raise RuntimeError('the browser has ended')
            length += sign
        return json.loads(self.file.read(int(length)))

    def call(self, method, **words):
        """Gives one order of the remote protocol, and returns its answer."""
        self.number += 1
        order = json.dumps([0, self.number, method, words]).encode()
        self.link.sendall(b'%d:%s' % (len(order), order))
        _, _, problem, answer = self._hear()
        if problem:
            raise RuntimeError(f"{method}: {problem['message']}")
        return answer

    def run(self, script):
        """Returns what a line of JavaScript in the page gives."""
        return self.call('WebDriver:ExecuteScript', script='return eval(arguments[0])', args=[script])['value']

    @property
    def problems(self):
        self.call('Marionette:SetContext', value='chrome')
        problems = self.call('WebDriver:ExecuteScript', args=[], script='''
            return Services.console.getMessageArray().filter((message) => message instanceof Ci.nsIScriptError &&
              message.category === 'content javascript' && !(message.flags & message.warningFlag)).map(String)''')
        self.call('Marionette:SetContext', value='content')
        return problems['value']

    def act(self, kind, *steps, **words):
        self.call('WebDriver:PerformActions', actions=[{'type': kind, 'id': kind, 'actions': steps, **words}])

    def touch(self, x, y, right=0, down=0):
        """Taps a point of the page with a finger, or drags the finger from there."""
        def move(part, duration=0):  # a finger can't leave the screen
            return {'type': 'pointerMove', 'duration': duration,
                    'x': min(max(0, round(x + right * part)), self.width - 1),
                    'y': min(max(0, round(y + down * part)), self.height - 1)}

        moves = [move(step / 10, 20) for step in range(1, 11)] if right or down else []
        self.act('pointer', move(0), {'type': 'pointerDown', 'button': 0}, {'type': 'pause', 'duration': 50}, *moves,
                 {'type': 'pointerUp', 'button': 0}, parameters={'pointerType': 'touch'})

    def press(self, key):
        self.write({'Escape': '\ue00c', 'Return': '\ue006'}.get(key, key))

    def write(self, text):
        self.act('key', *({'type': kind, 'value': sign} for sign in text for kind in ('keyDown', 'keyUp')))

    def save_picture(self, path):
        with open(path, 'wb') as file:
            file.write(base64.b64decode(self.call('WebDriver:TakeScreenshot', full=False)['value']))

    def close(self):
        try:
            self.call('Marionette:Quit', flags=['eForceQuit'])
        except (OSError, RuntimeError):
            self.process.kill()
        self.process.wait()
