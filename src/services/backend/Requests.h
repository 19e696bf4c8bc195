#pragma once

#include "services/backend/Post.h"

namespace veloria::requests {

// Short names for the types of parameters that most functions for requests to the back end have.
using Text = std::string_view;
using On = const Post::Callback&;
using Timeout = std::optional<http::Duration>;
// The idempotency key: the back end carries out only one of several requests with the same key.
using Key = const std::string&;

inline void Get(RequestType type, const Post::Fields& query, On onComplete, On onError, Timeout timeout = {}) {
  Post::Request(type, http::Method::Get, query, onComplete, onError, timeout);
}
inline void Put(RequestType type, const Post::Fields& fields, On onComplete, On onError, Timeout timeout = {},
                Key key = {}) {
  Post::Request(type, http::Method::Put, fields, onComplete, onError, timeout,
                VelorHttpClient::RetryMode::UseApiSetting, key);
}
inline void SendPost(RequestType type, const Post::Fields& fields, On onComplete, On onError, Timeout timeout = {},
                     Key key = {}) {
  Post::Request(type, http::Method::Post, fields, onComplete, onError, timeout,
                VelorHttpClient::RetryMode::UseApiSetting, key);
}

// Makes the list of parameters for a request. It contains this one parameter, or nothing if `isLeftOut` is true.
inline Post::Fields Unless(bool isLeftOut, Post::Field field) {
  return isLeftOut ? Post::Fields() : Post::Fields{std::move(field)};
}

}  // namespace veloria::requests
