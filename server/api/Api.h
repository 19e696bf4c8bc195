#pragma once

#include <string>
#include <unordered_map>

#include "server/Core.h"
#include "server/Limits.h"
#include "server/Refusal.h"
#include "server/http/Message.h"

namespace veloria::server {

// One request of the game, whose token and form have already been checked.
struct Call {
  Core& core;
  const HttpRequest& http;
  std::string player;  // the player to whom the token belongs; empty for requests that need no player
  Json fields;         // the form fields, all of them texts
  Json records;        // the contents of those fields that the route names as records; empty ones have no members

  std::string Field(std::string_view name) const { return fields.GetChecked(name, ""); }
  // Reads a form field that other players will see. Refuses a text that is too long for them.
  std::string Shown(std::string_view name, std::size_t longest = limits::text) const;
  // Whether the player may once more do something that is limited to so many times; if so, that is counted.
  bool May(const limits::Rate& rate) const { return core.allowances.Take(rate, player, core.Now()); }
  // Refuses the request if the player has reached this limit, with a status that lets the game ask again later. Only a
  // request that succeeds counts towards the limit.
  void Require(const limits::Rate& rate) const { Require(rate, player); }
  // Refuses the request if `whom` has reached this limit: for things that may happen to one player only so often,
  // whoever does them. A `status` other than 429 refuses for good.
  void Require(const limits::Rate& rate, const std::string& whom, int status = 429) const {
    required.emplace_back(&rate, whom);
    if (!core.allowances.Take(rate, whom, core.Now())) throw Refusal(status, std::string("too_many_") + rate.what);
  }
  std::int64_t Number(std::string_view name) const { return fields[name].As<std::int64_t>(); }

  // The limits towards which this request was counted, and for which player; the counts are taken back if the request
  // fails.
  mutable std::vector<std::pair<const limits::Rate*, std::string>> required = {};
};

// The reply to the game: the payload, and the tokens when a player signs in.
struct Reply {
  std::string data;
  std::string token = {};
  std::string jwt = {};
  int status = 200;        // for failures that still change something; all others are refusals
  bool isWrapped = false;  // whether `data` is the whole answer, as `Api::Wrap` writes it
};

enum class Access {
  Public,   // any copy of the game may ask; the handler can't use the store
  Product,  // any copy of the game may ask
  Player,   // only a player who has signed in may ask
};

struct Route {
  const char* path;  // in the form in which the game's list of requests has it, such as "profile/"
  Method method;
  Access access;
  Reply (*handler)(const Call&);
  std::vector<const char*> records = {};  // the fields that hold a JSON record as text
};

// The game's own interface: finds the handler of a request, reads what was sent, checks who asks, runs the handler as
// one transaction and wraps its reply. Handlers needn't check the form of their data: if these can't be read, the
// request gets the status 400. A request that a player repeats with the same key has its effect once, and gets the same
// reply.
class Api {
 public:
  explicit Api(Core& core);

  void Add(std::initializer_list<Route> routes);

  // Answers a request. `path` is the part behind the interface's base address.
  HttpResponse Answer(const std::string& path, const HttpRequest& request);

  // Puts a reply, or a failure, into the form that all replies have.
  static HttpResponse Wrap(int status, const Reply& reply);

 private:
  const Route& Find(const std::string& path, Method method) const;
  // Checks the player's token and runs the handler; a repeated request runs it only once.
  Reply Run(const Route& route, Call& call);

  Core& core_;
  std::unordered_multimap<std::string, Route> routes_;
};

}  // namespace veloria::server
