#include "server/page/OuterDoor.h"

#include "base/Replace.h"
#include "base/WebAddress.h"
#include "net/server/OwnHosts.h"
#include "server/configuration/Records.h"
#include "server/http/WebPage.h"

namespace veloria::server {

namespace {

// Whether somebody in the host's own network has called the public number. Routers that lead them back in show them by
// a private number, or by the public one. Whoever has called a public name stays there, since it never changes.
bool IsAtHome(const HttpRequest& request) {
  const std::string host = HostOf(request.Header("host"));
  const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
  return isNumber && (IsInOwnNetwork("http://" + request.from) || request.from == host);
}

// The key at the end of a link such as http://5.6.7.8:8640/KEY.
std::string KeyOf(const std::string& link) {
  const std::size_t slash = link.find('/', link.find("://") + 3);
  return slash == link.npos ? "" : link.substr(slash + 1);
}

// The number of whoever has called the web server in front. What callers say of themselves stands before that.
std::string CallerOf(const HttpRequest& request) {
  const std::string callers = request.Header("x-forwarded-for");
  return callers.substr(callers.find_last_of(", ") + 1);
}

}  // namespace

OuterDoor::OuterDoor(int port, const net::Certificate& own, const std::string& link, int homePort,
                     HttpServer::Handler inside)
    : link_(link),
      isBehindWebServer_(link.starts_with("https://")),
      key_(KeyOf(link)),
      homePort_(homePort),
      inside_(std::move(inside)),
      server_(isBehindWebServer_ ? "127.0.0.1" : "0.0.0.0", port, isBehindWebServer_ ? net::Certificate() : own,
              std::chrono::seconds(20), isBehindWebServer_ ? "" : key_) {
  server_.Start([this](const HttpRequest& request) { return Answer(request); });
}

// The link's key becomes a cookie, which opens the door for all that the page asks. It is the cookie's name, so that
// several hosts behind one number don't take each other's away.
HttpResponse OuterDoor::Answer(const HttpRequest& request) const {
  HttpRequest wanted = request;
  wanted.isFromElsewhere = true;
  if (isBehindWebServer_) {
    wanted.isPlain = wanted.isReadableByOthers = false;
    wanted.from = CallerOf(request);
  }
  const std::string begin = "/" + key_;
  const bool hasKeyInPath = !key_.empty() && request.path.starts_with(begin);
  const bool isByLink = hasKeyInPath || (!key_.empty() && request.query.contains(key_));
  if (hasKeyInPath) wanted.path = request.path.substr(begin.size());
  // Silence would look like a fault of the web server in front.
  if (isBehindWebServer_ && !isByLink && request.Header("cookie").find(key_) == std::string::npos) {
    return WebPage(
        true,
        "<p>فقط کسانی که پیوند این میزبان را دارند می‌توانند بیایند.</p>"
        "<p>Only who has this host's link gets in.</p>",
        403);
  }
  HttpResponse response;
  if (wanted.path.empty() || (hasKeyInPath && wanted.path == "/play/")) {
    // Browsers take along what stands behind a "#", such as the way to a table.
    const std::string place = IsAtHome(request) ? Home() : "";
    response = {.status = 302, .heads = "Location: " + place + "/play/\r\nCache-Control: no-store\r\n"};
  } else {
    response = inside_(wanted);
  }
  // The home screen of some phones has cookies of its own, so the game needs the key there, too.
  if (!key_.empty() && response.file.extension() == ".webmanifest") {
    response.body = configuration::ReadText(std::exchange(response.file, {}));
    response.body = ReplaceAll(std::move(response.body), "\"./\"", "\"./?" + key_ + "\"");
  }
  // Links that a player sends from another home have to work for others there.
  const std::string home = response.type == "application/json" ? Home() : "";
  if (!home.empty()) response.body = ReplaceAll(std::move(response.body), home, link_);
  // The first page leads on to https:// and perhaps to another name, for which the browser hasn't got the cookie yet.
  if (wanted.isPlain) response.body = ReplaceAll(std::move(response.body), "'/play/", "'" + begin + "/play/");
  if (isByLink) {
    response.heads += "Set-Cookie: " + key_ + "=1; Path=/; Max-Age=34560000; HttpOnly; SameSite=Lax" +
                      (isBehindWebServer_ ? "; Secure" : "") + "\r\n";
  }
  return response;
}

std::string OuterDoor::Home() const {
  if (isBehindWebServer_) return "";
  const std::vector<std::string> own = net::OwnAddresses();
  return own.empty() ? "" : "http://" + own.front() + ":" + std::to_string(homePort_);
}

}  // namespace veloria::server
