#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <variant>

#include "server/configuration/Limits.h"
#include "server/core/Core.h"
#include "server/core/Refusal.h"
#include "server/http/Message.h"

namespace veloria::server {

// A request that a game has sent, whose token and form have already been checked.
struct Call {
  Core& core;
  const HttpRequest& http;
  std::string player;  // the signed-in player who has sent the request; empty for requests that need no player
  Json fields;         // the form fields of the request, all of them texts
  Json records;        // the form fields that contain JSON, parsed; an empty field becomes an empty record

  std::string Field(std::string_view name) const { return fields.GetChecked(name, ""); }
  // Reads a form field that other players will see. Refuses a text that is too long for them.
  std::string Shown(std::string_view name, std::size_t longest = limits::text) const;
  // Counts one more action of the player that is limited, such as inviting a friend. Returns whether they are still
  // within the limit.
  bool CountAction(const limits::Rate& rate) const { return core.allowances.CountAction(rate, player, core.Now()); }
  // Refuses the request if its player has reached the limit `rate`, with a status that lets the game try again later.
  // Only successful requests count.
  void Require(const limits::Rate& rate) const { Require(rate, player); }
  // Refuses the request if the limit for the player `whom` is reached, such as the number of birthday wishes that they
  // can get from strangers. With a `status` other than 429 the game doesn't try again later.
  void Require(const limits::Rate& rate, const std::string& whom, int status = 429) const {
    required.emplace_back(&rate, whom);
    if (!core.allowances.CountAction(rate, whom, core.Now())) {
      throw Refusal(status, std::string("too_many_") + rate.what);
    }
  }
  std::int64_t Number(std::string_view name) const { return fields[name].As<std::int64_t>(); }

  // The limits towards which this request was counted, and for which player; the counts are taken back if the request
  // fails.
  mutable std::vector<std::pair<const limits::Rate*, std::string>> required = {};
};

// The server's reply to a game's request: the data, and access tokens when a player signs in.
struct Reply {
  std::string data;
  std::string token = {};
  std::string jwt = {};
  // The HTTP status. Failures that still change the database are returned here; all others are thrown as a `Refusal`.
  int status = 200;
  // Whether `data` is already the complete answer to the request, which `Api::Wrap` needn't wrap any more.
  bool isWrapped = false;
};

enum class Access {
  Public,   // any copy of the game may send this request, and the answer needs no database
  Product,  // any copy of the game may send this request, even if no player has signed in
  Player,   // only a signed-in player may send this request
};

// What is left of a request when the rooms have answered: its work in the database. This may run twice, so it must
// leave everything that it has captured as it is.
using Rest = std::function<Reply()>;

using Handler = Reply (*)(const Call&);
using AskingHandler = Rest (*)(const Call&);

struct Route {
  // The path of the requests that this handler answers, written as in the game's list of requests, such as "profile/".
  const char* path;
  Method method;
  Access access;
  // Handles the request within a transaction, during which nobody may ask the rooms. A handler that has to ask them
  // does so outside of any transaction, and returns the rest of its work.
  std::variant<Handler, AskingHandler> handler;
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
  // Finds out who sends the request, and whether they may. Returns the key under which the reply is kept in case they
  // repeat it; empty if it needn't be kept.
  std::string Admit(const Route& route, Call& call);
  void KeepReply(const std::string& key, const std::string& player, const Reply& reply);

  Core& core_;
  std::unordered_multimap<std::string, Route> routes_;
};

}  // namespace veloria::server
