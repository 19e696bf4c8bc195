/*
 * Keeps the sessions of all clients, and works on them on the network loop's thread. Each link,
 * from a listener or a web page, goes through `Accepted`, which wraps it in a session that counts
 * as a stranger. `Seat` makes a session the current one of its player, and `Remove` takes it out
 * again. A timer calls `Sweep` every second to close sessions that are overdue.
 */
#include "net/server/Server.h"

#include "base/Log.h"

namespace veloria::net {

using std::chrono::milliseconds;

namespace {

constexpr milliseconds sweepInterval{1000};
constexpr milliseconds longestWaitForGreeting{10000};

}  // namespace

Server::Server(Loop& loop, ServerOptions options, ServerHandler& handler)
    : loop_(loop), options_(std::move(options)), handler_(handler) {
  listener_ = Listen(options_.listen);
  port_ = listener_->Port();
  loop_.Run([this] {
    sweep_ = std::make_unique<Timer>(loop_, [this] { Sweep(); });
    sweep_->Every(sweepInterval);
  });
}

Server::~Server() {
  loop_.Run([this] {
    sweep_.reset();
    listener_.reset();
    network_.reset();
    for (const auto& [session, owned] : sessions_) session->link_->Close();
    // Holds bare pointers to the sessions, so it is emptied before they are released.
    players_.clear();
    sessions_.clear();
  });
}

std::unique_ptr<Listener> Server::Listen(const ListenOptions& options) {
  std::unique_ptr<Listener> listener;
  std::exception_ptr failure;
  loop_.Run([&] {
    try {
      listener = net::Listen(loop_, options, [this](std::shared_ptr<Link> link) { return Accepted(std::move(link)); });
    } catch (...) {
      // Carries the error from the loop's thread to the caller, where it is thrown again. This
      // relies on `Run` returning only when the function is done.
      failure = std::current_exception();
    }
  });
  if (failure) std::rethrow_exception(failure);
  return listener;
}

void Server::Open(std::uint16_t port, const Certificate& certificate) {
  ListenOptions options = options_.listen;
  // Listens on all IPv4 interfaces; the remaining options are the same as for the local listener.
  options.address = "0.0.0.0";
  options.port = port;
  options.certificate = certificate;
  network_ = Listen(options);
}

void Server::Close(const std::optional<ErrorPacket>& farewell) {
  loop_.Run([&] {
    network_.reset();
    for (const auto& [session, owned] : sessions_) {
      // Loopback addresses belong to this machine, whose clients stay connected.
      if (session->Peer().starts_with("127.")) continue;
      farewell ? session->Dismiss(*farewell) : session->Close("the host has left");
    }
  });
}

void Server::Admit(const WebSocketRequest& request) {
  AdmitWebSocketLink(loop_, request, options_.listen.limits,
                     [this](std::shared_ptr<Link> link) { return Accepted(std::move(link)); });
}

Session* Server::Find(const std::string& playerId) const {
  const auto found = players_.find(playerId);
  return found == players_.end() ? nullptr : found->second;
}

LinkOwner* Server::Accepted(std::shared_ptr<Link> link) {
  // When the server is full, the stranger who has waited longest makes room. If all are players,
  // the new link gets no session.
  if (sessions_.size() >= options_.mostSessions) {
    const auto stranger = FirstStranger();
    if (!stranger) return nullptr;
    stranger->Close("it has been silent the longest, and there are too many");
  }
  auto session = std::make_shared<Session>(*this, std::move(link));
  sessions_.emplace(session.get(), session);
  // Only a weak pointer, so a session that ends needn't be searched for here.
  strangers_.push_back(session);
  return session.get();
}

std::shared_ptr<Session> Server::FirstStranger() {
  using Stage = Session::Stage;
  while (!strangers_.empty()) {
    const auto session = strangers_.front().lock();
    if (session && (session->stage_ == Stage::Waiting || session->stage_ == Stage::Refused)) return session;
    // Drops sessions that are gone or have become players. It stops at the first one still
    // waiting, which stays in the queue.
    strangers_.pop_front();
  }
  return nullptr;
}

void Server::Seat(Session& session) {
  Session*& seat = players_[session.playerId_];
  // The seat changes hands before the former session is closed, so that `Remove` sees another
  // session there and doesn't report the player as gone.
  Session* const former = std::exchange(seat, &session);
  if (former) former->Close("the player came back on another link");
}

void Server::Remove(Session& session, bool wasGreeted) {
  const auto seat = players_.find(session.playerId_);
  // Reports that the player has left, unless they have already connected again with a new session.
  const bool isSeated = seat != players_.end() && seat->second == &session;
  // Happens before the handler is called, so `Find` no longer gives this session during
  // `OnDisconnect`.
  if (isSeated) players_.erase(seat);
  if (isSeated && wasGreeted) log::Guard("A player who left", [&] { handler_.OnDisconnect(session); });
  // Must come last, because it can destroy the session.
  sessions_.erase(&session);
}

void Server::Sweep() {
  using Stage = Session::Stage;
  const auto now = Clock::now();
  std::vector<std::pair<Session*, const char*>> over;
  for (const auto& [session, owned] : sessions_) {
    // Since this runs once a second, a client that never greets is closed after 10 to about 11
    // seconds.
    const auto silence = now - session->allowance_.HeardAt();
    if (session->stage_ == Stage::Waiting && silence > longestWaitForGreeting) {
      over.emplace_back(session, "no greeting");
    }
    if (session->stage_ == Stage::Refused && silence > sweepInterval) over.emplace_back(session, "refused");
    if (session->isDismissed_) over.emplace_back(session, "the host has left");
    if (session->stage_ == Stage::Greeted && silence > milliseconds(options_.config.peerDefaultTtl)) {
      over.emplace_back(session, "silent");
    }
  }
  for (const auto& [session, reason] : over) session->Close(reason);
  FirstStranger();  // forgets the others before them
}

}  // namespace veloria::net
