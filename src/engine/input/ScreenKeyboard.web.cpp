#include "engine/input/ScreenKeyboard.h"

#include <SDL2/SDL.h>
#include <emscripten/emscripten.h>

#include "base/Unicode.h"
#include "engine/draw/Window.h"

// Tests run the game outside a browser, where web/keyboard.js isn't there.
// clang-format off
EM_JS_DEPS(veloriaKeyboard, "$stringToNewUTF8");

EM_JS(void, veloriaOpenKeyboard, (int bottom), {
  Module.openKeyboard?.(bottom, (...texts) => {
    const [erased, typed] = texts.map((text) => stringToNewUTF8(text));
    _TypeInVeloria(erased, typed);
    [erased, typed].forEach(_free);
  });
});
EM_JS(void, veloriaCloseKeyboard, (), { Module.closeKeyboard?.(); });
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
