#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Json.h"
#include "engine/ui/Event.h"
#include "services/backend/Post.h"

namespace veloria {

// Requests by which the player gives or gets something valuable. A trade is stored before the back end is asked. It is
// removed at the moment at which the answer takes effect. If no answer comes, or the game ends before it, the same
// question is sent again. The next run does so, too, or the device to which the account has moved. The back end carries
// out each trade only once, and so does the game. As long as the disk is full, the question waits.
//
//   const bool isKnown = Trades::Know("gift", {.ask = ..., .done = ...});
//   Trades::Make("gift", Json::Record{{"code", code}});
class Trades {
 public:
  struct Kind {
    // Sends the trade's request to the back end. If it is repeated, it has the same key.
    std::function<void(const Json& what, const std::string& key, Post::Callback onDone, Post::Callback onError)> ask;
    // Takes what the player pays for the trade. The payment is stored together with the trade. `refused` must return
    // it.
    std::function<void(const Json& what)> pay = {};
    // `done` makes the changes on this device if the back end agrees, and `refused` if it refuses. Either may be
    // missing.
    std::function<void(const Json& what, const std::string& answer)> done = {};
    std::function<void(const Json& what)> refused = {};
    // Whether a refusal may turn into agreement later without any action of the player. Such a refusal counts as no
    // answer.
    std::function<bool(const Json& what, const std::string& reason)> mayChange = {};
    bool isSingle = false;  // whether an equal trade, made while this one is open, counts as the same trade
    // The tickets that the trade will take if the back end agrees. Until then they can't be spent on anything else.
    std::function<int(const Json& what)> held = {};
    bool isWithPlayer = false;  // whether `ask` shows the player something, and sends nothing to the back end
  };
  // The result of a trade's request. `Open` means that there was no answer, so the request will be sent again.
  enum class State { Done, Refused, Open };
  // Called when a trade's request has ended for the first time. `word` is the back end's answer, and is empty if there
  // was none.
  using Told = std::function<void(State, const std::string& word)>;

  static bool Know(const std::string& kind, Kind rules);
  // Makes a trade. What the player pays is taken by `pay`, or by the caller in the same frame, so that both are stored
  // together.
  static void Make(const std::string& kind, const Json& what, Told told = {});
  // Whether the trade that is being handled now is one for which the player no longer waits. That is so if it comes
  // from an earlier run, or if its question got no answer at first. Trades that it starts are late, too.
  static bool IsLate();
  // Told when the request of a new trade has ended for the first time. The first argument is the trade's kind.
  static inline Event<const std::string&, State> answered;
  // Sends the requests of all unfinished trades again, including those of earlier runs.
  static void AskForOpen();
  static int CountOpen(const std::string& kind);
  static std::vector<Json> OpenOf(const std::string& kind);  // the stored data of all unfinished trades of a kind
  // The number of tickets that all unfinished trades hold.
  static int HeldTickets();
};

}  // namespace veloria
