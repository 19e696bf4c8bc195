/*
 * Puts the server together and routes its requests. The constructor builds the parts around one
 * shared core, fills the table of folders and the addresses, and only then lets the HTTP server
 * answer. A request passes through Answer, which turns away repeats and applies answers planned by
 * tests, to Serve, which picks a handler by the first part of the path and puts the client's
 * addresses into JSON replies. SetOpen and OpenToHomes add further entrances that lead to the same
 * Answer. What was last announced about the server's address is shared between threads under the
 * lock telling_.
 */
#include "server/Services.h"

#include <fstream>

#include "base/BothWords.h"
#include "base/Log.h"
#include "base/ProgramFolder.h"
#include "base/Replace.h"
#include "base/WebAddress.h"
#include "net/server/OwnHosts.h"
#include "server/api/Features.h"
#include "server/api/OwnersOrders.h"
#include "server/api/ReferralPage.h"
#include "server/clans/Wars.h"
#include "server/http/FolderFile.h"
#include "server/http/ForeignPage.h"
#include "server/http/WebPage.h"
#include "server/page/DeviceCookie.h"
#include "server/page/FirstStep.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/push/Push.h"
#include "server/realtime/Guesses.h"
#include "server/residents/Residents.h"

namespace veloria::server {

namespace {

// Has to be the port that the configuration's addresses are written with, since Addresses finds
// the real port by this number.
constexpr int standardPort = 8640;

// The certificate stays empty only if the address is a loopback one, the configured protocol is
// not a secure one, and no tests run. AddAddresses recognizes this case by the empty file name.
net::Certificate CertificateFor(const Options& options, const Core& core) {
  const auto protocol = static_cast<net::ConnectionProtocol>(core.configuration.Startup()["VN_PROTOCOL"].As<int>());
  const bool isNeededHere =
      protocol == net::ConnectionProtocol::TcpSecure || protocol == net::ConnectionProtocol::WebSocketSecure;
  // Tests open the page on this machine as if it came from another one.
  if (options.address.starts_with("127.") && !isNeededHere && !options.testable) return {};
  return net::OwnCertificate(std::filesystem::absolute(core.folder / "certificates"));
}

// Answers with the settings that every game asks for when it starts, such as the addresses of the servers.
HttpResponse Startup(const Core& core, const std::string& path, const HttpRequest& request) {
  if (path != "v1/client/get") return {.status = 404};
  if (request.Header("x-access-token") != core.configuration.ProductToken()) return {.status = 401};
  Json properties = core.configuration.Startup();
  if (request.isReadableByOthers) {
    // Only older versions of the game ask other machines in plain text.
    properties.Set("STATUS", "CLOSED");
    properties.Set(
        "FIRST_MSG",
        "این میزبان نسخهٔ تازه‌تری از ولوریا دارد. ولوریای خود را به‌روز کنید تا با هم بازی کنید.");
    properties.Set("FIRST_MSG_EN", "This host has a newer version of Veloria. Update yours to play together.");
  }
  const Json reply =
      Json::Record{{"status", true}, {"data", Json::Record{{"version", "1"}, {"properties", std::move(properties)}}}};
  return {.body = reply.Write()};
}

// Answers with a web page that shows the game's rules in two languages, the reader's own first.
HttpResponse RulesPage(const Core& core, const HttpRequest& request) {
  // Any language but "en", also a missing one, puts the Persian text first.
  const bool isPersian = request.Query("lang") != "en";
  const Words rules = BothWords(core.configuration.Rules("game_rules"));
  const std::string persian = "<pre dir=\"rtl\">" + rules.fa + "</pre>";
  const std::string english = "<pre dir=\"ltr\">" + rules.en + "</pre>";
  return WebPage(isPersian, isPersian ? persian + english : english + persian);
}

}  // namespace

std::filesystem::path PacksFolder() { return ProgramFolder() / "packs"; }
std::filesystem::path PageFolder() {
  return RootFolder() == ProgramFolder() ? ProgramFolder() / "page" : RootFolder() / "build-web/small";
}

Services::Services(const Options& options)
    : packs_(options.packs),
      bound_(options.address),
      networkPort_(options.networkPort),
      isLivedIn_(options.isLivedIn),
      core_(options.data, options.configuration, options.clockOffset, options.isLivedIn, options.ofOwner),
      page_(options.page, core_.folder / "certificates/host.pem", core_.secrets.Host()),
      own_(CertificateFor(options, core_)),
      invitations_(core_.configuration.Setting("invitation_address")),
      api_(core_),
      files_(core_) {
  // Deletes the file "ready" that an earlier run has left. The script ./play and the games that it starts read there at
  // which addresses this server can be reached.
  const std::filesystem::path ready = core_.folder / "ready";
  std::filesystem::remove(ready);
  std::filesystem::remove(core_.folder / "address");
  AddFeatures(api_, core_);
  AddFolders();
  // Without this option the folder isn't in the table, so Serve answers such paths with 404 and
  // nobody can move the clock by a request.
  if (options.testable) {
    folders_["test"] = [this](auto& path, auto& request) {
      if (path == "moderators") return Appoint(request);
      return path == "clock" ? SetClock(request) : tests_.Plan(request);
    };
  }
  // A port of 0 is passed on as 0 and not as 1, and the real port is asked for later. With port
  // 8640, this server gets 8641 and the match server 8644.
  realTime_ = std::make_unique<RealTime>(core_, options.address, options.port ? options.port + 1 : 0, own_);
  core_.connected = realTime_.get();
  if (options.hasMatches) {
    matches_ = std::make_unique<MatchServer>(MatchServer::Options{
        .link = {.listen = {.protocol = net::ConnectionProtocol::WebSocket,
                            .address = options.address,
                            .port = static_cast<std::uint16_t>(options.port ? options.port + 4 : 0),
                            .certificate = own_},
                 .mostClients = MostSessions()},
        .voices = [this](auto& channel, auto& rights) { realTime_->SetVoiceRights(channel, rights); }});
    core_.hasMatchPlace = [this](const std::string& room) { return matches_->HasPlace(room); };
    core_.configuration.AddMatchServer(matches_->Port());
  }
  RunResidentsDay();
  if (isLivedIn_) log::Guard("The residents' tables", [this] { residents::SitDown(core_); });
  // The port is known from here on, and AddAddresses needs it. Requests are answered only after
  // Start below, when the tables that the handlers read are complete.
  http_ = std::make_unique<HttpServer>(options.address, options.port, own_);
  port_ = http_->Port();
  AddAddresses();
  // A server on a loopback address has no port for guests until SetOpen gives it one.
  if (!bound_.starts_with("127.")) guestPort_ = port_;
  TellAddress();
  core_.database.Transaction([this] {
    guesses::ReturnCut(core_);
    clans::GiveBackCutDuels(core_);
  });
  core_.runningSince.Begin(core_.keptRooms.Players(true), core_.keptRooms.Players(false));
  core_.keptRooms.Begin();
  http_->Start([this](auto& request) { return Answer(request); });
  // Written last, so whoever finds the file can already send requests. The temporary stream closes
  // at the end of the statement, which puts the whole line into the file.
  std::ofstream(ready) << ReadyLine();
}

// The entrances close first, because their handlers use the rooms, the match server and the core.
// Only then are the seated players of both servers collected and stored, while the core still
// exists.
Services::~Services() {
  tests_.End();
  homes_.reset();
  http_.reset();
  network_.reset();
  std::vector<std::string> seated = realTime_->EndRooms();
  if (matches_) std::ranges::copy(matches_->Seated(), std::back_inserter(seated));
  log::Guard("Who had a seat at the end", [&] { core_.runningSince.End(seated); });
}

// Fills the table from which Serve picks a handler. A handler gets the path after its folder:
// "/files/a/b" calls "files" with "a/b". Requests read the table without a lock, so it must be
// complete before the server starts.
void Services::AddFolders() {
  folders_["config"] = [this](auto& path, auto& request) {
    // Writes the server's address into the log if it has changed. This happens here, since every game asks for its
    // settings first.
    TellAddress();
    return Startup(core_, path, request);
  };
  folders_["api"] = [this](auto& path, auto& request) { return api_.Answer(path, request); };
  folders_["files"] = [this](auto& path, auto& request) { return files_.Answer(path, request); };
  folders_["packs"] = [this](auto& path, auto&) { return FolderFile(packs_, path); };
  folders_["balancer"] = [this](auto& path, auto& request) {
    if (path == "v1/voice/key") return realTime_->NewVoiceKey(request.Header("x-access-token"));
    return realTime_->AddressFor(path);
  };
  folders_["referral"] = [this](auto& path, auto& request) {
    // The address is translated here because Serve does so only in JSON replies.
    return ReferralPage(core_, path, request, AddressesFor(request).Localize("127.0.0.1:8640", request.Header("host")));
  };
  folders_["rules"] = [this](auto&, auto& request) { return RulesPage(core_, request); };
  // Whoever opens a link to a table says so before they have the game and an account.
  folders_["coming"] = [this](auto&, auto& request) {
    realTime_->ExpectGuest(request.body, HomeOf(request.from));
    return HttpResponse();
  };
  folders_["owner"] = [this](auto& path, auto& request) { return ObeyOwner(core_, path, request); };
  folders_["device"] = [this](auto& pass, auto& request) {
    return pass.empty() ? DeviceCookie(core_, request) : ComeByPass(core_, pass, request);
  };
  folders_["link"] = [this](auto& path, auto& request) { return pageLinks_.Answer(path, request); };
  // The way on which a page that has come in plain text encrypts its requests.
  folders_["tls"] = [](auto&, auto& request) {
    // The status is 404 either way; only opensTls tells whether the connection may go on
    // encrypted.
    return HttpResponse{.status = 404, .opensTls = request.isPlain && OpensGame(request)};
  };
  folders_[""] = [](auto&, auto&) { return HttpResponse{.status = 302, .heads = "Location: /play/\r\n"}; };
  folders_["play"] = [this](auto& path, auto& request) {
    // Without the slash at the end, a browser would resolve relative links in the page against the
    // root, so "/play" is redirected to "/play/".
    return request.path == "/play" ? folders_[""](path, request) : page_.Answer(path, request);
  };
  folders_["push"] = [this](auto& path, auto& request) { return push::Answer(core_, path, request); };
}

void Services::AddAddresses() {
  // The server's address for players on this machine itself; it stays the same when the machine joins another network.
  const std::string here = bound_ == "0.0.0.0" ? "127.0.0.1" : bound_;
  const std::string base = "http://" + here + ":" + std::to_string(port_);
  addresses_.AddPort(standardPort, port_);
  addresses_.AddName("config", base + "/config");
  addresses_.AddName("api", base + "/api/");
  addresses_.AddName("files", base + "/files");
  addresses_.AddName("packs", base + "/packs/");
  addresses_.AddName("push", base + "/push");
  realTime_->AddTo(addresses_, here);
  realTime_->AddTo(pageLinks_, networkPort_);
  // Requests that come in over the network get ports counted from networkPort_: if that is 9000,
  // 8640 becomes 9000 and 8641 becomes 9001.
  for (int place = 0; place < 4; ++place) networkAddresses_.AddPort(standardPort + place, networkPort_ + place);
  if (!own_.file.empty()) addresses_.AddName("authority", own_.file);
  if (matches_) {
    addresses_.AddName("matches", here + ":" + std::to_string(matches_->Port()));
    pageLinks_.Add(matches_->Port(), [this](auto& request) { matches_->Admit(request); });
  }
}

// Runs at the start, whenever a game asks for its settings, and after each change of the
// entrances. It compares the news with told_, so the log, the file and the configuration are only
// written when something has changed.
void Services::TellAddress() {
  // Read once, so that one call works with the same port throughout, even if SetOpen changes it
  // meanwhile.
  const int port = guestPort_;
  const bool isForNeighbours = bound_.starts_with("127.");
  std::vector<std::string> own;
  if (port != 0) own = bound_ == "0.0.0.0" || isForNeighbours ? net::OwnAddresses() : std::vector{bound_};
  // A loopback server that was opened to the network names only addresses within its own network.
  if (isForNeighbours) std::erase_if(own, [](auto& number) { return !IsInOwnNetwork("http://" + number); });
  const std::lock_guard lock(telling_);
  if (own.empty()) {
    // Whoever plays on a machine without a home network invites by the only link that there is.
    const bool isNew = isHomesLinkForAll_ && std::exchange(told_, homesLink_) != homesLink_;
    if (isNew) core_.configuration.Set("invitation_address", homesLink_);
    return;
  }
  const std::string place = own.front() + ":" + std::to_string(port);
  // Joins all that the invitations depend on, so a new link or a change of whom it is for counts
  // as news even if the address is the same.
  const std::string news = place + homesLink_ + (isHomesLinkForAll_ ? "all" : "");
  if (std::exchange(told_, news) == news) return;
  log::Info("Others play here with: veloria --services " + (port == standardPort ? own.front() : place));
  std::ofstream(core_.folder / "address") << "http://" << place << std::endl;
  // Writes the address by which other machines reach this server into invitations, also into those that players on this
  // machine send.
  const Addresses& addresses = port == networkPort_ ? networkAddresses_ : addresses_;
  const Json near = Json::Parse(addresses.Localize(invitations_.Write(), own.front()));
  core_.configuration.Set("invitation_address", isHomesLinkForAll_ ? Json(homesLink_) : near);
  core_.configuration.Set("invitation_address_elsewhere", isHomesLinkForAll_ ? "" : homesLink_);
}

void Services::TellWhoPlays() {
  std::vector<std::string> seated = RealTime::Of(core_).Seated();
  // Sorted, so that the same players in another order give the same text and the file isn't
  // written again.
  std::ranges::sort(seated);
  std::string names;
  core_.database.Reading([&] {
    for (const std::string& player : seated) {
      if (players::Exists(core_, player)) names += (names.empty() ? "" : ", ") + players::ShownName(core_, player);
    }
  });
  if (names == playing_) return;
  std::ofstream(core_.folder / "playing") << names << std::endl;
  playing_ = std::move(names);
}

// Does nothing but tell the address if the server is already in the wanted state. Otherwise it
// opens or closes the HTTP server and the real-time server for the network together.
void Services::SetOpen(bool isOpen) {
  if (isOpen && !network_) {
    const net::Certificate own = net::OwnCertificate(std::filesystem::absolute(core_.folder / "certificates"));
    // Kept in a local variable until the real-time server is open too. If that fails, this server
    // goes away with the exception, network_ stays empty, and a later call can try again.
    auto network = std::make_unique<HttpServer>("0.0.0.0", networkPort_, own);
    try {
      realTime_->Open(networkPort_ + 1, own);
    } catch (const Error&) {
      realTime_->Close();
      throw;
    }
    network_ = std::move(network);
    network_->Start([this](auto& request) { return Answer(request); }, true);
    guestPort_ = networkPort_;
  } else if (!isOpen && network_) {
    // Set before the servers close, so that a call of TellAddress from now on no longer announces
    // them.
    guestPort_ = 0;
    network_.reset();
    realTime_->Close();
    const std::lock_guard lock(telling_);
    // Forgets the last news, so that opening again at the same address writes the file and the
    // setting anew. The lock ends with this block, since TellAddress takes it itself.
    told_.clear();
    std::filesystem::remove(core_.folder / "address");
  }
  TellAddress();
}

// An empty link closes the door. The same link as before keeps the open door and its connections,
// and only changes whether the link is for all.
void Services::OpenToHomes(const std::string& link, bool isForAll) {
  const bool isNew = link != (homes_ ? homes_->Link() : "");
  // The old door has to go before the new one is made, since both use the port networkPort_ + 5.
  if (isNew) homes_.reset();
  if (isNew && !link.empty()) {
    const std::filesystem::path folder = std::filesystem::absolute(core_.folder / "certificates");
    const net::Certificate known = net::OwnCertificate(folder);
    net::Certificate own = net::OwnCertificate(folder / "homes", "home");  // tells strangers nothing
    own.publicFile = known.publicFile;
    own.publicKeyFile = known.publicKeyFile;
    homes_ = std::make_unique<OuterDoor>(networkPort_ + 5, own, link, networkPort_,
                                         [this](auto& request) { return Answer(request); });
  }
  {
    // The inner block releases the lock before TellAddress, which takes it again.
    const std::lock_guard lock(telling_);
    homesLink_ = link;
    isHomesLinkForAll_ = isForAll;
  }
  TellAddress();
}

void Services::RunResidentsDay() {
  constexpr std::int64_t day = 24 * 3600;
  if (!isLivedIn_) return;
  // Counts whole days in UTC: second 172,799 belongs to day 1 and second 172,800 to day 2. The
  // clock offset is included, so tests can bring on the next day.
  const std::int64_t today = core_.Now() / day;
  const std::lock_guard lock(living_);
  // The day is noted before the work, so work that fails isn't repeated with every request of that
  // day. Other requests wait at the lock until the work is done.
  if (std::exchange(livedDay_, today) == today) return;
  log::Guard("The residents' day", [this] { core_.database.Transaction([this] { residents::Start(core_); }); });
}

HttpResponse Services::SetClock(const HttpRequest& request) {
  // The offset replaces the former one and isn't added to it: sending 86400 twice leaves the clock
  // one day ahead, not two.
  core_.clockOffset = std::chrono::seconds(Json::Parse(request.body)["offset"].As<std::int64_t>());
  return {};
}

HttpResponse Services::Appoint(const HttpRequest& request) {
  core_.configuration.Appoint(Json::Parse(request.body)["player"].As<std::string>());
  return {};
}

const Addresses& Services::AddressesFor(const HttpRequest& request) const {
  // Decides by the port on which the request came in; whatever isn't the server's own port gets
  // the network's ports.
  return request.port == port_ ? addresses_ : networkAddresses_;
}

HttpResponse Services::Answer(const HttpRequest& request) {
  // Held until the function returns, a planned delay included. A repeat with the same key that
  // comes in meanwhile gets 202 and isn't carried out a second time.
  const RunningKeys::Hold hold(running_, request.Header("idempotency-key"));
  if (!hold.Free()) return Api::Wrap(202, {"already_processing"});
  const std::optional<TestAnswer> planned = tests_.Take(request.path);
  // A planned status takes the place of the whole work, so the request changes nothing. Without
  // one the request is served, and only the text of its reply is altered.
  HttpResponse response =
      planned && planned->status ? HttpResponse{.status = *planned->status, .body = planned->body} : Serve(request);
  if (!planned) return response;
  for (const auto& [part, other] : planned->changes) response.body = ReplaceAll(std::move(response.body), part, other);
  // Waits after the work, so a client that gives up during the delay may already have changed the
  // store.
  tests_.Wait(planned->delay);
  return response;
}

HttpResponse Services::Serve(const HttpRequest& request) {
  if (IsForForeignPage(request)) return {.status = 403};
  RunResidentsDay();
  // For "/play" there is no second slash, so end is 5, the length of the path. Below, the minimum
  // keeps the start of the rest at 5, because substr throws for a start beyond the end.
  const std::size_t end = std::min(request.path.find('/', 1), request.path.size());
  const auto folder = folders_.find(request.path.substr(1, end - 1));
  if (folder == folders_.end()) return {.status = 404};
  // Other machines have to encrypt. Only web pages stay plain, because browsers warn of certificates that no authority
  // has signed, and older versions of the game are told why they can't play.
  static const std::set<std::string> plain = {"", "coming", "config", "play", "referral", "rules", "tls"};
  // Comes after the search, so an unknown folder gives 404 even in plain text, and a known one
  // that needs encryption gives 403.
  if (request.isReadableByOthers && !plain.contains(folder->first)) return {.status = 403};
  HttpResponse response = folder->second(request.path.substr(std::min(end + 1, request.path.size())), request);
  if (response.type == "application/json") {
    response.body = AddressesFor(request).Localize(std::move(response.body), request.Header("host"));
  }
  return response;
}

}  // namespace veloria::server
