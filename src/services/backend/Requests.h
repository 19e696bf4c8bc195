#pragma once

#include "services/backend/Post.h"

namespace veloria::requests {

// The words in which the rows of requests are written: a row names its arguments, its type, its fields in the order in
// which they travel, and the method by the function it calls.
using Text = std::string_view;
using On = const Post::Callback&;
using Timeout = std::optional<http::Duration>;
using Key = const std::string&;  // whoever asks again with the same one, also after a restart, gets the same answer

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

// Leaves a field out when its text is empty.
inline Post::Fields Unless(bool isLeftOut, Post::Field field) {
  return isLeftOut ? Post::Fields() : Post::Fields{std::move(field)};
}

}  // namespace veloria::requests
