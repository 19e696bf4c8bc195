#pragma once

#include <string>
#include <unordered_map>

#include "server/Core.h"
#include "server/Limits.h"
#include "server/Refusal.h"
#include "server/http/Message.h"

namespace veloria::server {

// One request of the game, its token and form already checked.
struct Call {
  Core& core;
  const HttpRequest& http;
  std::string player;  // whom the token belongs to; empty for requests that need no player
  Json fields;         // the form fields, all texts
  Json records;        // what stands in those of them that the route names as records; empty ones have no members

  std::string Field(std::string_view name) const { return fields.GetChecked(name, ""); }
  // A field that others get to read. Refuses what is longer than they have to bear.
  std::string Shown(std::string_view name, std::size_t longest = limits::text) const;
  // Whether the player may do once more what has a limit.
  bool May(const limits::Rate& rate) const { return core.allowances.Take(rate, player, core.Now()); }
  // Refuses when he may not, in the way that lets the game ask again later. It counts only for a request that succeeds.
  void Require(const limits::Rate& rate) const { Require(rate, player); }
  // The same for what others may do to somebody only so often, all together. Another `status` says no for good.
  void Require(const limits::Rate& rate, const std::string& whom, int status = 429) const {
    required.emplace_back(&rate, whom);
    if (!core.allowances.Take(rate, whom, core.Now())) throw Refusal(status, std::string("too_many_") + rate.what);
  }
  std::int64_t Number(std::string_view name) const { return fields[name].As<std::int64_t>(); }

  // What this request has counted so far, and for whom, in case it fails.
  mutable std::vector<std::pair<const limits::Rate*, std::string>> required = {};
};

// What the game gets back: the payload, and tokens when it signs in.
struct Reply {
  std::string data;
  std::string token = {};
  std::string jwt = {};
  int status = 200;        // for a failure that still changes something; others are refusals
  bool isWrapped = false;  // `data` is the whole answer, as `Api::Wrap` writes it
};

enum class Access {
  Public,   // any copy of the game may ask; the handler can't use the store
  Product,  // any copy of the game may ask
  Player,   // only a signed-in player
};

struct Route {
  const char* path;  // as in the game's table of requests: "profile/"
  Method method;
  Access access;
  Reply (*handler)(const Call&);
  std::vector<const char*> records = {};  // fields that hold a JSON record as text
};

// The game's own interface: finds the handler of a request, reads what was sent, checks who asks, runs the handler as
// one transaction and wraps its reply. Handlers take what they were sent without further ado: what cannot be read
// becomes the status 400. What a player sends again with the same key has its effect once and gets the same reply.
class Api {
 public:
  explicit Api(Core& core);

  void Add(std::initializer_list<Route> routes);

  // `path` is the part after the interface's base address.
  HttpResponse Answer(const std::string& path, const HttpRequest& request);

  // The form of all replies, also of failures.
  static HttpResponse Wrap(int status, const Reply& reply);

 private:
  const Route& Find(const std::string& path, Method method) const;
  // Checks the player's token and runs the handler, once for each key of repetition.
  Reply Run(const Route& route, Call& call);

  Core& core_;
  std::unordered_multimap<std::string, Route> routes_;
};

}  // namespace veloria::server
