/*
 * Keeps the player's view of a ticket auction in step with the server. SetData fetches the
 * auction, and Read stores it, sets the player's next bid, the ticket block and the countdown, and
 * raises `changed`. A bid goes from SubmitYourBid through the trade "bid" to PlaceBid, and TakeBid
 * gets the answer and loads the auction again. The countdown also ends with SetData, because the
 * end time may have moved in the meantime. `auction` keeps its old content when no auction is
 * running, so `isRunning` has to be checked before it is used.
 */
#include "shop/auction/UniqueAvatarManager.h"

#include "base/AtStart.h"
#include "base/DateTime.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "models/json/DateTime.h"
#include "player/OwnId.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "shop/checkout/Checkout.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(UniqueAvatarManager)

namespace {

constexpr int bidBaseIncrease = 20;

const StartRequest whichAvatar("UniqueAvatarManager.Init", [] { UniqueAvatarManager::instance->Init(); });

// Blocks this many of the player's tickets, so that they can't be spent while the player's bid is the highest. The
// server is told only if the number has changed.
void Block(int tickets) {
  if (tickets != Economy::TicketBlock()) Economy::SetTicketBlock(tickets);
}

// A first bid may equal the base bid, but a later one must exceed the highest bid, so the two
// messages name different limits. These are the limits that SubmitYourBid checks.
void TellOfLowBid(const UniqueAvatarManager::Auction& auction) {
  if (auction.bids.empty()) {
    const std::string least = UIManager::SetNut(auction.base_bid);
    return Tell({.fa = "اولین پیشنهاد باید دست‌کم " + least + " بلیت باشد",
                 .en = "The first bid must be at least " + least + " tickets"});
  }
  const std::string highest = UIManager::SetNut(auction.last_bid);
  Tell({.fa = "بیشتر از " + highest + " بلیت پیشنهاد دهید", .en = "Bid more than " + highest + " tickets"});
}

void PlaceBid(const Json& bid, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  Social::Auctions("set", bid["auction"].As<std::string>(), bid["bid"].As<int>(), bid["seconds"].As<int>(), onDone,
                   onError, key);
}

// Handles the server's answer to the player's bid. If somebody else has bid more, or the auction is over, the auction's
// data are loaded again, and the player is told.
void TakeBid(const Json& bid, const std::string& answer) {
  UniqueAvatarManager& manager = *UniqueAvatarManager::instance;
  // The auction is loaded before the player is told, so that the message names the new highest
  // bid. The avatar's number is copied into the callback, because the auction that arrives may be
  // another one, and then the player's auction is over.
  if (answer == "low bid") {
    return manager.SetData([&manager, avatar = bid["auction"].As<std::string>()] {
      if (manager.isRunning && avatar == std::to_string(manager.auction.avatar)) return TellOfLowBid(manager.auction);
      Tell({.fa = "مزایده پیش از رسیدن پیشنهاد شما تمام شد", .en = "The auction was over before your bid arrived"});
    });
  }
  // A number in the answer is the count of tickets to block. It takes effect at once, without
  // waiting for the auction to be loaded below.
  if (const int blocked = IntegerOrNone(answer); blocked >= 0) {
    Block(blocked);
    manager.PauseBids();
  }
  manager.SetData();
}

void TellOfRefusal(const Json&) {
  const std::string most = UIManager::SetNut(GameSettings::Setting("avatar_auction_highest_raise", 2000));
  Tell({.fa = "پیشنهاد شما پذیرفته نشد: حداکثر " + most + " بلیت بیشتر از پیشنهاد دیگران",
        .en = "Your bid wasn't accepted: at most " + most + " tickets more than what others bid"});
}

// The name "bid" must be the same as in SubmitYourBid, which starts the trade.
VELORIA_AT_START {
  Trades::Register("bid", {.ask = PlaceBid, .done = TakeBid, .refused = TellOfRefusal, .isSingle = true});
}

}  // namespace

void UniqueAvatarManager::Describe(Type& type) {
  VELORIA_OPERATIONS(UniqueAvatarManager, SubmitYourBid, IncreaseBid, DecreaseBid);
}

UniqueAvatarManager::Auction UniqueAvatarManager::Auction::Read(const Json& json) {
  Auction auction;
  auction.avatar = json["auction_id"].As<int>();
  auction.last_bid = json["last_bid"].As<int>();
  auction.base_bid = json["base_bid"].As<int>();
  auction.end = json["end"].As<std::string>();
  auction.server_time = json["server_time"].As<std::string>();
  // The bids are JSON within a JSON string, so they are parsed separately. "No Data" stands for an
  // auction without bids and leaves the list empty.
  const std::string bids = json["action_data"].As<std::string>();
  if (bids == "No Data") return auction;
  for (const Json& bid : Json::Parse(bids).Entries()) {
    // Inserting at the front reverses the order: entries with 20, 40 and 60 tickets become 60, 40,
    // 20. BlockOwnBid relies on the newest bid being in front.
    auction.bids.insert(auction.bids.begin(),
                        {bid.GetChecked("client_id", ""), bid.GetChecked("client_name", ""), bid["bid"].As<int>()});
  }
  return auction;
}

void UniqueAvatarManager::Init() {
  if (!GameSettings::AvatarAuctionID().empty()) return SetData();
  // Without an auction there is nothing to ask the server, but a block that is still set must be
  // lifted.
  Block(0);
}

void UniqueAvatarManager::SetData(std::function<void()> onEnd) {
  // Calling an empty std::function throws, so both handlers below go through this check.
  const auto end = [onEnd = std::move(onEnd)] {
    if (onEnd) onEnd();
  };
  Social::Auctions(
      "get", GameSettings::AvatarAuctionID(), 0, 0,
      [this, end](const Post::Respond& reply) {
        // Read throws if the answer has no usable times. The guard is there so that `end` is still
        // called afterwards.
        log::Guard("Auction", [&] { Read(reply.data); });
        end();
      },
      [end](const Post::Respond&) {
        whichAvatar.GotNoAnswer();
        end();
      });
}

