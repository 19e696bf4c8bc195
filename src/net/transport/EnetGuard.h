#pragma once

struct _ENetHost;

namespace veloria::net {

// Lets a server's ENet socket drop datagrams that would cost the server far more than their sender.
void Guard(_ENetHost& host);

}  // namespace veloria::net
