#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Json.h"
#include "engine/ui/Event.h"
#include "services/backend/Post.h"

namespace veloria {

// Requests by which the player gives or gets something of value. A trade is noted before the back end is asked, and
// struck out in the moment in which its answer takes effect. Where no answer comes, or the game ends in between, the
// same question is asked again, also by the next run, or by the device to which the account has moved: the back end
// acts on it once, and so does the game. As long as a full disk refuses the note, the question waits.
//
//   const bool isKnown = Trades::Know("gift", {.ask = ..., .done = ...});
//   Trades::Make("gift", Json::Record{{"code", code}});
class Trades {
 public:
  struct Kind {
    // Asks the back end what was noted. All questions of one trade carry its key.
    std::function<void(const Json& what, const std::string& key, Post::Callback onDone, Post::Callback onError)> ask;
    // Takes what the player gives for it. This is stored together with the note; a refusal has to give it back.
    std::function<void(const Json& what)> pay = {};
    // What its consent changes on this device, and what its refusal does. Either may be missing.
    std::function<void(const Json& what, const std::string& answer)> done = {};
    std::function<void(const Json& what)> refused = {};
    // Whether a refusal may turn into consent by itself, so that it counts as no answer.
    std::function<bool(const Json& what, const std::string& reason)> mayChange = {};
    bool isSingle = false;  // the same once more, while it is open, is the same trade
    // The tickets that it will take when the back end agrees. Until then they can't be spent on anything else.
    std::function<int(const Json& what)> held = {};
    bool isWithPlayer = false;  // `ask` shows him something, and leaves the back end alone
  };
  // Open: no answer came, and it will be asked for again.
  enum class State { Done, Refused, Open };
  // The first end of a question, with the back end's word; none while it is open.
  using Told = std::function<void(State, const std::string& word)>;

  static bool Know(const std::string& kind, Kind rules);
  // What the player pays is taken by `pay`, or in the same frame: both are stored together.
  static void Make(const std::string& kind, const Json& what, Told told = {});
  // Whether what is asked or takes effect right now belongs to a trade for which nobody stands and waits any more: one
  // of an earlier run, or one whose question has once got no answer. What follows from it is late, too.
  static bool IsLate();
  // The first end of the question of each new trade, by its kind.
  static inline Event<const std::string&, State> answered;
  // Asks again for whatever is open, also that of an earlier run.
  static void AskForOpen();
  static int CountOpen(const std::string& kind);
  static std::vector<Json> OpenOf(const std::string& kind);  // what was noted
  // The tickets that all open trades hold.
  static int HeldTickets();
};

}  // namespace veloria