void UniqueAvatarManager::Read(const std::string& answer) {
  if (answer == "No Active Auction") {
    isRunning = false;
    Block(0);
    return changed.Invoke();
  }
  auction = Auction::Read(Json::Parse(answer));
  isRunning = true;
  // Starts the next bid at the lowest figure worth showing, and drops any steps the player had
  // made before. With a base of 100 and no bids, 100 can be sent at once. With a highest bid of
  // 240, the player must first raise it to 260, because SubmitYourBid refuses a bid that only
  // equals the highest.
  bid = std::max(auction.base_bid, auction.last_bid);
  BlockOwnBid();
  SetTimer();
  changed.Invoke();
}

// Blocks the tickets of the player's bid if it is the highest one in the auction. Otherwise all of their tickets can be
// spent.
void UniqueAvatarManager::BlockOwnBid() const {
  const bool isOwn = !auction.bids.empty() && auction.bids.front().client_id == OwnId();
  Block(isOwn ? auction.bids.front().bid : 0);
}

void UniqueAvatarManager::SetTimer() {
  const auto now = DateTime::ParseUtc(auction.server_time, storedDatePattern);
  const auto end = models::DateTime::Parse(auction.end);
  if (!now || !end) throw Error("an auction without times");
  // Both times come from the server, so a wrong clock on the device doesn't matter. The difference
  // is in milliseconds and is cut to whole seconds: 90500 becomes 90.
  endTime = static_cast<int>(std::abs(end->UnixMilliseconds() - now->Milliseconds()) / 1000);
  endsAt_ = Time::SinceStart() + endTime;
  // A countdown that is already running reads `endsAt_` anew at each step, so a changed end needs
  // no second routine.
  if (!counting_.IsRunning()) counting_ = StartRoutine(CountDown());
}

Routine UniqueAvatarManager::CountDown() {
  while (endTime >= 1) {
    co_await Seconds(1);
    // Measured against `endsAt_` instead of counted down by one, so that waits of slightly more
    // than a second don't add up. 41.6 seconds left are shown as 42.
    endTime = std::max(static_cast<int>(std::lround(endsAt_ - Time::SinceStart())), 0);
    changed.Invoke();
  }
  // Loads the auction again when its time is over, because a late bid may have prolonged it.
  co_await Seconds(1);
  SetData([this] {
    // A prolonged auction has a new `endTime` by now and goes on. If no answer came, `endTime` is
    // still 0, and the auction counts as over.
    if (endTime >= 1) return;
    isRunning = false;
    changed.Invoke();
  });
}

std::string UniqueAvatarManager::TimerText(int seconds) {
  constexpr int day = 86400;
  const auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  // For 106869 seconds, `rest` is 20469: 5 hours, 341 % 60 = 41 minutes and 9 seconds. With the
  // one full day in front, the text is "1:05:41:09".
  const int rest = seconds % day;
  const std::string clock = two(rest / 3600) + ":" + two(rest / 60 % 60) + ":" + two(rest % 60);
  return seconds >= day ? std::to_string(seconds / day) + ":" + clock : clock;
}

void UniqueAvatarManager::IncreaseBid() {
  bid += bidBaseIncrease;
  PlaySound(AudioManager::instance->buttonClickUp);
  changed.Invoke();
}

void UniqueAvatarManager::DecreaseBid() {
  // May go below the base bid or the highest bid, down to 0. SubmitYourBid refuses such a bid.
  bid = std::max(bid - bidBaseIncrease, 0);
  PlaySound(AudioManager::instance->buttonClickDown);
  changed.Invoke();
}

void UniqueAvatarManager::PauseBids() {
  // The routine does nothing but run for a second, and SubmitYourBid checks whether it still does.
  // The lambda must not capture anything: it is destroyed before the routine resumes, and its
  // captures would be gone with it.
  pause_ = StartRoutine([]() -> Routine { co_await Seconds(1); }());
}

// Checks the amount, the player's tickets and their level before anything is sent. No tickets are
// taken here; the block follows when the server has answered.
void UniqueAvatarManager::SubmitYourBid() {
  constexpr int leastLevel = 21;
  constexpr int lastMinutes = 600;
  constexpr int extension = 60;
  if (pause_.IsRunning()) return;
  if (auction.last_bid >= bid || bid < auction.base_bid) return TellOfLowBid(auction);
  if (Economy::TicketsAtHand() < bid) {
    return Economy::refused.Invoke({.currency = Economy::Currency::Ticket, .words = {}, .opensStore = true});
  }
  if (Economy::Level() < leastLevel) {
    PlaySound(AudioManager::instance->dontPlay);
    return Tell({.fa = "سطح کافی برای شرکت در مزایده ندارید", .en = "Your level is too low for the auction"});
  }
  // A bid in the last ten minutes asks for 60 more seconds: with 599 seconds left `seconds` is 60,
  // with 600 it is 0.
  Trades::Make(
      "bid",
      Json::Record{{"auction", std::to_string(auction.avatar)},
                   {"bid", bid},
                   {"seconds", endTime < lastMinutes ? extension : 0}},
      WhileLoading([](Trades::State state, const std::string&) {
        // Other outcomes need no message here, because TakeBid and TellOfRefusal handle the
        // server's answers.
        if (state != Trades::State::Open) return;
        Tell({.fa = "ارتباط ضعیف است. پیشنهاد شما به‌زودی ثبت می‌شود.",
              .en = "The connection is weak. Your bid will be placed soon."});
      }));
}

}  // namespace veloria
