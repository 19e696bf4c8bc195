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

EM_JS(void, veloriaCopy, (const char* text), {
  globalThis.navigator?.clipboard?.writeText(UTF8ToString(text)).catch((problem) => {
    console.warn('Nothing is copied:', problem);
  });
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
