#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "server/Addresses.h"
#include "server/Core.h"
#include "server/TestAnswers.h"
#include "server/api/Api.h"
#include "server/api/RunningKeys.h"
#include "server/files/FileStorage.h"
#include "server/http/HttpServer.h"
#include "server/matches/MatchServer.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

// Where the content packs lie.
std::filesystem::path PacksFolder();

struct Options {
  int port = 8640;  // the other servers' are the next ones; 0 takes free ones
  std::filesystem::path data = "data";
  std::string address = "127.0.0.1";
  std::chrono::seconds clockOffset{0};
  std::filesystem::path configuration = configuration::Folder();
  std::filesystem::path packs = PacksFolder();
  bool isLivedIn = false;   // others live here already
  bool hasMatches = false;  // with the match server, for tables at which every game plays for itself
  bool testable = false;    // lets tests plan answers over HTTP
};

// All services of the game on one machine, from construction to destruction.
class Services {
 public:
  explicit Services(const Options& options);
  ~Services();

  // The line of JSON that tells where the services are.
  std::string ReadyLine() const { return addresses_.Names().Write(); }
  std::string Address(const std::string& name) const { return addresses_.Names()[name].As<std::string>(); }

  Core& Shared() { return core_; }
  TestAnswers& Tests() { return tests_; }

 private:
  // Answers what is asked below one folder of the address; `path` is the rest behind it.
  using Folder = std::function<HttpResponse(const std::string& path, const HttpRequest& request)>;

  void AddFolders();
  // Those who live here go through a new day as soon as somebody asks for something in it.
  void LiveOn();
  void AddAddresses();
  // Where others reach this machine: in the log and in invitations, anew after each change of network.
  void TellAddress();
  // For tests that let days pass: {"offset": 86400} puts the services' clock a day ahead.
  HttpResponse SetClock(const HttpRequest& request);
  // For tests of what moderators do: {"player": ID} makes one.
  HttpResponse Appoint(const HttpRequest& request);
  HttpResponse Answer(const HttpRequest& request);
  HttpResponse Serve(const HttpRequest& request);

  const std::filesystem::path packs_;
  const std::string bound_;
  const bool isLivedIn_;
  std::int64_t livedDay_ = -1;
  std::mutex living_;
  std::string told_;  // the address that others were told last
  std::mutex telling_;
  Core core_;
  const Json invitations_;  // as the configuration names their address
  Api api_;
  FileStorage files_;
  Addresses addresses_;
  RunningKeys running_;
  TestAnswers tests_;
  std::map<std::string, Folder> folders_;
  std::unique_ptr<RealTime> realTime_;
  std::unique_ptr<MatchServer> matches_;
  std::unique_ptr<HttpServer> http_;  // last: its threads use all the others
};

}  // namespace veloria::server
