/*
 * Carries a stream of bytes in the messages of a WebSocket that runs on another stream. The
 * client's request has already been read, so the handshake answers a copy rebuilt from its headers
 * and reads nothing first. Afterwards reads hand out bytes without telling where a message ends,
 * and each write becomes one binary message.
 */
#include "net/transport/WebSocketStream.h"

#include <boost/beast/websocket.hpp>

namespace veloria::net {

namespace {

class WebSocketStream final : public Stream {
 public:
  WebSocketStream(std::unique_ptr<Stream> below, const std::map<std::string, std::string>& headers)
      : below_(std::move(below)), stream_(*below_), request_(boost::beast::http::verb::get, "/", 11) {
    for (const auto& [name, value] : headers) request_.set(name, value);
    stream_.binary(true);
    stream_.auto_fragment(false);
    stream_.control_callback([this](boost::beast::websocket::frame_type, boost::beast::string_view) {
      if (onPong_) onPong_();
    });
  }

  Socket& Raw() override { return below_->Raw(); }
  bool IsPlain() const override { return below_->IsPlain(); }
  void ShakeHandsAsClient(const std::string&, Shaken done) override { done(asio::error::operation_not_supported); }
  void ShakeHandsAsServer(Shaken done) override { stream_.async_accept(request_, std::move(done)); }

  // Returns true to say that this layer sends the pings, so `WebSocketLink` sends none of its own.
  // Beast runs the control callback only during a read, so `onPong` stays silent while none is
  // under way.
  bool Ping(const std::function<void()>& onPong) override {
    onPong_ = onPong;
    const bool isSending = std::exchange(isPinging_, true);  // the library sends one ping at a time
    if (!isSending) {
      stream_.async_ping({}, [this](error_code error) {
        if (!error) isPinging_ = false;
      });
    }
    return true;
  }

 private:
  void ReadSome(asio::mutable_buffer buffer, Done done) override { stream_.async_read_some(buffer, std::move(done)); }
  void WriteSome(std::vector<asio::const_buffer> buffers, Done done) override {
    stream_.async_write(buffers, std::move(done));
  }

  // Must stand before `stream_`, which refers to it: members are destroyed in reverse order, so
  // the reference holds to the end.
  const std::unique_ptr<Stream> below_;
  boost::beast::websocket::stream<Stream&, false> stream_;
  boost::beast::http::request<boost::beast::http::empty_body> request_;
  std::function<void()> onPong_;
  bool isPinging_ = false;
};

}  // namespace

std::unique_ptr<Stream> MakeWebSocketStream(std::unique_ptr<Stream> below,
                                            const std::map<std::string, std::string>& headers) {
  return std::make_unique<WebSocketStream>(std::move(below), headers);
}

void beast_close_socket(Stream& stream) {
  error_code ignored;
  stream.Raw().close(ignored);
}

}  // namespace veloria::net
