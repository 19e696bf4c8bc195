#include "engine/platform/Phone.h"

#include <emscripten/em_js.h>

// clang-format off
EM_JS(void, veloriaVibrate, (), {
  globalThis.navigator?.vibrate?.(20);
});

EM_JS(bool, veloriaShare, (const char* words), {
  const text = UTF8ToString(words);
  if (!globalThis.navigator?.canShare?.({ text })) return false;
  navigator.share({ text }).catch((problem) => console.log('Nothing is shared:', problem.name));
  return true;
});

EM_JS(void, veloriaCopy, (const char* words), {
  const text = UTF8ToString(words);
  const { document, navigator } = globalThis;
  if (navigator?.clipboard) {
    navigator.clipboard.writeText(text).catch((problem) => console.warn('Nothing is copied:', problem));
    return;
  }
  // Pages at http:// can only copy what is selected.
  const copy = () => {
    const shown = document.createElement('pre');
    shown.textContent = text;
    shown.style = 'position: fixed; top: 0; opacity: 0; user-select: text; -webkit-user-select: text';
    document.body.append(shown);
    getSelection().selectAllChildren(shown);
    const isCopied = document.execCommand('copy');
    shown.remove();
    return isCopied;
  };
  // Safari does so only in the middle of a touch, so the text may have to wait for the next one.
  if (document && !copy()) addEventListener('touchend', copy, { once: true, capture: true });
});

// The opened page must not get hold of this one, which it could replace by a copy that asks for a phone number.
EM_JS(void, veloriaOpen, (const char* address), {
  globalThis.open?.(UTF8ToString(address), '_blank', 'noopener');
});
// clang-format on

namespace veloria {

void Phone::Vibrate() { veloriaVibrate(); }
bool Phone::Share(const std::string& text) { return veloriaShare(text.c_str()); }
void Phone::Copy(const std::string& text) { veloriaCopy(text.c_str()); }
bool Phone::Open(const std::string& address) {
  veloriaOpen(address.c_str());
  return true;
}

}  // namespace veloria
