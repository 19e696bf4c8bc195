#pragma once

#include "services/backend/Post.h"

namespace veloria::requests {

// Short names that keep each request on a few lines. A request lists its arguments, its type, and its fields in the
// order in which they are sent. The function that it calls decides on the HTTP method.
using Text = std::string_view;
using On = const Post::Callback&;
using Timeout = std::optional<http::Duration>;
using Key = const std::string&;  // requests with the same key get the same answer, even after a restart

inline void Get(RequestType type, const Post::Fields& query, On onComplete, On onError, Timeout timeout = {}) {
  Post::Request(type, http::Method::Get, query, onComplete, onError, timeout);
}
inline void Put(RequestType type, const Post::Fields& fields, On onComplete, On onError, Timeout timeout = {},
                Key key = {}) {
  Post::Request(type, http::Method::Put, fields, onComplete, onError, timeout,
                VelorHttpClient::RetryMode::UseApiSetting, key);
}
inline void Create(RequestType type, const Post::Fields& fields, On onComplete, On onError, Timeout timeout = {},
                   Key key = {}) {
  Post::Request(type, http::Method::Post, fields, onComplete, onError, timeout,
                VelorHttpClient::RetryMode::UseApiSetting, key);
}

// Makes a list with one field, or an empty list if `isLeftOut` is true.
inline Post::Fields Unless(bool isLeftOut, Post::Field field) {
  return isLeftOut ? Post::Fields() : Post::Fields{std::move(field)};
}

}  // namespace veloria::requests
