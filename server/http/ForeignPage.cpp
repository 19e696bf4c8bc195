#include "server/http/ForeignPage.h"

namespace veloria::server {

bool IsForForeignPage(const HttpRequest& request) {
  // Browsers add these headers, and let no page change them. Only older browsers leave out those that begin with
  // "Sec-".
  const std::string site = request.Header("sec-fetch-site");
  const bool isOpened =
      request.Header("sec-fetch-mode") == "navigate" && request.Header("sec-fetch-dest") == "document";
  if (!site.empty() && site != "same-origin" && site != "none" && !isOpened) return true;
  const std::string origin = request.Header("origin");
  return !origin.empty() && origin.substr(std::min(origin.find("//"), origin.size() - 2) + 2) != request.Header("host");
}

}  // namespace veloria::server
