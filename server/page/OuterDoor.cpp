#include "server/page/OuterDoor.h"

#include "base/Replace.h"
#include "base/WebAddress.h"
#include "net/server/OwnHosts.h"

namespace veloria::server {

namespace {

// Whether somebody in the host's own network has called the public number. Routers that lead them back in show them by
// a private number, or by the public one. Whoever has called a public name stays there, since it never changes.
bool IsAtHome(const HttpRequest& request) {
  const std::string host = HostOf(request.Header("host"));
  const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
  return isNumber && (IsInOwnNetwork("http://" + request.from) || request.from == host);
}

}  // namespace

OuterDoor::OuterDoor(int port, const net::Certificate& own, const std::string& link, int homePort,
                     HttpServer::Handler inside)
    : link_(link),
      key_(link.substr(link.rfind('/') + 1)),
      homePort_(homePort),
      inside_(std::move(inside)),
      server_("0.0.0.0", port, own, std::chrono::seconds(20), key_) {
  server_.Start([this](const HttpRequest& request) { return Answer(request); });
}

// The link's key becomes a cookie, which opens the door for all that the page asks. It is the cookie's name, so that
// several hosts behind one number don't take each other's away.
HttpResponse OuterDoor::Answer(const HttpRequest& request) const {
  HttpRequest wanted = request;
  wanted.isFromElsewhere = true;
  const std::string begin = "/" + key_;
  const bool isByLink = request.path.starts_with(begin);
  if (isByLink) wanted.path = request.path.substr(begin.size());
  HttpResponse response;
  if (wanted.path.empty() || (isByLink && wanted.path == "/play/")) {
    // Browsers take along what stands behind a "#", such as the way to a table.
    const std::string place = IsAtHome(request) ? Home() : "";
    response = {.status = 302, .heads = "Location: " + place + "/play/\r\nCache-Control: no-store\r\n"};
  } else {
    response = inside_(wanted);
  }
  // Links that a player sends from another home have to work for others there.
  const std::string home = response.type == "application/json" ? Home() : "";
  if (!home.empty()) response.body = ReplaceAll(std::move(response.body), home, link_);
  // The first page leads on to https:// and perhaps to another name, for which the browser hasn't got the cookie yet.
  if (request.isPlain) response.body = ReplaceAll(std::move(response.body), "'/play/", "'" + begin + "/play/");
  if (isByLink) response.heads += "Set-Cookie: " + key_ + "=1; Path=/; Max-Age=34560000; HttpOnly; SameSite=Lax\r\n";
  return response;
}

std::string OuterDoor::Home() const {
  const std::vector<std::string> own = net::OwnAddresses();
  return own.empty() ? "" : "http://" + own.front() + ":" + std::to_string(homePort_);
}

}  // namespace veloria::server
