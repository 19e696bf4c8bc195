#include "server/page/DeviceCookie.h"

#include <algorithm>
#include <cctype>

#include "base/Error.h"
#include "server/http/WebPage.h"
#include "server/page/Pass.h"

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

std::string CookieFor(const Core& core, const HttpRequest& request, const std::string& device) {
  constexpr const char* limits = "; Path=/device; Max-Age=34560000; Secure; HttpOnly; SameSite=Strict\r\n";
  return "Set-Cookie: " + NameOf(core, request.port) + "=" + device + limits;
}

}  // namespace

HttpResponse DeviceCookie(const Core& core, const HttpRequest& request) {
  if (request.method != Method::Post) return {.status = 405};
  // A form of a foreign page could otherwise put somebody else's id here.
  if (!request.Header("origin").ends_with("//" + request.Header("host"))) return {.status = 403};
  constexpr const char* secret = "Cache-Control: no-store\r\n";
  if (request.body.empty())
    return {.body = Cookie(request, NameOf(core, request.port)), .type = "text/plain", .heads = secret};
  if (!IsDeviceId(request.body)) return {.status = 400};
  // Friends in another home share one address, and could lead each other to a foreign account.
  return {.body = request.isFromElsewhere ? "" : MakePass(core, request.body, request.from),
          .type = "text/plain",
          .heads = secret + CookieFor(core, request, request.body)};
}

HttpResponse ComeByPass(const Core& core, const std::string& pass, const HttpRequest& request) try {
  std::string heads = "Cache-Control: no-store\r\nLocation: /play/\r\n";
  heads += CookieFor(core, request, DeviceOf(core, pass, request.from));
  if (request.query.contains("talk")) heads += "Set-Cookie: talk=1; Path=/play; Max-Age=600; SameSite=Strict\r\n";
  return {.status = 302, .heads = heads};
} catch (const Error&) {
  return WebPage(true,
                 "<p>این راه دیگر باز نیست. به بازی برگردید و دوباره امتحان کنید.</p>"
                 "<p dir=\"ltr\">This way is no longer open. Go back to the game, and try again.</p>",
                 403);
}

}  // namespace veloria::server
