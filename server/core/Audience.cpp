/*
 * Keeps one session for each connected player and turns events on the connections into calls of
 * OnArrived, OnRequest and OnGone.
 */
#include "server/core/Audience.h"

namespace veloria::server {

void Audience::Send(const std::string& player, Action action, const net::Bytes& payload, net::SendType sendType) {
  const auto session = sessions_.find(player);
  if (session != sessions_.end()) session->second->Send(action, payload, sendType);
}

std::optional<net::ErrorPacket> Audience::OnConnect(net::Session& session, const net::ConnectPacket&,
                                                    net::RemoteConfigPacket& config) {
  // Entered before OnArrived runs, so that a Send from there already finds this session.
  sessions_[session.PlayerId()] = &session;
  OnArrived(session.PlayerId(), config);
  return std::nullopt;
}

void Audience::OnPacket(net::Session& session, const net::Envelope& envelope) {
  OnRequest(session.PlayerId(), envelope);
}

void Audience::OnDisconnect(net::Session& session) {
  // Erased first, so that OnGone no longer counts or reaches this player.
  sessions_.erase(session.PlayerId());
  OnGone(session.PlayerId());
}

}  // namespace veloria::server
