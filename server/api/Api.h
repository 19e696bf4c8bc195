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
  Json fields;         // the form fields of the request, all of them texts
  Json records;        // the form fields that contain JSON, parsed; empty fields give records without members

  std::string Field(std::string_view name) const { return fields.GetChecked(name, ""); }
  // Reads a form field that other players will see. Refuses a text that is too long for them.
  std::string Shown(std::string_view name, std::size_t longest = limits::text) const;
  // Whether the player may do something once more that is limited to so many times an hour or a day; if so, it is
  // counted.
  bool May(const limits::Rate& rate) const { return core.allowances.Take(rate, player, core.Now()); }
  // Refuses the request if the player has reached this limit, with a status that lets the game ask again later. Only a
  // successful request counts towards the limit.
  void Require(const limits::Rate& rate) const { Require(rate, player); }
  // Refuses the request if the player `whom` has reached this limit, which counts what happens to a player, whoever
  // does it. With a `status` other than 429 the game doesn't try again.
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
  // The HTTP status; a failure is only returned here if it still changes the store, all others are thrown as refusals.
  int status = 200;
  bool isWrapped = false;  // whether `data` is already the complete answer, as `Api::Wrap` writes it
};

enum class Access {
  Public,   // any copy of the game may send this request; its handler can't use the store
  Product,  // any copy of the game may send this request, without a signed-in player
  Player,   // only a signed-in player may send this request
};

struct Route {
  const char* path;  // the request's path, written as in the game's list of requests, such as "profile/"
  Method method;
  Access access;
  Reply (*handler)(const Call&);
  std::vector<const char*> records = {};  // the form fields that hold a JSON record as text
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
