#include "net/transport/WebSocketLink.h"

#include <emscripten/websocket.h>

#include "base/Error.h"
#include "base/KnownHost.h"
#include "base/Log.h"

namespace veloria::net {

namespace {

constexpr std::size_t mostWaiting = 32 * 1024 * 1024;

class PageLink final : public Link, public std::enable_shared_from_this<PageLink> {
 public:
  // Throws Error if the browser has no WebSockets.
  PageLink(std::string address, bool isText, LinkOwner& owner)
      : address_(std::move(address)), isText_(isText), owner_(&owner) {
    EmscriptenWebSocketCreateAttributes wish{.url = address_.c_str(), .protocols = nullptr, .createOnMainThread = true};
    socket_ = emscripten_websocket_new(&wish);
    if (socket_ <= 0) throw Error("there are no WebSockets here");
    emscripten_websocket_set_onopen_callback(
        socket_, this, [](int, const EmscriptenWebSocketOpenEvent*, void* link) { return Self(link)->Open(); });
    emscripten_websocket_set_onmessage_callback(
        socket_, this,
        [](int, const EmscriptenWebSocketMessageEvent* event, void* link) { return Self(link)->Read(*event); });
    emscripten_websocket_set_onclose_callback(
        socket_, this,
        [](int, const EmscriptenWebSocketCloseEvent* event, void* link) { return Self(link)->End(*event); });
  }
  ~PageLink() { Close(); }

  bool Send(std::span<const std::uint8_t> message, SendType) override {
    if (!isUp_) return false;
    std::size_t waiting = 0;
    emscripten_websocket_get_buffered_amount(socket_, &waiting);
    if (waiting + message.size() > mostWaiting) throw Error("Too many bytes wait to be sent");
    if (isText_) {
      emscripten_websocket_send_utf8_text(socket_, std::string(message.begin(), message.end()).c_str());
    } else {
      emscripten_websocket_send_binary(socket_, const_cast<std::uint8_t*>(message.data()), message.size());
    }
    return true;
  }

  void Close() override {
    isUp_ = false;
    const int socket = std::exchange(socket_, 0);
    if (socket == 0) return;
    constexpr int normal = 1000;
    emscripten_websocket_close(socket, normal, nullptr);
    emscripten_websocket_delete(socket);
  }

  bool IsUp() const override { return isUp_; }
  std::string Peer() const override { return address_; }

 private:
  // Keeps the link until the end of an event, in which its owner may let go of it.
  static std::shared_ptr<PageLink> Self(void* link) { return static_cast<PageLink*>(link)->shared_from_this(); }

  bool Open() {
    isUp_ = true;
    return log::Guard("A link", [this] { owner_->OnLinkOpened(); });
  }

  bool Read(const EmscriptenWebSocketMessageEvent& event) {
    if (event.isText != isText_) return false;
    const std::size_t size = event.numBytes - (event.isText ? 1 : 0);  // a zero stands behind a text
    return log::Guard("A link", [&] { owner_->OnLinkMessage({event.data, size}); });
  }

  bool End(const EmscriptenWebSocketCloseEvent& event) {
    const std::string reason = event.wasClean
                                   ? "closed by the peer"
                                   : std::string("R: ") + event.reason + " - C: " + std::to_string(event.code);
    const bool isClean = event.wasClean;
    Close();
    return log::Guard("A link", [&] { owner_->OnLinkClosed(reason, isClean); });
  }

  const std::string address_;
  const bool isText_;
  LinkOwner* const owner_;
  int socket_ = 0;
  bool isUp_ = false;
};

}  // namespace

// Links go through the port from which the page has come, since some browsers trust a host's own certificate there
// alone. The services know by the address to which of their servers a link wants to lead.
std::shared_ptr<Link> OpenWebSocketLink(Loop&, const LinkTarget& target, LinkOwner& owner, const WebSocketWay& way) {
  std::string address = KnownHost::Encrypt("http://" + target.host + "/link/" + std::to_string(target.port) + way.path);
  address.replace(0, 4, "ws");
  return std::make_shared<PageLink>(std::move(address), way.isText, owner);
}

}  // namespace veloria::net
