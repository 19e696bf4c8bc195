#include "net/transport/TcpLink.h"

#include <sys/socket.h>

#include <array>
#include <atomic>
#include <boost/asio/dispatch.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/write.hpp>
#include <mutex>

#include "net/transport/Backlog.h"
#include "net/transport/Stream.h"
#include "net/transport/TcpFrames.h"

namespace veloria::net {

namespace {

// A TCP client accepts messages of up to `longestMessage` bytes. It sends none that are longer than `mostWaiting`,
// because the game's servers refuse them. Both numbers include the header of a message.
constexpr LinkLimits tcpClientLimits{.longestMessage = 32 * 1024 * 1024, .mostWaiting = 65535};

// Empties a buffer. Keeps its memory for the next messages, unless a rare long one has made it large.
void Clear(Bytes& buffer) {
  constexpr std::size_t mostKept = 16 * 1024;
  if (buffer.capacity() > mostKept) buffer = {};
  buffer.clear();
}

class TcpLink final : public Link, public std::enable_shared_from_this<TcpLink> {
 public:
  TcpLink(Socket socket, std::shared_ptr<asio::ssl::context> context, const LinkLimits& limits)
      : stream_(MakeStream(std::move(socket), std::move(context))), limits_(limits), frames_(limits.longestMessage) {}

  void Connect(const tcp::endpoint& place, const std::string& name, LinkOwner& owner) {
    owner_ = &owner;
    stream_->Raw().async_connect(place, [self = shared_from_this(), name](error_code error) {
      if (!self->owner_) return;
      if (error) return self->Fail(error);
      self->stream_->Raw().set_option(tcp::no_delay(true), error);
      self->stream_->ShakeHandsAsClient(name, self->Opened());
    });
  }

  void Start(LinkOwner* owner) {
    owner_ = owner;
    if (owner_) stream_->ShakeHandsAsServer(Opened());
  }

  bool Send(std::span<const std::uint8_t> message, SendType) override {
    {
      std::scoped_lock lock(mutex_);
      if (!isUp_) return false;
      const std::size_t size = message.size() + frameHeaderSize;
      if (size > limits_.mostWaiting) {
        throw Error("a message of " + std::to_string(message.size()) + " bytes is too long");
      }
      if (waiting_.size() + writing_.size() + size > limits_.mostWaiting) throw Error("LimitSessionBuffer Reached!");
      AppendFrame(waiting_, message);
      const bool isSent = !isWriting_ && WriteAtOnce();
      backlog_.Set(waiting_.size() + writing_.size());
      if (isWriting_ || isSent) return true;
      isWriting_ = true;
    }
    asio::dispatch(stream_->Raw().get_executor(), [self = shared_from_this()] { self->WriteOn(); });
    return true;
  }

  void Close() override {
    owner_ = nullptr;
    std::scoped_lock lock(mutex_);
    isUp_ = false;
    error_code ignored;
    stream_->Raw().shutdown(Socket::shutdown_both, ignored);
    stream_->Raw().close(ignored);
  }

  bool IsUp() const override { return isUp_; }
  std::string Peer() const override { return peer_; }

 private:
  // Returns the function to be called when the connection is ready, after the TLS handshake if it is encrypted.
  Stream::Shaken Opened() {
    peer_ = NameOf(stream_->Raw());
    return [self = shared_from_this()](error_code error) {
      if (!self->owner_) return;
      if (error) return self->Fail(error);
      self->isUp_ = true;
      self->owner_->OnLinkOpened();
      if (self->owner_) self->Read();
    };
  }

  void Read() {
    stream_->async_read_some(asio::buffer(chunk_), [self = shared_from_this()](error_code error, std::size_t count) {
      if (!self->owner_) return;
      if (error) return self->Fail(error);
      try {
        self->frames_.Feed({self->chunk_.data(), count}, [&](std::span<const std::uint8_t> message) {
          self->owner_->OnLinkMessage(message);
          return self->owner_ != nullptr;
        });
      } catch (const Error& broken) {
        return self->Fail(broken.what());
      }
      if (self->owner_) self->Read();
    });
  }

  // Tries to send the waiting data directly, without the network loop's thread, which is faster. Returns true if
  // everything was sent.
  bool WriteAtOnce() {
    if (!stream_->IsPlain()) return false;
    const ssize_t count =
        ::send(stream_->Raw().native_handle(), waiting_.data(), waiting_.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (count > 0) waiting_.erase(waiting_.begin(), waiting_.begin() + count);
    if (!waiting_.empty()) return false;
    Clear(waiting_);
    return true;
  }

  void WriteOn() {
    {
      std::scoped_lock lock(mutex_);
      Clear(writing_);
      if (!isUp_) return;
      std::swap(writing_, waiting_);
      backlog_.Set(writing_.size());
      isWriting_ = !writing_.empty();
      if (!isWriting_) return;
    }
    asio::async_write(*stream_, asio::buffer(writing_), [self = shared_from_this()](error_code error, std::size_t) {
      // If sending fails, does nothing. The connection is then lost, and the function that waits for incoming data
      // reports this.
      if (!error) self->WriteOn();
    });
  }

  void Fail(const error_code& error) { Fail(error == asio::error::eof ? "closed by the peer" : error.message()); }

  void Fail(const std::string& reason) {
    LinkOwner* owner = owner_;
    Close();
    if (owner) owner->OnLinkClosed(reason, false);
  }

  const std::unique_ptr<Stream> stream_;
  const LinkLimits limits_;
  LinkOwner* owner_ = nullptr;
  std::string peer_ = "somebody";
  FrameReader frames_;
  std::array<std::uint8_t, 4096> chunk_;

  std::atomic<bool> isUp_ = false;
  // Protects the bytes that wait to be sent, and the closing of the socket, against use by several threads at once.
  std::mutex mutex_;
  Bytes waiting_;
  Bytes writing_;
  bool isWriting_ = false;
  Backlog backlog_{[this] {
    asio::post(stream_->get_executor(), [weak = weak_from_this()] {
      if (const auto self = weak.lock()) self->Fail(Backlog::reason);
    });
  }};
};

}  // namespace

std::shared_ptr<Link> OpenTcpLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  error_code error;
  const auto address = asio::ip::make_address(target.host, error);
  if (error) throw Error("\"" + target.host + "\" is no literal address");
  auto link = std::make_shared<TcpLink>(Socket(loop.Context()), MakeTlsClient(target), tcpClientLimits);
  link->Connect({address, target.port}, target.name, owner);
  return link;
}

std::unique_ptr<Listener> ListenForTcpLinks(Loop& loop, const ListenOptions& options, Accept accept) {
  const bool isSecure = options.protocol == ConnectionProtocol::TcpSecure;
  return ListenForSockets(loop, options,
                          [door = TlsDoor(options.certificate, isSecure), limits = options.limits,
                           accept = std::move(accept)](Socket socket) {
                            const auto context = door.For(socket);
                            auto link = std::make_shared<TcpLink>(std::move(socket), context, limits);
                            link->Start(accept(link));
                          });
}

}  // namespace veloria::net
