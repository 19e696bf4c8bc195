#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

#include "net/Loop.h"
#include "net/packets/Core.h"

namespace veloria::net {

// Is told what happens on a link, always on the loop's thread.
class LinkOwner {
 public:
  virtual void OnLinkOpened() {}
  // Called with each message that arrives. The message's bytes are gone after the call.
  virtual void OnLinkMessage(std::span<const std::uint8_t> message) = 0;
  // Called when a complete message has arrived that can't be deciphered. The link stays open.
  virtual void OnLinkGarbage(const std::string& error) = 0;
  // Called when the link could not be made or is lost. It is the last call. `isClean` tells that the other side had
  // announced the end.
  virtual void OnLinkClosed(const std::string& reason, bool isClean) = 0;

 protected:
  ~LinkOwner() = default;
};

// Carries whole messages to one other side, over any of the transports. Both sides use the same classes.
class Link {
 public:
  virtual ~Link() = default;

  // Sends a message; any thread may call this. Gives false if the link isn't up. Throws Error if the message is too
  // long, or if too much still waits to be sent.
  virtual bool Send(std::span<const std::uint8_t> message, SendType type) = 0;

  // Ends the link. Says goodbye to the other side if the transport knows a way. The link's owner isn't told. Must be
  // called on the loop's thread.
  virtual void Close() = 0;

  // Whether messages can be sent now. Any thread may call this.
  virtual bool IsUp() const = 0;

  // Changes this link as the server's configuration demands. Must be called on the loop's thread.
  virtual void Configure(const RemoteConfigPacket& config) {}

  // The packets lost in the last second, or -1 if the transport can't tell. Any thread may call this.
  virtual std::int64_t PacketsLost() const { return -1; }

  // The address and port of the other side, for the log.
  virtual std::string Peer() const = 0;
};

// How much of this machine's memory the other side of a link may use.
struct LinkLimits {
  std::size_t longestMessage = 0;  // the longest message that is accepted, in bytes
  std::size_t mostWaiting = 0;     // how many bytes may wait to be sent
};

// The server to which a client connects, and how.
struct LinkTarget {
  ConnectionProtocol protocol = ConnectionProtocol::Tcp;
  std::string host;
  std::uint16_t port = 0;
  bool isEncrypted = false;   // whether messages are put into enciphered frames; only for ENet and KCP
  std::string authorityFile;  // a certificate authority to be trusted besides those of the system
};

// Begins to make a link, and tells the owner how it ends. Throws Error if it can't even begin.
std::shared_ptr<Link> OpenLink(Loop& loop, const LinkTarget& target, LinkOwner& owner);

// The address at which a server waits for links, and how.
struct ListenOptions {
  ConnectionProtocol protocol = ConnectionProtocol::Tcp;
  std::string address = "127.0.0.1";
  std::uint16_t port = 0;  // 0 stands for any free port
  bool isEncrypted = false;
  std::string certificateFile;  // this file and the next one are needed by the encrypted transports, in PEM form
  std::string keyFile;
  LinkLimits limits{.longestMessage = 256 * 1024, .mostWaiting = 4 * 1024 * 1024};
};

class Listener {
 public:
  virtual ~Listener() = default;
  virtual std::uint16_t Port() const = 0;
};

// Called with each new link, which may not be open yet. Gives the link's owner.
using Accept = std::function<LinkOwner*(std::shared_ptr<Link>)>;

// Accepts links until the listener is destroyed. The links themselves stay. Must be called on the loop's thread. Throws
// Error if the port is taken.
std::unique_ptr<Listener> Listen(Loop& loop, const ListenOptions& options, Accept accept);

}  // namespace veloria::net
