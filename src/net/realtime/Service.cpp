/*
 * Manages the single connection of a real-time service, from the search for the server's address
 * to the farewell. `Connect` creates a `ThreadDispatcher` and takes the address from the settings
 * or the load balancer; `Open` then builds the connection and either starts it or first asks for a
 * key. The dispatcher also serves as the mark of the current attempt: `End` clears `dispatcher_`,
 * and answers that arrive for an earlier dispatcher are dropped. Its `Update` asks for new keys
 * and warns about a missing link.
 */
#include "net/realtime/Service.h"

#include "base/Clock.h"
#include "base/Json.h"
#include "base/KnownHost.h"
#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "net/http/Outages.h"

namespace veloria {

using net::LogType;

class RealTimeService::ThreadDispatcher : public Component {
 public:
  // Set to null by the service's destructor, so a component that outlives its service does nothing
  // more.
  RealTimeService* service = nullptr;
  std::string host, port;  // the address of the real-time server, as soon as it is known
  // The time at which the other machine was last asked for a key; nothing if the connection needs none.
  std::optional<Clock::time_point> keyAskedAt;
  std::function<void()> onDone;  // called with the first key that comes

  // Writes into the log if the connection can't be made for ten seconds. A firewall may block the port of this service,
  // although the menu's requests to the back end get through.
  void Update() override {
    constexpr auto patience = std::chrono::seconds(10);
    constexpr auto keyPause = std::chrono::seconds(5);
    // While the address is still awaited or the link is up, the start of the wait moves along with
    // the clock. So `lacksLinkSince_` holds the last moment without trouble, and each new loss can
    // be logged once more.
    if (host.empty() || !service || service->IsConnected()) {
      lacksLinkSince_ = Clock::now();
      isTold_ = false;
      return;
    }
    // The other machine forgets its keys when its services start anew.
    if (keyAskedAt && Clock::now() >= std::max(*keyAskedAt + keyPause, lacksLinkSince_ + std::chrono::seconds(1))) {
      // Sets `keyAskedAt` anew, which spaces out the attempts. If the last key was asked for at
      // second 0 and the link is lost at second 20, the next requests go out at about seconds 21,
      // 26 and 31.
      service->AskForKey();
    }
    if (!isTold_ && Clock::now() >= lacksLinkSince_ + patience && !http::Outages::Has(host)) {
      isTold_ = true;
      log::Warning("No link to " + host + ", " + port + ". Does the firewall there let it in?");
    }
  }
  void OnQuit() override { End(); }
  void OnDestroy() override { End(); }

 private:
  void End() {
    // Acts only if the service still belongs to this component. `dispatcher_` is cleared before
    // the service's `End` runs, so that `End` doesn't destroy this object a second time while it
    // is already going away.
    if (!service || service->dispatcher_ != this) return;
    service->dispatcher_ = nullptr;
    service->End();
  }

