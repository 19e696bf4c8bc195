/*
 * Takes one client's link from its first message to its end. The stage decides what a message may
 * do: the first one must be a greeting, which settles the player's id and token and asks the
 * handler; once greeted, packets pass between the link and the handler. What is sent while the
 * greeting is being answered waits in `held_`. Closing, whether the server or the link starts it,
 * goes through `OnLinkClosed`, which leaves the removal of the session to the loop.
 */
#include "net/server/Session.h"

#include "base/Random.h"
#include "base/SeldomLog.h"
#include "net/server/Server.h"

namespace veloria::net {

namespace {

// Both limits count bytes and apply to values that the client chooses itself. An id of 200 bytes
// passes, one of 201 ends the session.
constexpr std::size_t longestId = 200;
constexpr std::size_t longestToken = 400;

std::string ServerTime() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
}

}  // namespace

Session::Session(Server& server, std::shared_ptr<Link> link)
    : server_(server), link_(std::move(link)), allowance_(server.options_.messagesPerSecond, server.options_.burst) {}

// Before the greeting, and after a refusal or the end, the message is dropped without a word to
// the caller.
void Session::Send(OutgoingPacketActions action, Bytes payload, SendType sendType) {
  Envelope envelope{.action = action, .sendType = sendType, .payload = std::move(payload)};
  if (stage_ == Stage::Greeting) {
    // The handler may already send packets from its `OnConnect`, but the client has to get the
    // answer to its greeting first.
    held_.push_back(std::move(envelope));
  } else if (stage_ == Stage::Greeted) {
    Transmit(std::move(envelope));
  }
}

// Sends a message to the client. Adds the time, because clients ignore messages without it, and the client's token,
// because clients take a changed token for a new session.
void Session::Transmit(Envelope envelope) {
  envelope.clientToken = clientToken_;
  envelope.serverTime = ServerTime();
  try {
    const Bytes message = Encode(envelope);
    allowance_.Give(message.size());
    link_->Send(message, envelope.sendType);
  } catch (const Error& error) {
    // If a message that must arrive couldn't be sent, ends the session. Other messages may get lost.
    if (envelope.sendType == SendType::Reliable) Close(error.what());
  }
}

void Session::Close(const std::string& reason) { OnLinkClosed(reason, true); }

void Session::OnLinkClosed(const std::string& reason, bool) {
  // Only the first call counts, so one reason is logged and one removal is posted, even if several
  // failures report the end.
  if (stage_ == Stage::Ended) return;
  log::WriteSeldom(log::Level::Info,
                   "The link of " + Peer() + (playerId_.empty() ? "" : ", player " + playerId_) + " ended: " + reason);
  // Has to be read before the stage is overwritten, because `Remove` is told whether the greeting
  // had succeeded.
  const bool wasGreeted = stage_ == Stage::Greeted;
  stage_ = Stage::Ended;
  link_->Close();
  // Callers such as `Greet` and `OnLinkMessage` still use the session after this returns, so it
  // isn't removed here. The weak pointer lets the task do nothing if the session is gone by then.
  // It works only if a shared pointer owns the session.
  server_.loop_.Post([self = weak_from_this(), wasGreeted] {
    const auto session = self.lock();
    if (session) session->server_.Remove(*session, wasGreeted);
  });
}

void Session::OnLinkMessage(std::span<const std::uint8_t> message) {
  // The link of a refused client stays open for a while so that the refusal can arrive. What the
  // client sends meanwhile is neither counted nor decoded.
  if (stage_ == Stage::Refused) return;
  // Counts before decoding, so that a flood doesn't cost the work of decoding as well.
  if (!allowance_.CountMessage(message.size())) return Close("it floods");
  std::string error;
  const auto envelope = Decode<Envelope>(message, &error);
  if (!envelope) return OnLinkGarbage(error);
  try {
    if (stage_ == Stage::Waiting) {
      Greet(*envelope);
    } else if (envelope->action == OutgoingPacketActions::Mirror) {
      // Echoes the payload with the send type it came with; a missing payload comes back as an
      // empty one. The handler doesn't see these messages.
      Send(OutgoingPacketActions::Mirror, envelope->payload.value_or(Bytes()), envelope->sendType);
    } else if (envelope->action != OutgoingPacketActions::ConnectWithRemoteConfig) {
      // A greeting that is repeated later gets here neither as a packet nor as a new greeting, so
      // the player and token stay as they were first set.
      server_.handler_.OnPacket(*this, *envelope);
    }
    allowance_.EndMessage();
  } catch (const std::exception& broken) {
    // An exception from the handler ends this session only and doesn't reach the link's code.
    Close(std::string("its message can't be handled: ") + broken.what());
  }
}

