// The phone's keyboard. A browser opens it for a text field of the page alone, and only while it handles a touch. So an
// invisible field takes what the player writes, and each change of its text is passed on to the game. The keyboard may
// alter words that it has already written, and deletes only what is there: the field keeps the text since the last
// touch, behind some empty lines.
//
// The keyboard covers the lower part of the page, or makes the page smaller. The canvas keeps its size and moves up, as
// far as the game's own field needs.
{
  // `type` erases the first text, which stands before the caret, and writes the second one.
  const make = (type) => {
    const { canvas } = Module;
    const field = document.createElement('textarea');
    for (const name of ['autocomplete', 'autocapitalize', 'autocorrect', 'spellcheck']) {
      field.setAttribute(name, name === 'spellcheck' ? 'false' : 'off');
    }
    field.setAttribute('aria-label', 'Veloria');
    // Browsers enlarge the page for smaller letters.
    field.style.cssText = 'position: fixed; top: 0; left: 0; width: 1px; height: 1px; padding: 0; border: 0; ' +
      'outline: none; resize: none; opacity: 0; font-size: 16px; pointer-events: none; ' +
      'user-select: text; -webkit-user-select: text';
    document.body.append(field);

    let isWanted = false;
    let bottom = 0;  // of the game's own field, from the upper edge of the canvas
    const emptyLines = '\n'.repeat(9);
    let known = emptyLines;
    const forget = () => {
      known = field.value = emptyLines;
    };
    field.addEventListener('input', (event) => {
      const text = field.value;
      let same = 0;
      while (same < known.length && known[same] === text[same]) ++same;
      // An emoji has two parts, which are never sent alone.
      const last = known.charCodeAt(same - 1);
      if (last >= 0xd800 && last < 0xdc00) --same;
      type(known.slice(same), text.slice(same));
      known = text;
      if (!event.isComposing && !text.startsWith(emptyLines)) forget();
    });
    // Letters, the input method's keys and what is pasted come as text. All other keys go to the game.
    field.addEventListener('keydown', (event) => {
      const isShortcut = event.ctrlKey || event.metaKey;
      const isText = isShortcut ? event.code === 'KeyV' : event.key.length === 1 || !event.code;
      if (event.isComposing || event.keyCode === 229 || isText) {
        event.stopPropagation();
      } else {
        forget();
      }
    });
    field.addEventListener('keypress', (event) => event.stopPropagation());

    let width = 0;
    const keepSize = () => {
      // A computer's keyboard takes no room, and its player may resize the window while writing.
      if (canvas.style.height || !matchMedia('(pointer: coarse)').matches) return;
      width = innerWidth;
      canvas.style.height = canvas.clientHeight + 'px';
    };
    const freeSize = () => {
      if (!canvas.style.height) return;
      canvas.style.height = '';
      window.dispatchEvent(new Event('resize'));
    };
    window.addEventListener('resize', () => {
      const isTurned = innerWidth !== width;
      if (isTurned) freeSize();
    });

    const place = () => {
      const needed = Math.min(bottom + 10, canvas.clientHeight);
      const covered = canvas.offsetTop + needed - visualViewport.offsetTop - visualViewport.height;
      canvas.style.transform = isWanted && covered > 0 ? `translateY(${-covered}px)` : '';
    };
    for (const change of ['resize', 'scroll']) visualViewport.addEventListener(change, place);
    // Nothing moves below a finger: what the game wants is done when it is lifted.
    let isHeld = false;
    const settle = () => {
      if (isHeld) return;
      if (!isWanted) {
        field.blur();
        // The page is as large as before when the keyboard has gone.
        setTimeout(() => isWanted || freeSize(), 500);
      } else if (document.activeElement !== field) {
        keepSize();
        field.focus({ preventScroll: true });
      }
      place();
    };
    window.addEventListener('touchstart', () => {
      isHeld = true;
      forget();
    }, true);
    for (const end of ['touchend', 'touchcancel', 'mouseup']) {
      window.addEventListener(end, (event) => {
        isHeld = event.touches?.length > 0;
        // Whoever has closed the keyboard and touches the field again wants it back.
        const isClosed = visualViewport.height > canvas.clientHeight - 100;
        if (event.type === 'touchend' && isWanted && isClosed) field.blur();
        settle();
      });
    }

    return {
      open(newBottom) {
        if (!isWanted) forget();
        isWanted = true;
        bottom = newBottom;
        settle();
      },
      close() {
        isWanted = false;
        settle();
      },
    };
  };

  let keyboard = null;
  Module['openKeyboard'] = (bottom, type) => (keyboard ??= make(type)).open(bottom);
  Module['closeKeyboard'] = () => keyboard?.close();
}
