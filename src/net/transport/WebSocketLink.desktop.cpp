#include "net/transport/WebSocketLink.h"

#include <atomic>
#include <boost/asio/dispatch.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <limits>
#include <mutex>

#include "net/transport/Backlog.h"
#include "net/transport/WebSocketStream.h"

namespace veloria::net {

namespace {

namespace beast = boost::beast;
namespace websocket = beast::websocket;

constexpr LinkLimits webClientLimits{.longestMessage = 32 * 1024 * 1024, .mostWaiting = 32 * 1024 * 1024};
constexpr std::chrono::milliseconds longestHandshake{1000};
// A client must send its first request within this time after it has connected.
constexpr std::chrono::seconds longestWaitForRequest{5};
// How many bytes of that request may wait until they can be read.
constexpr std::size_t mostUnreadOfRequest = 64 * 1024;
// How much memory a link keeps for the next messages after a rare long one.
constexpr std::size_t mostKeptForReading = 16 * 1024;
// Browsers let a page that nobody sees work only once a minute. The browser itself answers pings at any time, so these
// show whether the page is still there.
constexpr std::chrono::seconds pingPause{4};

class WebSocketLink final : public Link, public std::enable_shared_from_this<WebSocketLink> {
 public:
  WebSocketLink(std::shared_ptr<Stream> below, const LinkLimits& limits, WebSocketWay way)
      : below_(std::move(below)), stream_(*below_), mostWaiting_(limits.mostWaiting), way_(std::move(way)) {
    stream_.read_message_max(limits.longestMessage);
    stream_.binary(!way_.isText);
    WaitFor(longestHandshake);
  }

  void Connect(const LinkTarget& target, LinkOwner& owner) {
    owner_ = &owner;
    isClient_ = true;
    const tcp::endpoint place(asio::ip::make_address(target.host), target.port);
    below_->Raw().async_connect(place, Next([this, target] {
                                  error_code ignored;
                                  below_->Raw().set_option(tcp::no_delay(true), ignored);
                                  below_->ShakeHandsAsClient(
                                      target.name, Next([this, target] {
                                        const std::string name = target.name + ":" + std::to_string(target.port);
                                        stream_.async_handshake(name, way_.path, Next([this] { Open(); }));
                                      }));
                                }));
  }

  void Start(Loop& loop, LinkOwner* owner) {
    owner_ = owner;
    if (!owner_) return;
    peer_ = NameOf(below_->Raw());
    greeting_ = std::make_unique<Timer>(loop, [this] { Fail("it said nothing"); });
    greeting_->Once(longestWaitForRequest);
    buffer_.max_size(mostUnreadOfRequest);
    below_->ShakeHandsAsServer(Next([this] {
      beast::http::async_read(*below_, buffer_, request_, [self = shared_from_this()](error_code error, std::size_t) {
        if (!self->owner_) return;
        if (error) return self->Fail(error.message());
        // Browsers let every page open a WebSocket to any port, but tell the page's address. Pages of the services come
        // by the HTTP server.
        if (self->request_.count(beast::http::field::origin) > 0) return self->Fail("a web page asked for it");
        self->Answer();
      });
    }));
  }

  void Start(Loop& loop, LinkOwner* owner, const WebSocketRequest& request) {
    owner_ = owner;
    if (!owner_) return;
    stream_.control_callback([this](websocket::frame_type, beast::string_view) { TellSign(); });
    pings_ = std::make_unique<Timer>(loop, [this] {
      // While a ping waits for a client who reads nothing, the library Beast bears no second one.
      if (!isUp_ || below_->Ping([this] { TellSign(); }) || std::exchange(isPinging_, true)) return;
      stream_.async_ping({}, [self = shared_from_this()](error_code) { self->isPinging_ = false; });
    });
    pings_->Every(pingPause);
    peer_ = NameOf(below_->Raw());
    request_ = {beast::http::verb::get, request.path, 11};
    for (const auto& [name, value] : request.headers) request_.set(name, value);
    Answer();
  }

  bool Send(std::span<const std::uint8_t> message, SendType) override {
    {
      std::scoped_lock lock(mutex_);
      if (!isUp_) return false;
      if (waitingBytes_ + message.size() > mostWaiting_) throw Error("Too many bytes wait to be sent");
      waitingBytes_ += message.size();
      waiting_.emplace_back(message.begin(), message.end());
      backlog_.Set(waitingBytes_);
      if (std::exchange(isWriting_, true)) return true;
    }
    asio::dispatch(below_->Raw().get_executor(), [self = shared_from_this()] { self->WriteOn(); });
    return true;
  }

  // Closes the connection. Only clients announce this to the other side. If a server did so, its clients would notice
  // the end of the connection later.
  void Close() override {
    owner_ = nullptr;
    const bool isFarewell = isUp_.exchange(false) && isClient_;
    if (isFarewell) {
      stream_.async_close(websocket::close_code::normal, [self = shared_from_this()](error_code) { self->Drop(); });
    } else if (!stream_.is_open() || !isClient_) {
      Drop();
    }
  }

  void Configure(const RemoteConfigPacket& config) override {
    WaitFor(std::chrono::milliseconds(config.peerDefaultTtl));
  }
  bool IsUp() const override { return isUp_; }
  std::string Peer() const override { return peer_; }

