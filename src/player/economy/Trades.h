#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Json.h"
#include "engine/ui/Event.h"
#include "services/backend/Post.h"

namespace veloria {

// Trades are requests to the server by which the player gives or gets something valuable. A trade is stored before its
// request is sent, and removed when the answer takes effect. If no answer comes, the request is sent again, even after
// a restart, or from another device to which the account has moved. The server and the game carry out each trade only
// once. While the disk is full, no request is sent.
//
//   VELORIA_AT_START { Trades::Register("gift", {.ask = ..., .done = ...}); }
//   Trades::Make("gift", Json::Record{{"code", code}});
//
// Who takes the money? The caller never does. One of these three takes it:
// - `pay`, when the trade is made, and `refused` returns it. This is for new kinds that `Checkout` doesn't sell.
// - `done`, when the server has agreed: for an auction's bid, a raffle's chance, and for founding a clan and giving it
//   tickets. Until then `held` can keep the tickets from being spent on anything else.
// - `Checkout`, for all that it sells: it takes the price before it starts the trade. With `isSold` the trade carries
//   this price, and returns it if the server refuses.
class Trades {
 public:
  struct Kind {
    // Sends the trade's request to the server. If the request is repeated, it has the same key.
    std::function<void(const Json& what, const std::string& key, Post::Callback onDone, Post::Callback onError)> ask;
    // Takes what the player pays for the trade, once, when the trade is made. The payment is stored together with the
    // trade. If the server refuses the trade, `refused` must return the payment.
    std::function<void(const Json& what)> pay = {};
    // `done` makes the changes on this device if the server agrees to the trade, and `refused` if it doesn't. Either
    // may be missing.
    std::function<void(const Json& what, const std::string& answer)> done = {};
    std::function<void(const Json& what)> refused = {};
    // Whether the server may still agree later to a trade that it has refused now. The request is then sent again.
    std::function<bool(const Json& what, const std::string& reason)> mayChange = {};
    // Whether a server that is updated later may agree to a trade that it has refused now. The trade then stays stored,
    // and its request is sent again at the next start.
    std::function<bool(const Json& what, const std::string& reason)> mayBeLearnt = {};
    // If true, no second trade is made while an equal one is unfinished.
    bool isSingle = false;
    // The tickets that the trade will take if the back end agrees. Until then they can't be spent on anything else.
    std::function<int(const Json& what)> held = {};
    // Whether `Checkout` sells what these trades bring. The same trades may bring gifts, which cost nothing.
    bool isSold = false;
    // Whether trades of this kind send no request to the server, but only show the player something, such as a gift
    // card's code.
    bool isWithPlayer = false;
  };
  // The result of a trade's request. `Open` means that there was no final answer, so the request will be sent again.
  enum class State { Done, Refused, Open };
  // Called with the result of a trade's first request. `word` is the server's answer, and is empty if there was none,
  // or if the request will be sent again soon.
  using Told = std::function<void(State, const std::string& word)>;

  static void Register(const std::string& kind, Kind rules);
  // Stores a trade together with its payment, and sends its request.
  static void Make(const std::string& kind, const Json& what, Told told = {});
  // Writes down what the player has paid for the newest trade of this kind. Must be called before anything is saved, so
  // that the trade and its price are stored together.
  static void NotePrice(const std::string& kind, int coins, int tickets);
  // Raised when a refused trade has returned its price.
  static inline Event<> returned;
  // Whether the player no longer waits for the trade whose answer is being handled now. That is so if the trade comes
  // from an earlier run of the game, or if its first request got no answer. Trades that it starts are late, too.
  static bool IsLate();
  // Raised when the first request of a new trade has ended. The first argument is the trade's kind.
  static inline Event<const std::string&, State> answered;
  // Sends the requests of all unfinished trades again, including those of earlier runs.
  static void AskForOpen();
  static int CountOpen(const std::string& kind);
  // The stored data of all trades of a kind, that is, of requests to the server that aren't finished yet.
  static std::vector<Json> OpenOf(const std::string& kind);
  // The number of tickets that all unfinished trades hold.
  static int HeldTickets();
};

}  // namespace veloria
