#include "engine/input/ScreenKeyboard.h"

#include <SDL2/SDL.h>
#include <emscripten/emscripten.h>

#include "base/Unicode.h"
#include "engine/draw/Window.h"

// A browser opens its keyboard for a text field of the page alone, and only while it handles a touch. So an invisible
// field takes what the player writes, and each change of its text is passed on to the game. The keyboard may alter
// words that it has already written, and deletes only what is there: the field keeps the text since the last touch,
// behind some empty lines.
//
// The keyboard covers the lower part of the page, or makes the page smaller. The canvas keeps its size and moves up, as
// far as the game's own field needs.
// clang-format off
EM_JS_DEPS(veloriaKeyboard, "$stringToNewUTF8");

EM_JS(void, veloriaOpenKeyboard, (int bottom), {
  if (typeof document === 'undefined') return;  // the game runs outside a browser, for tests
  let keyboard = Module['keyboard'];
  if (!keyboard) {
    keyboard = Module['keyboard'] = { isWanted: false, bottom: 0 };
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
    const emptyLines = '\n'.repeat(9);
    let known = emptyLines;
    keyboard.forget = () => {
      known = field.value = emptyLines;
    };
    field.addEventListener('input', (event) => {
      const text = field.value;
      let same = 0;
      while (same < known.length && known[same] === text[same]) ++same;
      // An emoji has two parts, which are never sent alone.
      const last = known.charCodeAt(same - 1);
      if (last >= 0xd800 && last < 0xdc00) --same;
      const [erased, typed] = [known, text].map((whole) => stringToNewUTF8(whole.slice(same)));
      _TypeInVeloria(erased, typed);
      [erased, typed].forEach(_free);
      known = text;
      if (!event.isComposing && !text.startsWith(emptyLines)) keyboard.forget();
    });
    // Letters, the input method's keys and what is pasted come as text. All other keys go to the game.
    field.addEventListener('keydown', (event) => {
      const isShortcut = event.ctrlKey || event.metaKey;
      const isText = isShortcut ? event.code === 'KeyV' : event.key.length === 1 || !event.code;
      if (event.isComposing || event.keyCode === 229 || isText) {
        event.stopPropagation();
      } else {
        keyboard.forget();
      }
    });
    field.addEventListener('keypress', (event) => event.stopPropagation());

    const canvas = Module['canvas'];
    let width = 0;
    const keepSize = () => {
      // A computer's keyboard takes no room, and its player may resize the window while writing.
      if (canvas.style.height || !matchMedia('(pointer: coarse)').matches) return;
      width = innerWidth;
      canvas.style.height = canvas.clientHeight + 'px';
    };
    const freeSize = () => {
      if (!canvas.style.height) return;
      canvas.style.height = "";
      window.dispatchEvent(new Event('resize'));
    };
    window.addEventListener('resize', () => {
      const isTurned = innerWidth !== width;
      if (isTurned) freeSize();
    });

    keyboard.place = () => {
      const view = window.visualViewport || { offsetTop: 0, height: innerHeight };
      const needed = Math.min(keyboard.bottom + 10, canvas.clientHeight);
      const covered = canvas.offsetTop + needed - view.offsetTop - view.height;
      canvas.style.transform = keyboard.isWanted && covered > 0 ? `translateY(${-covered}px)` : "";
    };
    if (window.visualViewport) {
      for (const change of ['resize', 'scroll']) visualViewport.addEventListener(change, keyboard.place);
    }
    // Nothing moves below a finger: what the game wants is done when it is lifted.
    let isHeld = false;
    keyboard.settle = () => {
      if (isHeld) return;
      if (!keyboard.isWanted) {
        field.blur();
        // The page is as large as before when the keyboard has gone.
        setTimeout(() => keyboard.isWanted || freeSize(), 500);
      } else if (document.activeElement !== field) {
        keepSize();
        field.focus({ preventScroll: true });
      }
      keyboard.place();
    };
    window.addEventListener('touchstart', () => {
      isHeld = true;
      keyboard.forget();
    }, true);
    for (const end of ['touchend', 'touchcancel', 'mouseup']) {
      window.addEventListener(end, (event) => {
        isHeld = event.touches?.length > 0;
        // Whoever has closed the keyboard and touches the field again wants it back.
        const isClosed = window.visualViewport && visualViewport.height > canvas.clientHeight - 100;
        if (event.type === 'touchend' && keyboard.isWanted && isClosed) field.blur();
        keyboard.settle();
      });
    }
  }
  if (!keyboard.isWanted) keyboard.forget();
  keyboard.isWanted = true;
  keyboard.bottom = bottom;
  keyboard.settle();
});

EM_JS(void, veloriaCloseKeyboard, (), {
  const keyboard = Module['keyboard'];
  if (!keyboard) return;
  keyboard.isWanted = false;
  keyboard.settle();
});
// clang-format on

// Erases the signs before the caret that `erased` holds, and writes others.
extern "C" EMSCRIPTEN_KEEPALIVE void TypeInVeloria(const char* erased, const char* typed) {
  using namespace veloria;
  using Kind = RawInput::Kind;
  Window* const window = Window::Find();
  const std::string_view old = erased;
  for (std::size_t at = 0; at < old.size(); at = NextSign(old, at)) {
    window->PassOn({.kind = Kind::KeyDown, .text = "Backspace"});
    window->PassOn({.kind = Kind::KeyUp, .text = "Backspace"});
  }
  if (*typed) window->PassOn({.kind = Kind::Text, .text = typed});
}

namespace veloria {

void ScreenKeyboard::Open(const SDL_Rect& field) { veloriaOpenKeyboard(field.y + field.h); }
void ScreenKeyboard::Close() { veloriaCloseKeyboard(); }

}  // namespace veloria