 private:
  // Opening a connection takes several steps. Returns a function that runs the next step if the last one has succeeded
  // and the connection is still wanted.
  Stream::Shaken Next(std::function<void()> step) {
    return [self = shared_from_this(), step = std::move(step)](error_code error) {
      if (!self->owner_) return;
      error ? self->Fail(error.message()) : step();
    };
  }

  void TellSign() {
    if (owner_) owner_->OnLinkAlive();
  }

  void Answer() {
    const std::string_view target(request_.target().data(), request_.target().size());
    if (target.substr(0, target.find('?')) != way_.path) return Fail("it asked for another path");
    stream_.async_accept(request_, Next([this] { Open(); }));
  }

  void WaitFor(std::chrono::milliseconds time) {
    stream_.set_option(websocket::stream_base::timeout{time, websocket::stream_base::none(), false});
  }

  void Drop() {
    if (greeting_) greeting_->Stop();
    if (pings_) pings_->Stop();
    error_code ignored;
    below_->Raw().close(ignored);
  }

  void Open() {
    if (greeting_) greeting_->Stop();
    buffer_.clear();
    buffer_.max_size(std::numeric_limits<std::size_t>::max());  // the stream itself limits the messages
    isUp_ = true;
    owner_->OnLinkOpened();
    if (owner_) Read();
  }

  void Read() {
    stream_.async_read(buffer_, [self = shared_from_this()](error_code error, std::size_t) {
      if (!self->owner_) return;
      if (error == websocket::error::closed) return self->Fail("closed by the peer", true);
      if (error) return self->Fail("R: " + error.message() + " - C: 1006");
      if (self->stream_.got_binary() != self->way_.isText) {
        const auto bytes = self->buffer_.data();
        self->owner_->OnLinkMessage({static_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
      }
      self->buffer_.clear();
      if (self->buffer_.capacity() > mostKeptForReading) self->buffer_.shrink_to_fit();
      if (self->owner_) self->Read();
    });
  }

  void WriteOn() {
    {
      std::scoped_lock lock(mutex_);
      if (!isUp_) return;
      isWriting_ = !waiting_.empty();
      if (!isWriting_) return;
      writing_ = std::move(waiting_.front());
      waiting_.pop_front();
    }
    stream_.async_write(asio::buffer(writing_), [self = shared_from_this()](error_code error, std::size_t) {
      if (error) return;  // if sending fails, the function that waits for incoming data reports the lost connection
      {
        std::scoped_lock lock(self->mutex_);
        self->waitingBytes_ -= self->writing_.size();
        self->backlog_.Set(self->waitingBytes_);
      }
      self->WriteOn();
    });
  }

  void Fail(const std::string& reason, bool isClean = false) {
    LinkOwner* const owner = std::exchange(owner_, nullptr);
    isUp_ = false;
    Drop();
    if (owner) owner->OnLinkClosed(reason, isClean);
  }

  const std::shared_ptr<Stream> below_;
  websocket::stream<Stream&, false> stream_;
  const std::size_t mostWaiting_;
  const WebSocketWay way_;
  LinkOwner* owner_ = nullptr;
  bool isClient_ = false;
  std::unique_ptr<Timer> greeting_;
  std::unique_ptr<Timer> pings_;
  bool isPinging_ = false;
  std::string peer_ = "somebody";
  beast::flat_buffer buffer_;
  beast::http::request<beast::http::string_body> request_;

  std::atomic<bool> isUp_ = false;
  std::mutex mutex_;  // protects the messages that wait to be sent against use by several threads at once
  std::deque<Bytes> waiting_;
  std::size_t waitingBytes_ = 0;
  Bytes writing_;
  bool isWriting_ = false;
  Backlog backlog_{[this] {
    asio::post(below_->get_executor(), [weak = weak_from_this()] {
      if (const auto self = weak.lock()) self->Fail(Backlog::reason);
    });
  }};
};

}  // namespace

std::shared_ptr<Link> OpenWebSocketLink(Loop& loop, const LinkTarget& target, LinkOwner& owner,
                                        const WebSocketWay& way) {
  auto link =
      std::make_shared<WebSocketLink>(MakeStream(Socket(loop.Context()), MakeTlsClient(target)), webClientLimits, way);
  link->Connect(target, owner);
  return link;
}

std::unique_ptr<Listener> ListenForWebSocketLinks(Loop& loop, const ListenOptions& options, Accept accept,
                                                  const WebSocketWay& way) {
  const bool isSecure = options.protocol == ConnectionProtocol::WebSocketSecure;
  return ListenForSockets(loop, options,
                          [&loop, door = TlsDoor(options.certificate, isSecure), limits = options.limits, way,
                           accept = std::move(accept)](Socket socket) {
                            const auto context = door.For(socket);
                            auto link =
                                std::make_shared<WebSocketLink>(MakeStream(std::move(socket), context), limits, way);
                            link->Start(loop, accept(link));
                          });
}

void AdmitWebSocketLink(Loop& loop, const WebSocketRequest& request, const LinkLimits& limits, Accept accept,
                        const WebSocketWay& way) {
  request.stream->MoveTo(loop.Context());
  loop.Post([&loop, request, limits, accept = std::move(accept), way] {
    auto link = std::make_shared<WebSocketLink>(request.stream, limits, way);
    link->Start(loop, accept(link), request);
  });
}

}  // namespace veloria::net
