#pragma once

#include <typeinfo>

#include "net/packets/Core.h"

namespace veloria::net {

// A request packet of any type, only for the length of a call. Not for constants: missing room options are filled in
// in the caller's packet.
class OpRequest {
 public:
  template <typename Packet>
    requires(PacketType<std::remove_reference_t<Packet>> && !std::is_const_v<std::remove_reference_t<Packet>>)
  OpRequest(Packet&& packet)
      : type(typeid(std::remove_reference_t<Packet>)), packet(&packet), encode_([](const void* packet) {
          return net::Encode(*static_cast<const std::remove_reference_t<Packet>*>(packet));
        }) {}

  Bytes Encode() const { return encode_(packet); }

  const std::type_info& type;
  void* const packet;

 private:
  Bytes (*encode_)(const void*);
};

// The payload of a request. Throws Error when clients can't send this action, or not with a packet of this type.
Bytes HandleAction(OutgoingPacketActions action, const OpRequest& request);

}  // namespace veloria::net
