#pragma once

#include <typeinfo>

#include "net/packets/Core.h"

namespace veloria::net {

// Refers to the packet of a request, which can have any type. The packet must exist until the function that sends it
// returns. It can't be a constant, because missing room options are filled in.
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

// Encodes a request. Throws Error if clients can't send this action, or not with a packet of this type.
Bytes HandleAction(OutgoingPacketActions action, const OpRequest& request);

}  // namespace veloria::net
