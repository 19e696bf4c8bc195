#pragma once

#include "server/http/HttpServer.h"

namespace veloria::server {

// The door for friends in other homes, to which the host's router leads them. Only who has the key in the host's link
// gets in. The door has threads and places of its own, so strangers who find it take nothing from the players at home.
//
// With a link that begins with https://, a web server on this machine stands in front. The door then hears nobody else,
// and believes what the web server tells of the callers. Such a link may do without a key, and everybody gets in.
class OuterDoor {
 public:
  // Friends get the address `link`, which ends with the key: http://5.6.7.8:8640/KEY. The answers come from `inside`.
  // Whoever opens the link in the host's own network goes on to `homePort` there. Throws Error if the port is taken.
  OuterDoor(int port, const net::Certificate& own, const std::string& link, int homePort, HttpServer::Handler inside);

  const std::string& Link() const { return link_; }

 private:
  HttpResponse Answer(const HttpRequest& request) const;
  // The services' address in the host's own network; empty if there is none.
  std::string Home() const;

  const std::string link_;
  const bool isBehindWebServer_;
  const std::string key_;  // empty if everybody may come
  const int homePort_;
  const HttpServer::Handler inside_;
  HttpServer server_;  // the last member, since its threads use the others
};

}  // namespace veloria::server