  Clock::time_point lacksLinkSince_ = Clock::now();
  bool isTold_ = false;
};

RealTimeService::~RealTimeService() {
  // `End` can't be called here: it calls `Forget`, which is pure virtual, and the derived part of
  // the service no longer exists.
  if (dispatcher_) dispatcher_->service = nullptr;
}

void RealTimeService::Connect(const std::string& uniquePlayerId, std::function<void()> onDone,
                              std::function<void(const std::string&)> onError) {
  const auto fail = [this, onError](const std::string& text) {
    Log(LogType::Error, name_.c_str(), "Connect", text);
    if (onError) onError(text);
  };
  // A connection that has lost its link still counts here, because only `End` resets
  // `connection_`.
  if (connection_) return fail("You Must Disconnect Before Connect Again");
  // Cancels an earlier request to the load balancer that is still unanswered.
  End();
  World& world = World::Get();
  Object& object = Object::Create(name_ + "ThreadDispatcher");
  world.Keep(object);
  dispatcher_ = object.Add<ThreadDispatcher>();
  dispatcher_->service = this;
  try {
    if (settings.useLoadBalancer) {
      // True as long as no later `Connect` or `End` has replaced or cleared the dispatcher of this
      // request. The test of `mine` itself keeps two null references from passing as a match.
      const auto isCurrent = [this, mine = dispatcher_] { return mine && dispatcher_ == mine; };
      GetAddressFromLoadBalancer(
          settings.enableTest,
          [=, this](const ServerEndpoint& server) {
            if (!isCurrent()) return;
            // "host:4530" gives the host "host" and the port "4530". Without a colon, `find` gives
            // a huge number; the limits to the text's size then make the port empty instead of
            // letting `substr` throw.
            const std::size_t colon = std::min(server.address.find(':'), server.address.size());
            const std::string port = server.address.substr(std::min(colon + 1, server.address.size()));
            // The next request to the load balancer names this protocol, because `GetAddress`
            // reads it from the settings.
            settings.protocol = server.protocol;
            Open(server.address.substr(0, colon), Json(port).As<std::uint16_t>(), server.protocol, uniquePlayerId,
                 onDone);
          },
          [=](const std::string& text) {
            if (isCurrent()) fail(text);
          });
    } else if (settings.enableTest) {
      Open(settings.testServerAddress, settings.testServerPort, settings.testProtocol, uniquePlayerId, onDone);
    } else {
      Open(settings.serverAddress, settings.serverPort, settings.protocol, uniquePlayerId, onDone);
    }
  } catch (const std::exception& error) {
    // Catches what `Open` throws for an address from the settings. On the way through the load
    // balancer, `GetAddress` catches it and passes it to the `onError` given above.
    fail(error.what());
  }
}

void RealTimeService::Open(const std::string& host, std::uint16_t port, net::ConnectionProtocol protocol,
                           const std::string& uniquePlayerId, std::function<void()> onDone) {
  protocol = net::ProtocolHere(protocol);
  const bool isUdp = protocol == net::ConnectionProtocol::Enet || protocol == net::ConnectionProtocol::Kcp;
  // From now on `Update` counts the time without a link.
  dispatcher_->host = host;
  dispatcher_->port = (isUdp ? "UDP " : "TCP ") + std::to_string(port);
  connection_ = std::make_unique<net::VNRConnection>(World::Get().queue, settings.appToken, settings.appVersion, host,
                                                     port, true, protocol, settings.logType);
  connection_->onPlayerStateChanged = [this](PlayerState state, const auto& room, const auto& voice) {
    OnPlayerStateChanged(state, room, voice);
  };
  connection_->onNewClientTokenReceived = [this](const net::Text& clientToken) { OnNewClientToken(clientToken); };
  connection_->onPacketReceived = [this](const net::Envelope& envelope) {
    if (envelope.action != Action::ConnectWithRemoteConfigError) return OnPacketReceived(envelope);
    // A refusal doesn't reach `OnPacketReceived`. The derived class first learns the reason
    // through `OnConnectFail`, and then the end through `OnDisconnected`.
    With<net::ErrorPacket>(envelope, [this](const net::ErrorPacket& error) {
      OnConnectFail(error.code, error.message.value_or(""));
      Disconnect();
    });
  };
  connection_->onLogReceived = [](const net::LogData& record) {
    log::Write(record.logType == LogType::Normal ? log::Level::Info : log::Level::Error, record.ToString());
  };
  connection_->SetPlayerId(uniquePlayerId);
  connection_->SetSignInToken(Credentials::Get("jwt_token"));
  // Only ENet and KCP links to a known host need a key. The others start at once; for these,
  // `onDone` waits in the dispatcher until `AskForKey` has its answer.
  if (!isUdp || !KnownHost::IsAt(host)) return connection_->Init(std::move(onDone));
  dispatcher_->onDone = std::move(onDone);
  AskForKey();
}

void RealTimeService::AskForKey() {
  // Noted before the request is sent, because `GetKey` reports no failure. If no answer comes,
  // `Update` asks again after the pause.
  dispatcher_->keyAskedAt = Clock::now();
  const std::string token = Credentials::Get("jwt_token");
  LoadBalancerUtil::GetKey(settings, token, [this, token, mine = dispatcher_](const std::string& text) {
    if (!mine || dispatcher_ != mine) return;
    using Key = net::DatagramKey;
    connection_->SetKey(std::make_shared<Key>(text, Key::Side::Client));
    // The key was requested with this token, which may be newer than the one that `Open` has set.
    connection_->SetSignInToken(token);
    // The exchange leaves `onDone` empty, so a key that is fetched again later restarts the
    // connection without calling it a second time.
    connection_->Init(std::exchange(mine->onDone, {}));
  });
}

bool RealTimeService::Disconnect() {
  // A request to the load balancer may still be under way. `End` cancels it, and no event is
  // raised, as there was no connection.
  if (!connection_) {
    End();
    return true;
  }
  // The farewell needs the connection, so it comes before `End`. `OnDisconnected` comes last, when
  // `Connection` already gives null and `Connect` is possible again.
  const bool isClean = log::Guard(name_ + ": Disconnect", [this] { SayFarewell(); });
  End();
  OnDisconnected();
  return isClean;
}

// Ends the connection to the server without raising an event.
void RealTimeService::End() {
  // Cleared before the object is destroyed, so that the component's `OnDestroy` finds itself
  // detached and doesn't call `End` again.
  const Ref<ThreadDispatcher> dispatcher = std::exchange(dispatcher_, nullptr);
  if (dispatcher) dispatcher->GetObject().Destroy();
  if (!connection_) return;
  connection_->Dispose();
  connection_.reset();
  Forget();
}

std::chrono::system_clock::time_point RealTimeService::LastServerTime() const {
  return connection_ ? connection_->LastServerTime() : std::chrono::system_clock::now();
}

void RealTimeService::SetIsAppPaused(bool isPaused) {
  if (connection_) connection_->SetIsAppPaused(isPaused);
}

void RealTimeService::GetAddressFromLoadBalancer(bool isTest, std::function<void(const ServerEndpoint&)> onResponse,
                                                 std::function<void(const std::string&)> onError) {
  LoadBalancerUtil::GetAddress(settings, route_, isTest, std::move(onResponse), std::move(onError));
}

void RealTimeService::Log(LogType type, const char* speaker, const char* operation, const std::string& text) const {
  // Types that come after the chosen one in the enum's order are left out.
  if (settings.logType < type) return;
  const LogType shown = type == LogType::Exception ? LogType::Error : type;
  log::Write(type == LogType::Normal ? log::Level::Info : log::Level::Error,
             net::LogData{shown, text, speaker, operation}.ToString());
}

void RealTimeService::Require(bool condition, const char* speaker, const char* operation,
                              const std::string& text) const {
  if (condition) return;
  // The settings may suppress this line in the log, but the exception is thrown in any case.
  Log(LogType::Exception, speaker, operation, text);
  throw RevavIzodaroException(text);
}

}  // namespace veloria
