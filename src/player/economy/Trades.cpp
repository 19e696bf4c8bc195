#include "player/economy/Trades.h"

#include <map>

#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "engine/text/StringExtensionsUtil.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"

namespace veloria {

namespace {

constexpr const char* preference = "trades";

struct Trade {
  std::string kind;
  Json what;
  std::string key;
  // What the player has paid for it at the checkout. Trades that older games have stored don't know it.
  int coins = 0;
  int tickets = 0;
};

std::map<std::string, Trades::Kind>& Kinds() {
  static std::map<std::string, Trades::Kind> kinds;
  return kinds;
}

std::vector<Trade> Open() {
  std::vector<Trade> trades;
  Preferences::ForEach(preference, [&](const Json& entry) {
    trades.push_back({entry["kind"].As<std::string>(), entry["what"], entry["key"].As<std::string>(),
                      entry.GetOr("coins", 0), entry.GetOr("tickets", 0)});
  });
  return trades;
}

void Store(const std::vector<Trade>& trades) {
  Json list = Json::List();
  for (const Trade& trade : trades) {
    Json entry = Json::Record{{"kind", trade.kind}, {"what", trade.what}, {"key", trade.key}};
    if (trade.coins > 0) entry.Set("coins", trade.coins);
    if (trade.tickets > 0) entry.Set("tickets", trade.tickets);
    list.Add(std::move(entry));
  }
  // The list of unfinished trades is stored with the player's record, so it moves to another device together with the
  // player's balances. An empty list is stored, too, because it must replace an older one.
  PlayerData::Save(preference, list.Write());
}

// Whether the answer that is being handled now comes so late that the player no longer waits for it.
bool isLate = false;

struct Lateness {
  explicit Lateness(bool isLateNow) : outer(std::exchange(isLate, isLateNow)) {}
  ~Lateness() { isLate = outer; }
  const bool outer;
};

// The trade (a request to the server about something valuable) whose answer is being handled now, and the number of
// other trades that this answer has started.
struct Closing {
  std::string key;
  int followers = 0;
};
Closing* closing = nullptr;

std::string NewKey() {
  // A trade that was started by another trade's answer gets a key made from that trade's key. If the same answer is
  // handled again on a device with an older record, the key is the same, and nothing is given twice.
  if (closing) return closing->key + "." + std::to_string(++closing->followers);
  constexpr int chance = 16;
  // Makes a key from the present time and random letters. Without the time, keys could repeat themselves in tests,
  // which choose the random numbers.
  return std::to_string(DateTime::Now().Milliseconds()) + StringExtensionsUtil::RandomString(chance);
}

// Stores a new trade, and returns it. For some kinds of trades, no second one is stored while an equal one is
// unfinished; the unfinished one is returned instead.
Trade Note(const std::string& kind, const Json& what) {
  std::vector<Trade> trades = Open();
  const auto isSame = [&](const Trade& trade) { return trade.kind == kind && trade.what == what; };
  const auto known = std::ranges::find_if(trades, isSame);
  if (Kinds().at(kind).isSingle && known != trades.end()) return *known;
  trades.push_back({kind, what, NewKey()});
  Store(trades);
  if (Kinds().at(kind).pay) Kinds().at(kind).pay(what);
  return trades.back();
}

// Removes a finished trade. The changes that `change` makes are stored together with the removal. `change` gets the
// trade as it is stored.
void Close(const Trade& trade, const std::function<void(const Trade& closed)>& change) {
  std::vector<Trade> trades = Open();
  const auto found = std::ranges::find(trades, trade.key, &Trade::key);
  if (found == trades.end()) return;  // this is the second answer to a request that was sent twice
  const Trade closed = *found;
  trades.erase(found);
  // Stores all effects of the back end's answer together, including new trades, so that either all or none of them are
  // kept.
  const Preferences::Hold hold;
  Store(trades);
  Closing now{trade.key};
  Closing* const outer = std::exchange(closing, &now);
  log::Guard(trade.kind.c_str(), [&] { change(closed); });
  closing = outer;
  ProfileUpload::SaveOnline();
}

// Whether an error is the back end's final answer. After any other error the same request is sent again later.
bool IsFinal(const Post::Respond& error) {
  const int status = std::atoi(error.response_type.c_str());
  // The back end answers a banned player with JSON. A ban ends some day, so this answer isn't final, and the request is
  // sent again later.
  const bool isBan = error.data.starts_with('{');
  return status >= 400 && status < 500 && status != 401 && status != 408 && status != 429 && !isBan &&
         error.data != "already_processing";
}

RoutineHandle asking;

Routine AskLater() {
  constexpr float pause = 10;
  co_await Seconds(pause);
  asking = {};  // empties the handle of this routine, so that `AskAgainSoon` may start it again
  Trades::AskForOpen();
}

void AskAgainSoon() {
  if (asking.IsRunning()) return;
  asking = World::Get().scheduler.Create(AskLater(), {}, {});
  World::Get().scheduler.Run(asking);
}

void Ask(const Trade& trade, bool isLateTrade, const Trades::Told& told) {
  const Trades::Kind& rules = Kinds().at(trade.kind);
  const Lateness lateness(isLateTrade);
  const auto tell = [told](Trades::State state, const std::string& word) {
    if (told) told(state, word);
  };
  // Sends the request only when the trade is stored on the disk. If the game ended before that, something that the back
  // end gives only once would be lost.
  if (!rules.isWithPlayer && !Preferences::Save()) {
    AskAgainSoon();
    return tell(Trades::State::Open, "");
  }
  rules.ask(
      trade.what, trade.key,
      [=, &rules](const Post::Respond& reply) {
        const Lateness lateness(isLateTrade);
        Close(trade, [&](const Trade&) {
          if (rules.done) rules.done(trade.what, reply.data);
        });
        tell(Trades::State::Done, reply.data);
      },
      [=, &rules](const Post::Respond& error) {
        if (!IsFinal(error) || (rules.mayChange && rules.mayChange(trade.what, error.data))) {
          AskAgainSoon();
          return tell(Trades::State::Open, "");
        }
        if (rules.mayBeLearnt && rules.mayBeLearnt(trade.what, error.data)) {
          return tell(Trades::State::Open, error.data);
        }
        const Lateness lateness(isLateTrade);
        Close(trade, [&](const Trade& closed) {
          Economy::GiveBack(closed.coins, closed.tickets);
          if (rules.refused) rules.refused(trade.what);
          if (closed.coins > 0 || closed.tickets > 0) Trades::returned.Invoke();
        });
        tell(Trades::State::Refused, error.data);
      });
}

}  // namespace

void Trades::Register(const std::string& kind, Kind rules) { Kinds().emplace(kind, std::move(rules)); }

void Trades::Make(const std::string& kind, const Json& what, Told told) {
  const Preferences::Hold hold;
  const Trade trade = Note(kind, what);
  ProfileUpload::SaveOnline();
  const Told tell = [kind, told = std::move(told)](State state, const std::string& word) {
    if (told) told(state, word);
    answered.Invoke(kind, state);
  };
  Preferences::WhenSaved([trade, tell, isLateTrade = isLate] { Ask(trade, isLateTrade, tell); });
}

void Trades::NotePrice(const std::string& kind, int coins, int tickets) {
  if (!Kinds().at(kind).isSold) return;
  std::vector<Trade> trades = Open();
  const auto newest = std::ranges::find(trades.rbegin(), trades.rend(), kind, &Trade::kind);
  if (newest == trades.rend()) return;
  newest->coins = coins;
  newest->tickets = tickets;
  Store(trades);
}

void Trades::AskForOpen() {
  for (const Trade& trade : Open()) {
    // If one of the unfinished trades can't be read, the requests of the others are still sent.
    if (Kinds().contains(trade.kind)) log::Guard("Open trade", [&] { Ask(trade, true, {}); });
  }
}

bool Trades::IsLate() { return isLate; }

int Trades::CountOpen(const std::string& kind) {
  return static_cast<int>(std::ranges::count(Open(), kind, &Trade::kind));
}

std::vector<Json> Trades::OpenOf(const std::string& kind) {
  std::vector<Json> open;
  for (const Trade& trade : Open()) {
    if (trade.kind == kind) open.push_back(trade.what);
  }
  return open;
}

int Trades::HeldTickets() {
  int tickets = 0;
  for (const Trade& trade : Open()) {
    const auto kind = Kinds().find(trade.kind);
    if (kind != Kinds().end() && kind->second.held) tickets += kind->second.held(trade.what);
  }
  return tickets;
}

}  // namespace veloria
