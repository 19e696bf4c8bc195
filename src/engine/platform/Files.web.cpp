#include "engine/platform/Files.h"

#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>

#include <memory>

using OnRead = std::function<void(std::string bytes)>;

// clang-format off
EM_JS(void, veloriaLoad, (const char* path, void* onRead), {
  const load = Module['load'] || (() => Promise.reject());
  load(UTF8ToString(path)).catch(() => new ArrayBuffer(0)).then((file) => {
    const place = _malloc(file.byteLength);
    HEAPU8.set(new Uint8Array(file), place);
    _TakeFile(onRead, place, file.byteLength);
    _free(place);
  });
});
// clang-format on

extern "C" EMSCRIPTEN_KEEPALIVE void TakeFile(void* onRead, const char* bytes, int size) {
  (*std::unique_ptr<OnRead>(static_cast<OnRead*>(onRead)))(std::string(bytes, static_cast<std::size_t>(size)));
}

namespace veloria {

void ReadLater(const std::string& path, OnRead onRead) { veloriaLoad(path.c_str(), new OnRead(std::move(onRead))); }

}  // namespace veloria
