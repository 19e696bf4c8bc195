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

  // Whether no part of the client's next request has arrived yet.
  bool IsEmpty() const;

  // Whether the connection stays open for another request after the last one.
  bool KeepsAlive() const { return keepsAlive_; }
  // Whether the client waits for permission to send the body of its request; true only once for each request.
  bool AsksForLeave();

 private:
  struct Parser;

  // Notes how many bytes the unfinished request holds now, as all unfinished requests together may only take so much
  // memory.
  void Hold(std::size_t size);

  std::unique_ptr<Parser> parser_;
  std::size_t held_ = 0;
  int refusal_ = 0;
  bool keepsAlive_ = true;
  bool hasAsked_ = false;
};

}  // namespace veloria::server
