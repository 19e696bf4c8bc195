#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "server/http/Message.h"

namespace veloria::server {

// Reads the requests of one connection out of its bytes, in whatever pieces these come.
class RequestReader {
 public:
  RequestReader();
  ~RequestReader();

  void Add(std::string_view bytes);

  // The next request, as soon as all of it has come; its path is the whole address as it was sent. Once `Refusal` has a
  // status there will be no further one.
  std::optional<HttpRequest> Next();
  int Refusal() const { return refusal_; }

  // Whether no data have come that belong to a further request.
  bool IsEmpty() const;

  // Whether the connection stays open for another request after the last one.
  bool KeepsAlive() const { return keepsAlive_; }
  // True once for a request whose client waits for permission to send its body.
  bool AsksForLeave();

 private:
  struct Parser;

  // Notes the present size of the unfinished request.
  void Hold(std::size_t size);

  std::unique_ptr<Parser> parser_;
  std::size_t held_ = 0;
  int refusal_ = 0;
  bool keepsAlive_ = true;
  bool hasAsked_ = false;
};

}  // namespace veloria::server
