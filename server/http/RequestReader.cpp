#include "server/http/RequestReader.h"

#include <atomic>

// The server reads HTTP requests with these headers of the library Boost. No other file of the server includes them,
// since they take long to compile.
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/string_body.hpp>

namespace veloria::server {

namespace {

namespace beast = boost::beast;
namespace http = beast::http;

// The longest body of a request, in bytes; uploaded files have at most 2 MiB.
constexpr std::uint64_t longestBody = 4 * 1024 * 1024;
// How much memory all requests that have only partly arrived may take together, since nobody knows yet who sends them.
// Above this limit only short requests are accepted; the saved records of players are short enough.
constexpr std::size_t mostUnfinished = 128 * 1024 * 1024;
constexpr std::size_t alwaysPasses = 256 * 1024;
// How many bytes may wait for the end of their line, before which the parser doesn't read them.
constexpr std::size_t mostUnparsed = 64 * 1024;
std::atomic<std::size_t> unfinished = 0;

std::string Text(beast::string_view view) { return {view.data(), view.size()}; }

Method MethodOf(http::verb verb) {
  switch (verb) {
    case http::verb::get:
      return Method::Get;
    case http::verb::put:
      return Method::Put;
    case http::verb::post:
      return Method::Post;
    case http::verb::delete_:
      return Method::Delete;
    default:
      return Method::Other;
  }
}

HttpRequest Convert(http::request<http::string_body>&& message) {
  HttpRequest request;
  request.method = MethodOf(message.method());
  request.path = Text(message.target());
  for (const auto& field : message) {
    std::string name = Text(field.name_string());
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    request.headers[name] = Text(field.value());
  }
  request.body = std::move(message.body());
  return request;
}

}  // namespace

struct RequestReader::Parser {
  void Begin() {
    request.emplace();
    request->body_limit(longestBody);
    request->eager(true);
  }

  beast::flat_buffer received;
  std::optional<http::request_parser<http::string_body>> request;
};

RequestReader::RequestReader(const std::string& key) : key_(key), parser_(std::make_unique<Parser>()) {
  parser_->Begin();
}
RequestReader::~RequestReader() { Hold(0); }

void RequestReader::Add(std::string_view bytes) {
  std::memcpy(parser_->received.prepare(bytes.size()).data(), bytes.data(), bytes.size());
  parser_->received.commit(bytes.size());
}

std::optional<HttpRequest> RequestReader::Next() {
  auto& [received, request] = *parser_;
  if (received.size() == 0 || refusal_ != 0) return std::nullopt;
  beast::error_code error;
  received.consume(request->put(received.data(), error));
  if (error && error != http::error::need_more) refusal_ = error == http::error::body_limit ? 413 : 400;
  if (received.size() > mostUnparsed) refusal_ = 400;
  if (IsStrange()) return std::nullopt;
  const bool isWhole = request->is_done();
  Hold(isWhole ? 0 : request->get().body().size());
  if (held_ > alwaysPasses && unfinished > mostUnfinished) refusal_ = 503;
  if (refusal_ != 0) {
    parser_->Begin();
    Hold(0);
  }
  if (refusal_ != 0 || !isWhole) return std::nullopt;
  keepsAlive_ = request->get().keep_alive();
  http::request<http::string_body> whole = request->release();
  parser_->Begin();
  hasAsked_ = false;
  return Convert(std::move(whole));
}

bool RequestReader::IsStrange() const {
  const auto& request = *parser_->request;
  if (key_.empty() || !request.is_header_done()) return false;
  const auto& head = request.get();
  return head.target().find(key_) == beast::string_view::npos &&
         head[http::field::cookie].find(key_) == beast::string_view::npos;
}

void RequestReader::Hold(std::size_t size) {
  unfinished += size - held_;
  held_ = size;
}

bool RequestReader::IsEmpty() const { return parser_->received.size() == 0; }

bool RequestReader::AsksForLeave() {
  const auto& request = *parser_->request;
  if (hasAsked_ || !request.is_header_done()) return false;
  hasAsked_ = beast::iequals(request.get()[http::field::expect], "100-continue");
  return hasAsked_;
}

}  // namespace veloria::server
