#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "server/TestAnswers.h"
#include "server/api/Api.h"
#include "server/api/RunningKeys.h"
#include "server/core/Addresses.h"
#include "server/core/Core.h"
#include "server/core/PageLinks.h"
#include "server/files/FileStorage.h"
#include "server/http/HttpServer.h"
#include "server/matches/MatchServer.h"
#include "server/page/GamePage.h"
#include "server/page/OuterDoor.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

// The folder with the content packs, additional pictures and items that the game downloads.
std::filesystem::path PacksFolder();
// The folder with the game's web page: it is a part of the Debian package, or else made in the project's folder.
std::filesystem::path PageFolder();

struct Options {
  // The port for HTTP requests; the other servers take the next ports; 0 lets all of them take free ports.
  int port = 8640;
  std::filesystem::path data = "data";
  std::string address = "127.0.0.1";
  int networkPort = 8640;  // as `port`, but for other machines, if these are let in later
  std::chrono::seconds clockOffset{0};
  std::filesystem::path configuration = configuration::Folder();
  // The folder with what the owner of a house for strangers has set. Without it, all who come are friends.
  std::filesystem::path ofOwner = {};
  std::filesystem::path packs = PacksFolder();
  std::filesystem::path page = PageFolder();  // with the game as a web page
  bool isLivedIn = false;  // whether residents already live on this server, so that it doesn't look empty
  // Whether there is a match server, for tables at which each player's device runs the game itself.
  bool hasMatches = false;
  bool testable = false;  // whether tests may tell the server over HTTP how to answer later requests
};

// All services of the game on one machine. They run for as long as this object exists.
class Services {
 public:
  explicit Services(const Options& options);
  ~Services();

  // The JSON text that the program prints when it is ready, with the addresses of all its services.
  std::string ReadyLine() const { return addresses_.Names().Write(); }
  std::string Address(const std::string& name) const { return addresses_.Names()[name].As<std::string>(); }

  // Lets other machines in the network play here as well, or shuts them out again. While they may, the file `address`
  // in the services' folder tells where a phone finds the game. Throws Error if a port is taken.
  void SetOpen(bool isOpen);
  // Writes the names of those who sit at a table into the file "playing", for ./host.
  void TellWhoPlays();
  // Lets friends in other homes play here, too, who come by this link; an empty one shuts them out again. The router
  // leads them to the port after the match server's. `isForAll` tells that the link also works in this machine's own
  // network. With a link that begins with https://, a web server on this machine leads them there instead, and
  // everybody may come if the link has no key. Throws Error if the port is taken.
  void OpenToHomes(const std::string& link, bool isForAll);

  Core& Shared() { return core_; }
  TestAnswers& Tests() { return tests_; }

 private:
  // A function that answers all requests whose addresses begin with the same folder; `path` is the rest of the address.
  using Folder = std::function<HttpResponse(const std::string& path, const HttpRequest& request)>;

  void AddFolders();
  // Lets the residents score points, chat and so on for a new day, at the first request of that day.
  void RunResidentsDay();
  void AddAddresses();
  // Writes into the log and into invitations by which address other machines reach this server; does so again when the
  // machine has joined another network.
  void TellAddress();
  // Moves the services' clock, for tests that let days pass: {"offset": 86400} puts it a day ahead.
  HttpResponse SetClock(const HttpRequest& request);
  // Makes a player a moderator, for tests of what moderators do: {"player": ID}.
  HttpResponse Appoint(const HttpRequest& request);
  const Addresses& AddressesFor(const HttpRequest& request) const;
  HttpResponse Answer(const HttpRequest& request);
  HttpResponse Serve(const HttpRequest& request);

  const std::filesystem::path packs_;
  const std::string bound_;
  const int networkPort_;
  int port_ = 0;  // where this machine's games ask; requests need it until the last one has its answer
  std::atomic<int> guestPort_ = 0;  // the port by which other machines reach these services; 0 if they can't
  const bool isLivedIn_;
  std::int64_t livedDay_ = -1;
  std::mutex living_;
  std::string told_;       // the server's address that was last written into the log and into invitations
  std::string homesLink_;  // the link for friends in other homes, while they may come
  bool isHomesLinkForAll_ = false;
  std::mutex telling_;
  std::optional<std::string> playing_;  // the names of those who sat at a table when that was last written
  Core core_;
  const GamePage page_;
  // The certificate with which the services encrypt. There is none while only this machine can reach them.
  const net::Certificate own_;
  // The address to which invitations to the game lead, as it is written in the configuration. Before it is sent to
  // players, the server's real address is filled in.
  const Json invitations_;
  Api api_;
  FileStorage files_;
  Addresses addresses_;
  Addresses networkAddresses_;  // those for other machines that were let in later
  PageLinks pageLinks_;
  RunningKeys running_;
  TestAnswers tests_;
  std::map<std::string, Folder> folders_;
  std::unique_ptr<RealTime> realTime_;
  std::unique_ptr<MatchServer> matches_;
  // The HTTP servers, which have to be the last members, since their threads use all the others.
  std::unique_ptr<HttpServer> http_;
  std::unique_ptr<HttpServer> network_;  // the same for other machines that were let in later
  std::unique_ptr<OuterDoor> homes_;     // and for friends in other homes
};

}  // namespace veloria::server
