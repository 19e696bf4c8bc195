/*
 * Finds the server whose port begins the path and hands it the page's connection, as a WebSocket
 * or, after a POST, through streams_; requests with an x-link header bring pieces for such a
 * stream.
 */
#include "server/core/PageLinks.h"

#include "base/Numbers.h"

namespace veloria::server {

HttpResponse PageLinks::Answer(const std::string& path, const HttpRequest& request) {
  if (const std::string link = request.Header("x-link"); !link.empty()) {
    return {.status = streams_.Add(link, IntegerOrNone(request.Header("x-piece")), request.body) ? 200 : 404};
  }
  // "8080/chat" gives the door "8080" and the way "/chat"; without a slash the way is empty.
  const std::size_t slash = std::min(path.find('/'), path.size());
  const auto door = doors_.find(path.substr(0, slash));
  if (door == doors_.end()) return {.status = 404};
  const bool isByRequests = request.method == Method::Post;
  return {.takeOver = [this, isByRequests, admit = door->second, way = path.substr(slash),
                       heads = request.headers](auto stream) {
    const net::WebSocketRequest wanted{std::move(stream), way, heads};
    isByRequests ? streams_.Open(wanted, admit) : admit(wanted);
  }};
}

}  // namespace veloria::server
