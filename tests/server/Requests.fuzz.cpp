// Reads random bytes as an HTTP request to the server. Reading may only fail by throwing Error, and never crash.
#include "base/Error.h"
#include "server/http/Multipart.h"
#include "server/http/Target.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  using namespace veloria;
  const std::string_view bytes(reinterpret_cast<const char*>(data), size);
  const std::size_t line = std::min(bytes.find('\n'), bytes.size());
  server::HttpRequest request;
  request.headers["content-type"] = bytes.substr(0, line);
  request.body = bytes.substr(line);
  server::ReadMultipart(request);
  request.headers["content-type"] = "multipart/form-data; boundary=-";
  server::ReadMultipart(request);
  try {
    server::ReadTarget(bytes, request);
  } catch (const Error&) {
  }
  return 0;
}
