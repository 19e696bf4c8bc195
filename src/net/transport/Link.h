#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

#include "net/Loop.h"
#include "net/packets/Core.h"

namespace veloria::net {

// Hears what happens on a link, always on the loop's thread.
class LinkOwner {
 public:
  virtual void OnLinkOpened() {}
  // The bytes are gone after the call.
  virtual void OnLinkMessage(std::span<const std::uint8_t> message) = 0;
  // Something arrived whole, yet it can't be deciphered. The link itself is still up.
  virtual void OnLinkGarbage(const std::string& error) = 0;
  // The link could not be made or is lost. Nothing follows. A clean end is one that the peer announced.
  virtual void OnLinkClosed(const std::string& reason, bool isClean) = 0;

 protected:
  ~LinkOwner() = default;
};

// A way for whole messages to one peer, over whichever transport. Both ends use the same kinds of links.
class Link {
 public:
  virtual ~Link() = default;

  // Hands a message over, from any thread; false when the link isn't up. Throws Error when it refuses the message:
  // too long, or too much still waits.
  virtual bool Send(std::span<const std::uint8_t> message, SendType type) = 0;

  // Ends the link with the transport's farewell, if it has one. The owner hears no more of it. Loop's thread.
  virtual void Close() = 0;

  // True while messages can be sent. Any thread may ask.
  virtual bool IsUp() const = 0;

  // Takes over what the server wishes for the link. Loop's thread.
  virtual void Configure(const RemoteConfigPacket& config) {}

  // Packets lost in the last second, -1 when the transport can't tell. Any thread may ask.
  virtual std::int64_t PacketsLost() const { return -1; }

  // Address and port of the other end, for log lines.
  virtual std::string Peer() const = 0;
};

// How much a peer may ask of us.
struct LinkLimits {
  std::size_t longestMessage = 0;  // received
  std::size_t mostWaiting = 0;     // bytes that wait to be sent
};

// Where a client's link goes.
struct LinkTarget {
  ConnectionProtocol protocol = ConnectionProtocol::Tcp;
  std::string host;
  std::uint16_t port = 0;
  bool isEncrypted = false;   // frames with a cipher of their own on ENet and KCP
  std::string authorityFile;  // a certificate authority to trust beside those of the system
};

// Begins to make a link; the owner hears how it ends. Throws Error when it can't even begin.
std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);

// Where a server waits for links.
struct ListenOptions {
  ConnectionProtocol protocol = ConnectionProtocol::Tcp;
  std::string address = "127.0.0.1";
  std::uint16_t port = 0;  // 0 takes any free one
  bool isEncrypted = false;
  std::string certificateFile;  // both needed by the secure transports, in PEM
  std::string keyFile;
  LinkLimits limits{.longestMessage = 256 * 1024, .mostWaiting = 4 * 1024 * 1024};
};

class Listener {
 public:
  virtual ~Listener() = default;
  virtual std::uint16_t Port() const = 0;
};

// Names the owner of a new link, which may not be open yet.
using Accept = std::function<LinkOwner*(std::shared_ptr<Link>)>;

// Waits for links until it is destroyed; those that were made stay. Loop's thread. Throws Error when the port is taken.
std::unique_ptr<Listener> Listen(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