void Session::OnLinkGarbage(const std::string& error) { Close("garbage (" + error + ")"); }

// Checks the form, the lengths, the application and the player before it asks the handler. A
// malformed greeting just closes the link, while a wrong application or player is refused with an
// error that the client can show.
void Session::Greet(const Envelope& envelope) {
  const std::span<const std::uint8_t> payload = envelope.payload ? *envelope.payload : std::span<const std::uint8_t>();
  const auto request = Decode<ConnectPacket>(payload);
  if (envelope.action != OutgoingPacketActions::ConnectWithRemoteConfig || !request) return Close("no greeting");
  if (request->clientId.value_or("").size() > longestId || envelope.clientToken.value_or("").size() > longestToken) {
    return Close("its id or token is too long");
  }
  const std::string& expected = server_.options_.appToken;
  // An empty token in the options turns this check off.
  if (!expected.empty() && request->appToken != expected) {
    return Refuse({RevavIzodaroErrorCodes::InvalidAppToken, "This application isn't known here"});
  }
  if (!Recognise(request->clientId.value_or(""), envelope.clientToken.value_or(""))) {
    return Refuse({RevavIzodaroErrorCodes::InvalidAppToken, "This player has to sign in first"});
  }

  RemoteConfigPacket config = server_.options_.config;
  config.playerId = playerId_;
  // Must come before the handler's call: in `Waiting`, `Send` would drop what the handler sends.
  stage_ = Stage::Greeting;
  const auto error = server_.handler_.OnConnect(*this, *request, config);
  // The handler may have closed the session. Going on would move it from `Ended` back to another
  // stage.
  if (stage_ == Stage::Ended) return;
  if (error) return Refuse(*error);
  server_.Seat(*this);
  stage_ = Stage::Greeted;
  Send(OutgoingPacketActions::ConnectWithRemoteConfig, config);
  // If the handler sent packets A and B, the client gets the answer, then A, then B.
  for (Envelope& waiting : std::exchange(held_, {})) Transmit(std::move(waiting));
}

// Without a `recognise` function the client's claim is taken as it is, and an empty id or token is
// replaced by a random one. With it, the token decides: if it belongs to player 8, an empty claim
// becomes 8 and a claim of 7 fails.
bool Session::Recognise(const std::string& claimedId, const std::string& token) {
  if (!server_.options_.recognise) {
    playerId_ = claimedId.empty() ? NewRandomId() : claimedId;
    // A client that connects again keeps its token. If it got a new one, it would believe that its old session had
    // ended.
    clientToken_ = token.empty() ? NewRandomId() : token;
    return true;
  }
  try {
    const Known known = server_.options_.recognise(token);
    // Caught below, so a token of another player is logged and refused just like one that
    // `recognise` rejects.
    if (!claimedId.empty() && claimedId != known.playerId) throw Error("it is another player's");
    playerId_ = known.playerId;
    clientToken_ = known.token;
    return true;
  } catch (const Error& error) {
    log::WriteSeldom(log::Level::Warning,
                     "The token of " + Peer() + " doesn't make it player " + claimedId + ": " + error.what());
    return false;
  }
}

// Refuses a client and tells it the reason. The client then closes the connection itself; if it doesn't, the server
// closes it soon afterwards.
void Session::Refuse(const ErrorPacket& error) {
  // Calls `Transmit` directly, because `Send` drops messages in this stage. Whatever the handler
  // had sent before it refused stays in `held_` and isn't delivered.
  stage_ = Stage::Refused;
  Transmit({.action = OutgoingPacketActions::ConnectWithRemoteConfigError,
            .sendType = SendType::Reliable,
            .payload = Encode(error)});
}

void Session::Dismiss(const ErrorPacket& farewell) {
  isDismissed_ = true;
  // Unlike `Refuse`, this keeps the stage, so a farewell during the greeting is held back like
  // other messages.
  Send(OutgoingPacketActions::ConnectWithRemoteConfigError, farewell);
}

}  // namespace veloria::net
