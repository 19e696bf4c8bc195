"""The same Chromium at a host that no browser trusts by itself, as guests in its network see it: by http://, with a
name of its own."""
import urllib.parse

import chromium


class Browser(chromium.Browser):
    def __init__(self, address, profile, width=360, height=640):
        host = urllib.parse.urlsplit(address).hostname
        super().__init__(address.replace(host, 'veloria.local', 1), profile, width, height,
                         [f'--host-resolver-rules=MAP veloria.local {host}'])
