/*
 * Lets the page load files. A Request travels through JavaScript as a bare pointer and comes back
 * twice: first to make room for the bytes, then to deliver them.
 */
#include "engine/platform/Files.h"

#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>

#include <memory>

namespace {

struct Request {
  std::function<void(std::string bytes)> onRead;
  std::string bytes;
};

}  // namespace

// clang-format off
EM_JS(void, veloriaLoad, (const char* path, void* request), {
  const load = Module['load'] || (() => Promise.reject());
  load(UTF8ToString(path)).catch(() => new ArrayBuffer(0)).then((file) => {
    const place = _MakeRoomForFile(request, file.byteLength);  // may move the whole memory
    HEAPU8.set(new Uint8Array(file), place);
    _TakeFile(request);
  });
});

EM_JS(bool, veloriaKeepsFiles, (), { return Module['isKept'] ? Module['isKept']() : true; });
// clang-format on

extern "C" EMSCRIPTEN_KEEPALIVE char* MakeRoomForFile(Request* request, int size) {
  // JavaScript fills this place directly, so the text must not be resized again before TakeFile.
  request->bytes.resize(static_cast<std::size_t>(size));
  return request->bytes.data();
}

extern "C" EMSCRIPTEN_KEEPALIVE void TakeFile(Request* request) {
  // Takes over the request that ReadLater created, which is deleted after `onRead` has run.
  const std::unique_ptr<Request> owned(request);
  owned->onRead(std::move(owned->bytes));
}

namespace veloria {

void ReadLater(const std::string& path, std::function<void(std::string bytes)> onRead) {
  // The path is read before this call returns, but the request has to outlive it. A failed load
  // arrives as 0 bytes.
  veloriaLoad(path.c_str(), new Request{std::move(onRead)});
}

bool AreFilesKept() { return veloriaKeepsFiles(); }

}  // namespace veloria
