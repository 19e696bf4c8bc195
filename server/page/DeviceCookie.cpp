#include "server/page/DeviceCookie.h"

#include <algorithm>
#include <cctype>

namespace veloria::server {

namespace {

// Browsers send a cookie to all ports of a host, and to whoever has the same address in another network. So the name
// tells to which services the id belongs.
std::string NameOf(const Core& core, int port) { return "device-" + std::to_string(port) + "-" + core.secrets.Host(); }

bool IsDeviceId(const std::string& text) {
  return !text.empty() && text.size() <= 100 &&
         std::ranges::all_of(text, [](unsigned char sign) { return std::isalnum(sign) || sign == '-'; });
}

std::string Cookie(const HttpRequest& request, const std::string& name) {
  const std::string all = "; " + request.Header("cookie");
  const std::string begin = "; " + name + "=";
  const std::size_t found = all.find(begin);
  if (found == all.npos) return {};
  const std::size_t value = found + begin.size();
  return all.substr(value, all.find(';', value) - value);
}

}  // namespace

HttpResponse DeviceCookie(const Core& core, const HttpRequest& request) {
  if (request.method != Method::Post) return {.status = 405};
  // A form of a foreign page could otherwise put somebody else's id here.
  if (!request.Header("origin").ends_with("//" + request.Header("host"))) return {.status = 403};
  const std::string name = NameOf(core, request.port);
  constexpr const char* secret = "Cache-Control: no-store\r\n";
  if (request.body.empty()) return {.body = Cookie(request, name), .type = "text/plain", .heads = secret};
  if (!IsDeviceId(request.body)) return {.status = 400};
  constexpr const char* limits = "; Path=/device; Max-Age=34560000; Secure; HttpOnly; SameSite=Strict\r\n";
  return {.heads = secret + ("Set-Cookie: " + name + "=" + request.body + limits)};
}

}  // namespace veloria::server
