#include "server/core/PageLinks.h"

namespace veloria::server {

HttpResponse PageLinks::Answer(const std::string& path, const HttpRequest& request) const {
  const std::size_t slash = std::min(path.find('/'), path.size());
  const auto door = doors_.find(path.substr(0, slash));
  if (door == doors_.end()) return {.status = 404};
  return {.takeOver = [admit = door->second, way = path.substr(slash), heads = request.headers](auto stream) {
    admit({std::move(stream), way, heads});
  }};
}

}  // namespace veloria::server
