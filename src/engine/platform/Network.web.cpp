#include "engine/platform/Network.h"

#include <emscripten/em_js.h>

// clang-format off
EM_JS(bool, veloriaIsOnline, (), {
  return globalThis.navigator?.onLine ?? true;
});
// clang-format on

namespace veloria {

// The page's host may be the phone's own machine, which needs no network.
bool HasNetworkTo(const std::string& host) {
  return host == "localhost" || host.starts_with("127.") || veloriaIsOnline();
}

}  // namespace veloria
