#include "engine/platform/Motion.h"

#include <emscripten/em_js.h>

// clang-format off
EM_JS(bool, veloriaWantsLessMotion, (), {
  return !!globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches;
});
// clang-format on

namespace veloria {

void Motion::Ask() { isReduced = veloriaWantsLessMotion(); }

}  // namespace veloria
