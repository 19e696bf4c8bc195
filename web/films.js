// Films, which the browser plays by itself. The game paints their pictures.
{
  // By the number that the game has given to each
  const films = new Map();

  // A browser lets a film be heard only if its element was made ready while the player touched the page. So each touch
  // leaves one for the next film.
  let next = null;
  for (const sign of ['touchend', 'mousedown', 'keydown']) {
    window.addEventListener(sign, () => {
      if (!next) (next = document.createElement('video')).load();
      for (const film of films.values()) film.muted = !film.isHeard;
    }, true);
  }
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) for (const film of films.values()) film.pause();
  });

  Module['films'] = {
    // Opens a film that lies at an address, or one whose bytes are given.
    open(id, address, bytes, isHeard) {
      const film = next || document.createElement('video');
      next = null;
      film.playsInline = true;
      film.preload = 'auto';
      film.isHeard = isHeard;
      film.muted = !isHeard;
      film.isNew = true;  // whether the game hasn't painted the present picture yet
      const show = (whole) => {
        const type = whole[0] === 0x1a ? 'video/webm' : 'video/mp4';
        film.src = film.copy = URL.createObjectURL(new Blob([whole], { type }));
      };
      if (bytes) {
        show(bytes);
      } else if (!self.isSecureContext && !address.startsWith('/')) {
        // The host tells a plain page nothing but what `fetch` encrypts.
        fetch(address).then((answer) => answer.arrayBuffer())
          .then((whole) => films.get(id) === film && show(new Uint8Array(whole)), () => film.src = address);
      } else {
        film.crossOrigin = 'anonymous';
        // The game's own films lie beside the page, which knows what they are called there.
        film.src = address.startsWith('/') ? Module.addressOf('assets' + address) ?? address : address;
      }
      const follow = () => {
        film.isNew = true;
        film.requestVideoFrameCallback(follow);
      };
      if (film.requestVideoFrameCallback) film.requestVideoFrameCallback(follow);
      films.set(id, film);
    },

    close(id) {
      const film = films.get(id);
      films.delete(id);
      film.pause();
      film.removeAttribute('src');
      film.load();
      if (film.copy) URL.revokeObjectURL(film.copy);
    },

    letGoOn(id, isWanted) {
      const film = films.get(id);
      if (!isWanted || document.hidden) return film.pause();
      if (!film.paused || film.ended || film.error) return;
      film.play().catch((problem) => {
        // The browser waits for a touch before anything is heard. The film begins without its sound until then.
        if (problem.name === 'NotAllowedError') film.muted = true;
      });
    },

    seek(id, seconds) {
      films.get(id).currentTime = seconds;
    },

    // Gives the numbers of the game's `FilmNews`, in their order.
    ask(id) {
      const film = films.get(id);
      const isReady = film.readyState >= 2 && !film.seeking;
      const length = Number.isFinite(film.duration) ? film.duration : 0;
      return [film.videoWidth, film.videoHeight, length, film.currentTime, isReady,
              isReady && (film.isNew || !film.requestVideoFrameCallback), film.ended, !!film.error];
    },

    paint(id, gl) {
      const film = films.get(id);
      if (!film) return;
      film.isNew = false;
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, film);
    },
  };
}
