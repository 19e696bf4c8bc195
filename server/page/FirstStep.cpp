/*
 * Decides whether a request may open the game directly, and otherwise builds the page that leads
 * to an encrypted address. FirstStep gathers the names of this machine, writes them into the text
 * of secure.html, and remembers the chosen one in a cookie once the page reports it as "place" in
 * the query.
 */
#include "server/page/FirstStep.h"

#include <algorithm>

#include "base/Replace.h"
#include "base/WebAddress.h"
#include "net/server/OwnHosts.h"
#include "net/transport/Certificate.h"
#include "server/configuration/Records.h"

namespace veloria::server {

bool OpensGame(const HttpRequest& request) {
  const std::string place = "http://" + request.Header("host");
  const std::string host = HostOf(place);
  const bool isSingleWord = host.find_first_of(".:") == host.npos;
  return !request.isPlain || IsThisMachine(host) || (IsInOwnNetwork(place) && !isSingleWord);
}

std::vector<std::string> NamesHere() {
  std::vector<std::string> names = net::OwnNames();
  std::erase_if(names, [](const std::string& name) { return !name.ends_with(".local"); });
  return names;
}

HttpResponse FirstStep(const std::filesystem::path& folder, const std::string& certificate, const std::string& host,
                       const HttpRequest& request) {
  std::vector<std::string> names = net::PublicNames(certificate);
  // Elsewhere such a name can only belong to somebody else.
  if (!request.isFromElsewhere) std::ranges::copy(NamesHere(), std::back_inserter(names));
  const std::string note = "place-" + std::to_string(request.port) + "-" + host + "=";
  std::string list;
  // Two names become 'a.example','b.local', and JavaScript ignores the last comma.
  for (const std::string& name : names) list += "'" + name + "',";
  std::string page = configuration::ReadText(folder / "secure.html");
  // Both searched texts must stand in secure.html exactly like this, or the page gets no names and
  // no cookie name.
  page = ReplaceAll(ReplaceAll(std::move(page), "names = []", "names = [" + list + "]"), "'place='", "'" + note + "'");
  HttpResponse response{.body = std::move(page),
                        .type = "text/html; charset=utf-8",
                        .heads = "Content-Security-Policy: frame-ancestors 'none'\r\nCache-Control: no-store\r\n"};
  const std::string place = request.Query("place");
  // Nobody else's link may lead the reader to another host from now on.
  if (place == HostOf(request.Header("host")) || std::ranges::find(names, place) != names.end()) {
    response.heads += "Set-Cookie: " + note + place + "; Path=/play; Max-Age=34560000; SameSite=Strict\r\n";
  }
  return response;
}

}  // namespace veloria::server
