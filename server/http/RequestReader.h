#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "server/http/Message.h"

namespace veloria::server {

// Reads the requests of one connection out of its bytes, in whatever pieces these come.
class RequestReader {
 public:
  // If there is a key, each request needs it in its address or in a cookie.
  explicit RequestReader(const std::string& key = {});
  ~RequestReader();

  void Add(std::string_view bytes);

  // Returns the client's next request as soon as all of it has come; its path is the whole address as it was sent. If
  // the client has sent something that can't be accepted, `Refusal` gives the HTTP status, and no further requests
  // follow.
  std::optional<HttpRequest> Next();
  int Refusal() const { return refusal_; }

  // Whether the client's next request lacks the key, which is clear before its body comes.
  bool IsStrange() const;

  // Whether no part of the client's next request has arrived yet.
  bool IsEmpty() const;

  // Whether the connection stays open after the last request, so that the client can send another one.
  bool KeepsAlive() const { return keepsAlive_; }
  // Whether the client waits for permission to send the body of its request; true only once for each request.
  bool AsksForLeave();

 private:
  struct Parser;

  // Notes how many bytes of memory the client's unfinished request takes, since all unfinished requests together may
  // only take so much.
  void Hold(std::size_t size);

  const std::string key_;
  std::unique_ptr<Parser> parser_;
  std::size_t held_ = 0;
  int refusal_ = 0;
  bool keepsAlive_ = true;
  bool hasAsked_ = false;
};

}  // namespace veloria::server
