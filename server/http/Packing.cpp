#include "server/http/Packing.h"

#include <list>
#include <mutex>

#include "base/Encoding.h"

namespace veloria::server {

namespace {

// The size in bytes from which answers are compressed. Smaller ones fit into one network packet anyway.
constexpr std::size_t smallestPacked = 1000;

// Packs a large answer. Most of these are the same for all clients, such as the configuration, so the last few are kept
// and packed only once.
std::string PackLarge(const std::string& body) {
  constexpr std::size_t kept = 4;
  struct Answer {
    std::string body;
    std::string packed;
  };
  static std::mutex mutex;
  static std::list<Answer> answers;  // the latest compressed answers, the most recently used one first
  {
    const std::lock_guard lock(mutex);
    const auto known = std::ranges::find(answers, body, &Answer::body);
    if (known != answers.end()) {
      answers.splice(answers.begin(), answers, known);
      return known->packed;
    }
  }
  std::string packed = Gzip(body);
  const std::lock_guard lock(mutex);
  answers.push_front({body, packed});
  if (answers.size() > kept) answers.pop_back();
  return packed;
}

}  // namespace

void PackAnswer(const HttpRequest& request, HttpResponse& response) {
  constexpr std::size_t large = 64 * 1024;
  const bool isText = response.type.starts_with("text/") || response.type.starts_with("application/json");
  const bool isAsked =
      request.Header("accept-encoding").find("gzip") != std::string::npos && request.Header("range").empty();
  if (!isAsked || !isText || !response.file.empty() || response.body.size() < smallestPacked) return;
  response.body = response.body.size() < large ? Gzip(response.body) : PackLarge(response.body);
  response.isPacked = true;
}

}  // namespace veloria::server
