#include "server/http/ForeignPage.h"

#include "base/WebAddress.h"

namespace veloria::server {

bool IsForForeignPage(const HttpRequest& request) {
  const std::string host = request.Header("host");
  // The name of a foreign page can lead to this machine itself. Nothing but the name tells then, since TLS isn't used.
  const bool isFromHere = request.isPlain && !request.isReadableByOthers;
  if (isFromHere && !host.empty() && !IsInOwnNetwork("http://" + host)) return true;
  // Browsers add the headers below, and let no page change them. Older ones leave out those that begin with "Sec-".
  const std::string site = request.Header("sec-fetch-site");
  // Where a service worker keeps the game, it is the one that asks for the page when somebody opens a link. The browser
  // then no longer tells that this is for a document.
  const std::string use = request.Header("sec-fetch-dest");
  const bool isOpened = request.method == Method::Get && request.Header("sec-fetch-mode") == "navigate" &&
                        (use == "document" || use == "empty");
  if (!site.empty() && site != "same-origin" && site != "none" && !isOpened) return true;
  const std::string origin = request.Header("origin");
  return !origin.empty() && !isOpened && !origin.ends_with("//" + host);
}

}  // namespace veloria::server
