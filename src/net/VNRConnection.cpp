/*
 * Runs a connection across two threads: the network loop opens the link, signs in, sends pings and
 * reconnects, while the owner's thread receives the events. Connect opens the link,
 * OnConnectionOpened asks for the configuration, and ApplyConfig starts the pings and reports
 * Connected. A link error, a late configuration or an overdue ping answer leads back through
 * Reconnect. Events cross to the owner through Raise, so the state that the owner sees can lag
 * behind the loop's own. The tokens and the player's id are used on both sides and lie behind a
 * mutex.
 */
#include "net/VNRConnection.h"

#include <charconv>
#include <thread>

#include "base/Log.h"
#include "base/Uptime.h"

namespace veloria::net {

using std::chrono::milliseconds;
using std::chrono::system_clock;

namespace {

constexpr const char* className = "VNRConnection";
constexpr milliseconds longestWaitForConfig{5000};

std::int64_t UnixMilliseconds() {
  return std::chrono::duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// Both the stored time and the time compared with it must come from here, or the time asleep would
// distort the difference.
Clock::time_point WithSleep() { return Clock::now() + TimeAsleep(); }

// The whole text must be a number: for "12a" parsing stops before the end, which is an error. An
// empty text needs its own check, because there parsing stops at the end at once.
std::int64_t ParseTime(const Text& text) {
  std::int64_t time = 0;
  const char* const end = text ? text->data() + text->size() : nullptr;
  if (!text || std::from_chars(text->data(), end, time).ptr != end || text->empty()) {
    throw Error("No time in a message");
  }
  return time;
}

// Returns its argument, so that the constructor can check a value while it initializes a member
// with it. The reference is valid only as long as the argument.
const std::string& Filled(const std::string& value, const char* name) {
  if (value.empty()) throw RevavIzodaroException(std::string(name) + " Cant Be NullOrEmpty");
  return value;
}

}  // namespace

VNRConnection::VNRConnection(MainThreadQueue& queue, std::string appToken, std::int32_t appVersion, std::string ip,
                             std::uint16_t port, bool isEncrypted, ConnectionProtocol connectionProtocol,
                             LogType logType, std::string authorityFile)
    : queue_(queue),
      events_(queue),
      appToken_(Filled(appToken, "appToken")),
      appVersion_(appVersion),
      logType_(logType),
      logUtil_([this](LogData record) { OnLog(std::move(record)); }),
      connection_(loop_, {connectionProtocol, Filled(ip, "ip"), port, isEncrypted, std::move(authorityFile)}, logUtil_,
                  *this),
      pingUtil_(loop_, [this] { OnRequestPing(); }),
      waitForConfig_(loop_, [this] {
        logUtil_.LogNormal(className, "WaitForConfigTimerOnElapsed",
                           "Connection Wait For Config Timeout Exceeded, so reconnecting...");
        Reconnect();
      }) {
  logUtil_.LogNormal(className, "Constructor", "RevavIzodaro Connection Initialized");
}

VNRConnection::~VNRConnection() { Dispose(); }

void VNRConnection::Init(std::function<void()> onBegun) {
  // Set here already, because the state Connecting reaches the owner's thread only after the loop
  // has run and the event has come back.
  if (shownState_ == PlayerState::None) attempt_.emplace();
  loop_.Post([this, onBegun = std::move(onBegun)] {
    Connect();
    // Also raised when Connect had nothing to do, so a repeated Init still gets its callback. An
    // event for the state Connecting is posted before it.
    if (onBegun) Raise(onBegun);
  });
}

void VNRConnection::SetKey(std::shared_ptr<DatagramKey> key) {
  loop_.Post([this, key = std::move(key)] { connection_.SetKey(key); });
}

// Passes the attempt that the owner was last told about, not the loop's current one. Being ready
// for an old link therefore doesn't count as being ready for a newer one that the owner hasn't
// heard of yet.
void VNRConnection::SetIsReady(bool isReady) { connection_.SetReady(isReady ? shownAttempt_ : -1); }

bool VNRConnection::SendOp(OutgoingPacketActions packetAction, const OpRequest& opRequest, SendType sendType,
                           bool isInternal) {
  try {
    if (isDisposed_) throw Error("The connection is disposed of");
    Envelope envelope{.action = packetAction, .payload = HandleAction(packetAction, opRequest)};
    {
      std::scoped_lock lock(mutex_);
      // Until the server has given a client token, the request for the configuration carries the
      // sign-in token. Other requests then go out without a token.
      const bool isStranger = !clientToken_ && packetAction == OutgoingPacketActions::ConnectWithRemoteConfig;
      envelope.clientToken = isStranger ? signInToken_ : clientToken_;
    }
    // Internal messages such as pings are dropped without a log entry while there is no link.
    // Other messages are left to the connection to accept or refuse.
    if (isInternal && !connection_.IsConnected()) return false;
    return connection_.Send(envelope, sendType);
  } catch (const Error& error) {
    logUtil_.LogError(className, "SendOp", error.what());
    return false;
  }
}

void VNRConnection::Dispose() {
  // The exchange lets exactly one call do the work, so the destructor may follow an explicit
  // Dispose.
  if (isDisposed_.exchange(true)) return;
  // Waits until the network loop has stopped the connection. The loop itself never waits for this thread once
  // `isDisposed_` is set, so they can't block each other.
  events_.Close();
  // The connection and the timers belong to the loop's thread, so they are stopped there, while
  // the loop still runs.
  loop_.Run([this] {
    connection_.Stop();
    pingUtil_.Stop();
    waitForConfig_.Stop();
  });
  loop_.Stop();
}

system_clock::time_point VNRConnection::LastServerTime() const {
  const std::int64_t time = lastServerTime_;
  // 0 stands for "no message yet".
  return time == 0 ? system_clock::now() : system_clock::time_point(milliseconds(time));
}

std::string VNRConnection::PlayerId() const {
  std::scoped_lock lock(mutex_);
  return playerId_;
}

void VNRConnection::SetPlayerId(std::string playerId) {
  std::scoped_lock lock(mutex_);
  playerId_ = std::move(playerId);
}

void VNRConnection::SetSignInToken(std::string token) {
  std::scoped_lock lock(mutex_);
  static_cast<Text&>(signInToken_) = std::move(token);
}

void VNRConnection::Connect() {
  // The flag stays set from here until a valid configuration arrives or Reconnect clears it, so
  // further calls don't disturb an attempt under way.
  if (isConnecting_ || isDisposed_) return;
  isConnecting_ = true;
  pingUtil_.Stop();
  // The owner hears of Connecting once per outage: after three failed attempts in a row the state
  // is still Connecting, and no further event is raised.
  if (state_ == PlayerState::None || state_ == PlayerState::Connected) RaiseState(PlayerState::Connecting);
  connection_.Init();
}

void VNRConnection::Reconnect() {
  // Without this, Connect would take the failed attempt for one still under way and return at
  // once.
  isConnecting_ = false;
  Connect();
}

void VNRConnection::OnConnectionOpened() {
  // Limits the wait for the configuration. If ApplyConfig doesn't stop this timer in time, it
  // calls Reconnect.
  waitForConfig_.Once(longestWaitForConfig);
  retries_ = 0;
  ConnectPacket request{.appToken = appToken_, .appVersion = appVersion_};
  // Without a known id the field stays absent instead of being sent as an empty text.
  if (std::string id = PlayerId(); !id.empty()) request.clientId = std::move(id);
  SendOp(OutgoingPacketActions::ConnectWithRemoteConfig, request);
}

void VNRConnection::OnConnectionError(const std::string& error) {
  logUtil_.LogError(className, "OnConnectionError", error);
  logUtil_.LogNormal(className, "OnConnectionClosed",
                     "Connection Reconnect Retry " + std::to_string(++retries_) + " , Wait to Connect...");
  Reconnect();
}

void VNRConnection::OnPacketReceived(Envelope envelope) {
  try {
    // Done for every message, pings included. If the time after it can't be read, the rest of the
    // message is dropped, but the new token is kept.
    CheckClientToken(envelope.clientToken);
    lastServerTime_ = ParseTime(envelope.serverTime);
    // A view into the envelope, not a copy. It must not be used after the envelope is moved into
    // the event below.
    const std::span<const std::uint8_t> payload =
        envelope.payload ? *envelope.payload : std::span<const std::uint8_t>();
    switch (envelope.action) {
      case OutgoingPacketActions::Mirror:
        return OnPing(Decode<MirrorPacket>(payload));
      case OutgoingPacketActions::ConnectWithRemoteConfig:
        if (!ApplyConfig(Decode<RemoteConfigPacket>(payload))) return;
        break;
      case OutgoingPacketActions::UnSubscribeVoiceChannel: {
        std::scoped_lock lock(mutex_);
        // Forgets the token that CheckClientToken has just compared or stored. The next message
        // that carries a token counts as bringing a new one, and the owner is told again.
        clientToken_.reset();
        break;
      }
      default:
        break;
    }
  } catch (const Error& error) {
    return logUtil_.LogError(className, "OnPacketDataReceived", error.what());
  }
  const bool isRefusal = envelope.action == OutgoingPacketActions::ConnectWithRemoteConfigError;
  // Before the configuration is applied, nothing but a refusal reaches the owner.
  if (!isRefusal && state_ != PlayerState::Connected) return;
  // Passes the message to the thread of the connection's owner, and checks only there whether the owner is ready for
  // messages. The owner may not know yet that the connection is made, because that event can still be waiting in the
  // queue.
  Raise([this, isRefusal, attempt = connection_.Attempt(), envelope = std::move(envelope)] {
    // The attempt was noted on the loop's thread when the message came, so a message still queued
    // during a reconnect is judged by its own link, not by the new one.
    if (!isRefusal && !connection_.IsReady(attempt)) return;
    // The handler is copied first, so that it may replace or clear `onPacketReceived` while it
    // runs.
    if (const auto handler = onPacketReceived) handler(envelope);
  });
}

void VNRConnection::CheckClientToken(const Text& token) {
  {
    // The lock ends before Raise, which can pause until the owner's thread has worked off events.
    // If that thread waited for this mutex meanwhile, neither could go on.
    std::scoped_lock lock(mutex_);
    if (clientToken_ == token) return;
    static_cast<Text&>(clientToken_) = token;
  }
  Raise([this, token] {
    if (const auto handler = onNewClientTokenReceived) handler(token);
  });
}

// Reads from the server's configuration how often to send pings, and starts them. Returns false if the configuration is
// invalid; the connection then waits for a valid one, and connects again if none comes.
bool VNRConnection::ApplyConfig(const std::optional<RemoteConfigPacket>& config) {
  if (!config || config->pingInterval <= 0) {
    logUtil_.LogError(className, "ConfigAndStart", config ? "No ping interval" : "Unreadable remote config");
    return false;
  }
  // The attempt is complete, so a later Connect may start a new one.
  isConnecting_ = false;
  // Set before the state is raised, so that the owner's handler for Connected already reads the
  // new id.
  SetPlayerId(config->playerId.value_or(""));
  peerDefaultTtl_ = milliseconds(config->peerDefaultTtl);
  connection_.ConfigPeer(*config);
  waitForConfig_.Stop();
  // Starts the count afresh. With the time from before an outage, the first ping could look
  // overdue and cause another reconnect.
  lastPingTime_ = WithSleep();
  pingUtil_.Start(milliseconds(config->pingInterval));
  RaiseState(PlayerState::Connected, config->roomCacheData, config->voiceChannelCache);
  logUtil_.LogNormal(className, "ConfigAndStart", "Remote Config Received");
  return true;
}

void VNRConnection::OnPing(const std::optional<MirrorPacket>& echo) {
  // Set before the content is read, so even an answer with an unreadable time proves that the link
  // works.
  lastPingTime_ = WithSleep();
  if (state_ == PlayerState::Connected) {
    // The answer returns the time that OnRequestPing wrote, so both times come from this device's
    // clock. Without an echo, ParseTime throws, and OnPacketReceived logs it.
    pingUtil_.SetLastPing(UnixMilliseconds(), ParseTime(echo ? echo->customData : Text()));
  }
}

void VNRConnection::OnRequestPing() {
  if (isAppPaused_) return;
  // With a limit of 10000 ms, an answer 10000 ms ago still allows another ping, and one 10001 ms
  // ago leads to a reconnect. The pause is checked first, so this can't happen while the
  // application is paused.
  if (WithSleep() - lastPingTime_ > peerDefaultTtl_) return Reconnect();
  SendOp(OutgoingPacketActions::Mirror, MirrorPacket{std::to_string(UnixMilliseconds())}, SendType::Reliable, true);
}

void VNRConnection::RaiseState(PlayerState state, std::optional<RoomCacheResponsePacket> room,
                               std::optional<VoiceChannelCacheResponsePacket> voice) {
  // The loop's state changes at once. `shownState_` follows when the event runs, so on the owner's
  // thread it changes together with the call of the handler.
  state_ = state;
  Raise([this, state, attempt = connection_.Attempt(), room = std::move(room), voice = std::move(voice)] {
    shownState_ = state;
    shownAttempt_ = attempt;
    state == PlayerState::Connecting ? void(attempt_.emplace()) : attempt_.reset();
    if (const auto handler = onPlayerStateChanged) handler(state, room, voice);
  });
}

void VNRConnection::OnLog(LogData record) {
  if (logType_ == LogType::None || record.logType > logType_) return;
  // A record made on the main thread is handed over directly and can overtake records that wait in
  // the queue.
  if (queue_.IsMainThread()) {
    if (const auto handler = onLogReceived) log::Guard("Log handler", [&] { handler(record); });
    return;
  }
  Raise([this, record = std::move(record)] {
    if (const auto handler = onLogReceived) handler(record);
  });
}

// Passes an event to the thread of the connection's owner. If too many events are waiting there, the network thread
// pauses, so that a fast server can't fill the memory. Pings pause as well, so the server may then disconnect this
// client. In a browser there is no other thread that could work meanwhile, so there this function never pauses.
void VNRConnection::Raise(std::function<void()> event) {
  constexpr int mostWaiting = 4096;
  // Dispose waits for the loop, so a disposed connection must not pause here. The main thread must
  // not pause either, because it is the one that empties the queue.
  while (waitingEvents_ >= mostWaiting && !isDisposed_ && !queue_.IsMainThread()) {
    std::this_thread::sleep_for(milliseconds(1));
  }
  // Counted before posting, because the event may run on the other thread before Post returns.
  ++waitingEvents_;
  events_.Post([this, event = std::move(event)] {
    // Gives the place back before the event runs, so it isn't lost if the handler throws.
    --waitingEvents_;
    event();
  });
}

}  // namespace veloria::net
