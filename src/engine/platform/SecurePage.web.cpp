#include "engine/platform/SecurePage.h"

#include <emscripten/em_js.h>

// Tests run the game outside a browser, where web/door.js isn't there.
// clang-format off
EM_JS(bool, veloriaIsSecureElsewhere, (), { return !!Module.door?.isSecureElsewhere; });
EM_JS(bool, veloriaIsSoonForgotten, (), { return !!Module.door?.isSoonForgotten; });
EM_JS(void, veloriaOpenSecurePage, (bool toTalk), { Module.door.openSecurePage(toTalk); });
EM_JS(bool, veloriaHasComeToTalk, (), { return !!Module.door?.hasComeToTalk(); });
// clang-format on

namespace veloria {

bool SecurePage::IsElsewhere() { return veloriaIsSecureElsewhere(); }
bool SecurePage::IsSoonForgotten() { return veloriaIsSoonForgotten(); }
void SecurePage::Open(bool toTalk) { veloriaOpenSecurePage(toTalk); }
bool SecurePage::HasComeToTalk() { return veloriaHasComeToTalk(); }

}  // namespace veloria
