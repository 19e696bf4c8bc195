#include "server/matches/MatchSessions.h"

#include "base/Encoding.h"
#include "base/Random.h"
#include "base/SeldomLog.h"
#include "server/configuration/Limits.h"

namespace veloria::server {

using net::socketio::Event;
using net::socketio::Socket;

MatchSession::MatchSession(MatchSessions& sessions, std::string id)
    : sessions_(sessions),
      id_(std::move(id)),
      lost_(sessions.loop_, [this] { sessions_.handler_.OnLinkLost(*this); }),
      gone_(sessions.loop_, [this] { sessions_.End(*this); }) {}

void MatchSession::Send(Json body) {
  const std::int64_t size = std::ssize(body.Write());
  const std::string id = std::to_string(++lastSent_);
  unconfirmed_.push_back({id, Json::Record{{"PacketId", id}, {"Data", std::move(body)}}, size});
  if (socket_) socket_->Emit({"OnReceivedPacket", unconfirmed_.back().data});
  sessions_.Count(*this, size);
}

void MatchSession::EndSoon(const char* reason) {
  if (socket_) socket_->Close(reason);
  sessions_.Count(*this, -waitingBytes_);
  unconfirmed_.clear();
  gone_.Once({});
}

void MatchSessions::Count(MatchSession& session, std::int64_t bytes) {
  session.waitingBytes_ += bytes;
  waitingBytes_ += bytes;
  if (session.waitingBytes_ > limits::unconfirmed) session.EndSoon("it confirms nothing");
  if (waitingBytes_ <= limits::unconfirmedByAll) return;
  const auto most =
      std::ranges::max_element(sessions_, {}, [](const auto& entry) { return entry.second->waitingBytes_; });
  most->second->EndSoon("it confirms the least of all");
}

void MatchSessions::OnConnect(Socket& socket) { socket.Emit({"ConnectedToServer", {}}); }

void MatchSessions::OnEvent(Socket& socket, const Event& event) {
  const auto& [name, data] = event;
  MatchSession* const session = Find(socket);
  if (name == "Begin" && !session) {
    Begin(socket);
  } else if (name == "Resume" && !session) {
    Resume(socket, data["StickyConnectionId"].As<std::string>());
  } else if (name == "OnReceivedPacket" && session) {
    Receive(*session, data);
  } else if (name == "OnDeliveryPacket" && session) {
    const auto id = data["PacketId"].As<std::string>();
    std::int64_t confirmed = 0;
    std::erase_if(session->unconfirmed_, [&](const auto& packet) {
      if (packet.id != id) return false;
      confirmed += packet.size;
      return true;
    });
    Count(*session, -confirmed);
  } else if (name == "KeepAlive.Req") {
    socket.Emit({"KeepAlive.Res", {}});
  }
}

void MatchSessions::OnDisconnect(Socket& socket) {
  MatchSession* const session = Find(socket);
  if (!session) return;
  linked_.erase(&socket);
  session->socket_ = nullptr;
  session->gone_.Once(longestAbsence_);
  // Reports the lost connection a moment later, since the loss may be noticed while the server is still sending a
  // message to all members of a room.
  session->lost_.Once({});
}

void MatchSessions::Begin(Socket& socket) {
  const std::string id = NewRandomId();
  const auto session = std::make_shared<MatchSession>(*this, id);
  Link(*session, socket);
  sessions_.emplace(id, session);
  socket.Emit({"Begin", Json::Record{{"StickyConnectionId", id}}});
}

void MatchSessions::Resume(Socket& socket, const std::string& id) {
  const auto found = sessions_.find(id);
  if (found == sessions_.end()) return socket.Emit({"OnResume", Json::Record{{"result", "UnSuccess"}}});
  MatchSession& session = *found->second;
  // Closes the player's old connection when they come back on a new one; the server may not have noticed yet that the
  // old one is dead.
  if (Socket* const old = session.socket_) old->Close("its player is back on another link");
  session.lost_.Stop();
  session.gone_.Stop();
  Link(session, socket);
  socket.Emit({"OnResume", Json::Record{{"result", "Success"}}});
  for (const auto& packet : session.unconfirmed_) socket.Emit({"OnReceivedPacket", packet.data});
}

// Accepts a player's messages strictly in the order of their numbers. If some were lost with the last connection, later
// ones aren't confirmed: the client then sends them again, behind the lost ones.
void MatchSessions::Receive(MatchSession& session, const Json& packet) {
  const auto number = packet["PacketNumber"].As<std::int32_t>();
  if (session.lastReceived_ >= 0 && number > session.lastReceived_ + 1) return;
  session.socket_->Emit({"OnDeliveryPacket", Json::Record{{"PacketNumber", number}}});
  if (number <= session.lastReceived_) return;
  session.lastReceived_ = number;
  const std::shared_ptr<MatchSession> held = sessions_.at(session.id_);
  try {
    handler_.OnPacket(session, Json::Parse(DecodeBase64(packet["Data"].As<std::string>()), {.depth = 64}));
  } catch (const std::exception& error) {
    log::WriteSeldom(log::Level::Warning, std::string("A packet to the match server can't be used: ") + error.what());
  }
}

void MatchSessions::End(MatchSession& session) {
  Count(session, -session.waitingBytes_);
  const auto held = sessions_.extract(session.id_);
  handler_.OnGone(session);
  // Deletes the ended session a moment later, since this function may have been called by the session's own timer.
  loop_.Post([session = held.mapped()] {});
}

void MatchSessions::Link(MatchSession& session, Socket& socket) {
  session.socket_ = &socket;
  linked_[&socket] = &session;
}

MatchSession* MatchSessions::Find(const Socket& socket) const {
  const auto found = linked_.find(&socket);
  return found == linked_.end() ? nullptr : found->second;
}

}  // namespace veloria::server
