#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

#include "net/packets/Core.h"
#include "net/transport/Certificate.h"
#include "net/transport/DatagramKey.h"
#include "net/transport/Loop.h"

namespace veloria::net {

// Receives the events of a network connection, always on the network loop's thread.
class LinkOwner {
 public:
  virtual void OnLinkOpened() {}
  // Called with each message that arrives. The message's bytes are only valid during the call.
  virtual void OnLinkMessage(std::span<const std::uint8_t> message) = 0;
  // Called when the other side has shown without any message that it is still there.
  virtual void OnLinkAlive() {}
  // Called when a complete message has arrived that can't be decrypted. The connection stays open.
  virtual void OnLinkGarbage(const std::string& error) = 0;
  // Called when the connection failed or was lost. After that no other function is called. `isClean` is true if the
  // other side has closed the connection properly.
  virtual void OnLinkClosed(const std::string& reason, bool isClean) = 0;

 protected:
  ~LinkOwner() = default;
};

// A network connection that sends and receives whole messages, over any of the supported protocols. Clients and servers
// use the same classes.
class Link {
 public:
  virtual ~Link() = default;

  // Sends a message. Returns false if the connection isn't open. Throws Error if the message is too long, or if too
  // many bytes are already waiting to be sent. May be called on any thread.
  virtual bool Send(std::span<const std::uint8_t> message, SendType type) = 0;

  // Closes the connection. Tells the other side if the protocol supports that. The connection's owner gets no event.
  // Must be called on the network loop's thread.
  virtual void Close() = 0;

  // Whether messages can be sent now. Any thread may call this.
  virtual bool IsUp() const = 0;

  // Applies the settings that the server sends to each client, such as timeouts. Must be called on the network loop's
  // thread.
  virtual void Configure(const RemoteConfigPacket& config) {}

  // The number of packets lost in the last second, or -1 if the protocol can't tell. Any thread may call this.
  virtual std::int64_t PacketsLost() const { return -1; }

  // The address and port of the other side, for the log.
  virtual std::string Peer() const = 0;
};

// Limits for one connection, so that the other side can't use up the memory of this machine.
struct LinkLimits {
  // The longest message that is accepted from the other side of the connection, in bytes.
  std::size_t longestMessage = 0;
  std::size_t mostWaiting = 0;  // the greatest number of bytes that may wait to be sent over the connection
};

// The address of the server to which a client connects, and the protocol to use.
struct LinkTarget {
  ConnectionProtocol protocol = ConnectionProtocol::Tcp;
  std::string host;
  std::uint16_t port = 0;
  bool isEncrypted = false;   // whether messages are encrypted by the game itself; only for the protocols ENet and KCP
  std::string authorityFile;  // the file of a certificate authority that is trusted in addition to those of the system
  // The name for which the server's certificate has to be valid, if `host` is only the number that belongs to it.
  std::string name = host;
  // The key for ENet and KCP. Without it these protocols only lead to this machine.
  std::shared_ptr<DatagramKey> key = {};
};

// The protocol by which this program reaches a server that offers the given one. Browsers know WebSockets alone, and
// the services accept these for all of their servers.
ConnectionProtocol ProtocolHere(ConnectionProtocol offered);

// Begins to connect, and reports the outcome to the owner. Throws Error if the attempt can't even begin.
std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);

// The address at which a server accepts connections, and the protocol.
struct ListenOptions {
  ConnectionProtocol protocol = ConnectionProtocol::Tcp;
  std::string address = "127.0.0.1";
  std::uint16_t port = 0;  // the port on which the server accepts connections; 0 stands for any free port
  bool isEncrypted = false;
  // With a certificate, the protocols Tcp and WebSocket are plain only for clients on this machine. All others have to
  // use TLS.
  Certificate certificate;
  // With this function, clients on other machines need a key of their own for the protocols ENet and KCP.
  FindDatagramKey findKey = {};
  LinkLimits limits{.longestMessage = 256 * 1024, .mostWaiting = 2 * 1024 * 1024};
};

class Listener {
 public:
  virtual ~Listener() = default;
  virtual std::uint16_t Port() const = 0;
};

// Called with each new connection that a server accepts; it may not be open yet. Returns the object that receives the
// connection's events.
using Accept = std::function<LinkOwner*(std::shared_ptr<Link>)>;

// Accepts connections until the listener is destroyed. The accepted connections stay. Must be called on the network
// loop's thread. Throws Error if the port is taken.
std::unique_ptr<Listener> Listen(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
