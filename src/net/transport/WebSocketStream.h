#pragma once

#include <boost/beast/core/role.hpp>
#include <map>

#include "net/transport/Stream.h"

namespace veloria::net {

// Takes what a client sends in the messages of a WebSocket as one stream of bytes, and answers in the same way. The
// headers are those of the client's request for the WebSocket, which has come through the stream `below`.
std::unique_ptr<Stream> MakeWebSocketStream(std::unique_ptr<Stream> below,
                                            const std::map<std::string, std::string>& headers);

// The library Beast calls these functions to close a WebSocket's stream.
void beast_close_socket(Stream& stream);

template <typename Handler>
void async_teardown(boost::beast::role_type, Stream& stream, Handler&& handler) {
  beast_close_socket(stream);
  asio::post(stream.get_executor(), [held = std::forward<Handler>(handler)]() mutable { held(error_code()); });
}

}  // namespace veloria::net
