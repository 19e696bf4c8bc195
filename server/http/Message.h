#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace veloria::net {
class Stream;
}

namespace veloria::server {

enum class Method { Get, Put, Post, Delete, Other };

// One request, with its address split up and decoded.
struct HttpRequest {
  Method method = Method::Get;
  std::string path;  // the path of the requested address, which begins with "/"
  std::map<std::string, std::string> query;
  std::map<std::string, std::string> headers;  // the request's headers, by their names in small letters
  std::string body;
  bool isPlain = false;             // whether the request came in plain text
  bool isReadableByOthers = false;  // whether it did so from another machine
  std::string from;                 // the address of that machine; empty for this one
  int port = 0;                     // the port of this machine to which it came
  bool isFromElsewhere = false;     // whether a friend in another home has sent it

  std::string Header(const std::string& name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
  }
  std::string Query(const std::string& name) const {
    const auto found = query.find(name);
    return found == query.end() ? "" : found->second;
  }
};

struct HttpResponse {
  int status = 200;
  std::string body;
  std::string type = "application/json";
  std::string heads = {};           // further header lines, each with its line end
  std::filesystem::path file = {};  // if this is set, the file is sent as the answer instead of `body`
  bool isPacked = false;            // whether the answer's body is compressed with gzip
  // Whether the client gets a WebSocket in place of the answer, in which they go on with encrypted requests. Without a
  // certificate the server sends the answer after all.
  bool opensTls = false;
  // If this is set, the client gets no answer: the function takes their connection, for something other than HTTP.
  std::function<void(std::shared_ptr<net::Stream>)> takeOver = {};
};

}  // namespace veloria::server
