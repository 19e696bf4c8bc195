/*
 * Keeps a session alive across several Socket.IO connections. Outgoing packets are numbered and
 * stay in `sendBuffers_` until the server confirms them; after a reconnect the session is resumed
 * under its old id and the unconfirmed ones are sent again. `Update` has to be called regularly
 * with the time that has passed: it sends the keep-alive messages, measures the ping and drops the
 * session when the server has been silent for too long.
 */
#include "net/socketio/StickyConnection.h"

#include "base/Encoding.h"
#include "base/Log.h"

namespace veloria::net {

StickyConnection::StickyConnection(MainThreadQueue& queue, std::string host, std::uint16_t port)
    : socketIO_(queue, std::move(host), port, [this](const socketio::Event& event) { OnEvent(event); }) {}

void StickyConnection::SendPacket(const Json& body) {
  Json packet;
  packet.Set("PacketNumber", ++lastPacketNumber_);
  packet.Set("Data", EncodeBase64(body.Write()));
  // Kept before it is sent. If the connection is down, `Emit` loses the event, and this copy is
  // what `OnResume` sends later.
  sendBuffers_.push_back({lastPacketNumber_, packet});
  socketIO_.Emit({"OnReceivedPacket", std::move(packet)});
}

void StickyConnection::Close() {
  // The handlers go first, so none of them is called for a connection that its owner has closed.
  OnReceivedPacket = {};
  OnConnectedToServer = {};
  OnResumed = {};
  OnKeepAlive = {};
  OnDisconnected = {};
  isConnected_ = false;
  isKeptAlive_ = false;
  sendBuffers_.clear();
  socketIO_.Close();
}

void StickyConnection::StartKeepAlive() {
  isKeptAlive_ = true;
  // Messages that keep the session alive are usually sent every two seconds. Lets the first one be sent in the next
  // frame.
  keepAliveTimer_ = 3;
}

void StickyConnection::OnEvent(const socketio::Event& event) {
  const auto& [name, data] = event;
  if (name == "ConnectedToServer") {
    // A lost link doesn't clear `isConnected_`; only `Close` and `Drop` do. If it is already true
    // here, this is a reconnect, and a session that is kept alive is resumed. Otherwise a new one
    // begins.
    if (std::exchange(isConnected_, true) && isKeptAlive_) {
      disconnectTimer_ = 0;
      socketIO_.Emit({"Resume", Json::Record{{"StickyConnectionId", stickyConnectionId_}}});
    } else {
      socketIO_.Emit({"Begin", {}});
      // Calls a copy, because the handler may call `Close`, which empties the member while the
      // function is still running.
      if (const auto handler = OnConnectedToServer) handler();
    }
  } else if (name == "Begin") {
    stickyConnectionId_ = data["StickyConnectionId"].As<std::string>();
  } else if (name == "OnResume") {
    OnResume(data);
  } else if (name == "OnDeliveryPacket") {
    const auto number = data["PacketNumber"].As<std::int32_t>();
    // A confirmation that comes twice finds nothing to erase.
    std::erase_if(sendBuffers_, [&](const SendBuffer& packet) { return packet.packetNumber == number; });
  } else if (name == "OnReceivedPacket") {
    ReadPacket(data);
  } else if (name == "KeepAlive.Res") {
    disconnectTimer_ = 0;
    isPingPending_ = false;
    ping_ = SincePing();
    if (const auto handler = OnKeepAlive) handler();
  }
}

void StickyConnection::OnResume(const Json& answer) {
  // An answer without a result counts as a success.
  if (answer.GetOr("result", std::string()) == "UnSuccess") {
    log::Info("Server Disconnect");
    return Drop(DisconnectMode::ServerDisconnect);
  }
  // The packets keep their numbers and stay in the list until they are confirmed, so another break
  // in the connection sends them once more.
  for (const SendBuffer& packet : sendBuffers_) socketIO_.Emit({"OnReceivedPacket", packet.data});
  if (const auto handler = OnResumed) handler();
}

// Reads a packet from the server. Confirms it first, because otherwise the server would send a packet that can't be
// read again and again. The text is never logged, because it may contain a password.
void StickyConnection::ReadPacket(const Json& packet) {
  const Json& id = packet["PacketId"];
  // The id goes back as text, whatever its type: the number 17 becomes "17".
  socketIO_.Emit({"OnDeliveryPacket", Json::Record{{"PacketId", id.IsText() ? id.As<std::string>() : id.Write()}}});
  const Json& data = packet["Data"];
  // The body may come as JSON text inside a string or as plain JSON.
  const Json body = data.IsText() ? Json::Parse(data.As<std::string>()) : data;
  const auto act = body["act"].As<std::string>();
  if (const auto handler = OnReceivedPacket) handler(body, act);
}

// Leaves the Socket.IO client running. Since `isConnected_` is false now, its next connection
// begins a new session instead of resuming this one.
void StickyConnection::Drop(DisconnectMode mode) {
  isConnected_ = false;
  isKeptAlive_ = false;
  sendBuffers_.clear();
  if (const auto handler = OnDisconnected) handler(mode);
}

float StickyConnection::SincePing() const {
  return std::chrono::duration<float, std::milli>(Clock::now() - pingStart_).count();
}

void StickyConnection::Update(float delta, float realDelta) {
  // Counts the time since the server's last sign of life; `KeepAlive.Res` and a reconnect set it
  // back to 0. In steps of 0.5 the sum is exactly 30 after 60 calls, and the 61st drops the
  // session.
  if (isConnected_ && (disconnectTimer_ += delta) > 30) {
    log::Info("LowConnection Disconnect = " + std::to_string(disconnectTimer_));
    Drop(DisconnectMode::LowConnection);
  }
  if (isKeptAlive_ && (keepAliveTimer_ += realDelta) > 2) {
    keepAliveTimer_ = 0;
    // While an answer is pending, further requests don't move the start, so the ping is measured
    // from the first unanswered one.
    if (!std::exchange(isPingPending_, true)) pingStart_ = Clock::now();
    socketIO_.Emit({"KeepAlive.Req", {}});
  }
  if (isPingPending_ && (pingTimer_ += realDelta) > 0.5f) {
    pingTimer_ = 0;
    // Raises the shown ping while the answer is overdue: with a last value of 80 ms and 600 ms of
    // waiting it becomes 600. The answer then sets the real value.
    ping_ = std::max(ping_, SincePing());
  }
}

void StickyConnection::Pause(std::chrono::system_clock::time_point now) {
  pauseTime_ = now;
  pauseDisconnectTime_ = disconnectTimer_;
}

void StickyConnection::Resume(std::chrono::system_clock::time_point now) {
  // Time spent paused counts as silence: 12 s before the pause and 10 s in it make 22. Starting
  // from the saved value keeps updates during the pause from counting twice, and a clock that was
  // set back adds nothing.
  disconnectTimer_ = pauseDisconnectTime_ + std::max(0.f, std::chrono::duration<float>(now - pauseTime_).count());
}

}  // namespace veloria::net
