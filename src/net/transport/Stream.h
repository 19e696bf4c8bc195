#pragma once

// What the TCP and the WebSocket links share. Heavy: only for the .cpp files of these transports.

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/steady_timer.hpp>

#include "base/Error.h"
#include "net/transport/Link.h"

namespace veloria::net {

namespace asio = boost::asio;
using asio::ip::tcp;

using boost::system::error_code;
using Socket = asio::basic_stream_socket<tcp, asio::io_context::executor_type>;
using Acceptor = asio::basic_socket_acceptor<tcp, asio::io_context::executor_type>;

// A plain or a TLS stream behind one type, so that the heavy templates of Beast are compiled once, not for both.
class Stream {
 public:
  using executor_type = asio::io_context::executor_type;
  using Done = std::function<void(error_code, std::size_t)>;
  using Shaken = std::function<void(error_code)>;

  virtual ~Stream() = default;
  virtual Socket& Raw() = 0;
  virtual bool IsPlain() const = 0;
  virtual void ShakeHandsAsClient(const std::string& host, Shaken done) = 0;
  virtual void ShakeHandsAsServer(Shaken done) = 0;

  // What Asio and Beast ask of a stream.
  executor_type get_executor() { return Raw().get_executor(); }
  template <typename Buffers, typename Handler>
  void async_read_some(const Buffers& buffers, Handler&& handler) {
    asio::mutable_buffer first;
    for (auto at = asio::buffer_sequence_begin(buffers); at != asio::buffer_sequence_end(buffers) && first.size() == 0;
         ++at) {
      first = *at;
    }
    ReadSome(first, Hold(std::forward<Handler>(handler)));
  }
  template <typename Buffers, typename Handler>
  void async_write_some(const Buffers& buffers, Handler&& handler) {
    WriteSome({asio::buffer_sequence_begin(buffers), asio::buffer_sequence_end(buffers)},
              Hold(std::forward<Handler>(handler)));
  }

 private:
  virtual void ReadSome(asio::mutable_buffer buffer, Done done) = 0;
  virtual void WriteSome(std::vector<asio::const_buffer> buffers, Done done) = 0;

  // Their handlers can only be moved, a function has to be copied.
  template <typename Handler>
  static Done Hold(Handler&& handler) {
    auto held = std::make_shared<std::decay_t<Handler>>(std::forward<Handler>(handler));
    return [held](error_code error, std::size_t count) { (*held)(error, count); };
  }
};

// Plain without TLS settings.
std::unique_ptr<Stream> MakeStream(Socket socket, std::shared_ptr<asio::ssl::context> context);

// The settings of a client that checks the server's certificate. Throws Error when the file can't be used.
std::shared_ptr<asio::ssl::context> MakeTlsClient(const std::string& authorityFile, bool isOnlyTls12);
// Throws Error when the files can't be used.
std::shared_ptr<asio::ssl::context> MakeTlsServer(const ListenOptions& options);

// Hands every accepted socket on, until it is destroyed.
std::unique_ptr<Listener> ListenForSockets(Loop& loop, const ListenOptions& options,
                                           std::function<void(Socket)> accepted);

std::string NameOf(const Socket& socket);

}  // namespace veloria::net
