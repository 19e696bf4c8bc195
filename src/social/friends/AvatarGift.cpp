/*
 * Handles the purchase of an avatar for a friend as a trade of the kind "avatar". SendTo checks
 * the tickets and asks the player; Send then checks again and hands a JSON record to Trades::Make.
 * The callbacks registered with Trades request the gift, take or return the tickets and raise
 * AvatarGift::sent. They know the gift only from that record, so its keys must stay the same in
 * Send, the callbacks and IsOnItsWay.
 */
#include "social/friends/AvatarGift.h"

#include "base/AtStart.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "services/backend/Social.h"
#include "social/friends/Friend.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// The price isn't passed on here; only PayAvatar and ReturnAvatarPrice read it from the record.
void AskForAvatar(const Json& gift, const std::string& key, const Post::Callback& onDone,
                  const Post::Callback& onError) {
  Social::MessageAction("add", gift["message"].As<int>(), onDone, onError, "آوتار هدیه", "این آواتار هدیه من به تو",
                        gift["code"].As<std::string>(), gift["friend"].As<std::string>(),
                        gift["token"].As<std::string>(), key);
}

void PayAvatar(const Json& gift) { Economy::DecreaseTicket(gift["price"].As<int>(), "SendAvatar"); }

// Returns the tickets that the player has paid for an avatar as a gift, because it couldn't be sent to their friend.
void ReturnAvatarPrice(const Json& gift) {
  Economy::ReturnTickets(gift["price"].As<int>(), "SendAvatar");
  Tell({.fa = "هدیهٔ شما فرستاده نشد و بلیت‌هایتان برگشت",
        .en = "Your gift couldn't be sent, and your tickets are back"});
}

void TellItIsSent(const Json& gift, const std::string&) {
  Tell({.fa = "هدیه به دوست مورد نظر ارسال شد", .en = "Gift sent"});
  AvatarGift::sent.Invoke(gift["message"].As<int>());
}

VELORIA_AT_START {
  Trades::Register(
      "avatar",
      {.ask = AskForAvatar, .pay = PayAvatar, .done = TellItIsSent, .refused = ReturnAvatarPrice, .isSingle = true});
}

// Whether the player can pay for the avatar. This is checked again after they have confirmed, because they may have
// spent tickets meanwhile.
bool CheckCanPay(const AvatarOffer& offer) {
  // Having exactly the price is enough: 50 free tickets pay for a price of 50, while 49 bring up
  // the message.
  if (Economy::FreeTickets() >= offer.price) return true;
  Tell(Economy::WhyFewTickets({.fa = "بلیت کافی ندارید", .en = "You don't have enough tickets"}));
  return false;
}

void Send(const AvatarOffer& offer, const std::string& friendId, const std::string& vnnToken) {
  if (!CheckCanPay(offer)) return;
  const Json gift = Json::Record{{"message", offer.messageId},
                                 {"price", offer.price},
                                 {"code", offer.gift},
                                 {"friend", friendId},
                                 {"token", vnnToken}};
  // Reports only delay and refusal, as TellItIsSent reports success. The general error text
  // appears only if TellIfGone hasn't already told the player something.
  Trades::Make("avatar", gift, [](Trades::State state, const std::string& word) {
    if (state == Trades::State::Open) {
      Tell({.fa = "ارتباط ضعیف است. هدیهٔ شما به‌زودی می‌رسد.",
            .en = "The connection is weak. Your gift will come soon."});
    } else if (state == Trades::State::Refused && !TellIfGone(word)) {
      Tell({.fa = "خطایی رخ داده است. بعداً تلاش کنید", .en = "The gift couldn't be sent"});
    }
  });
}

}  // namespace

bool AvatarGift::IsOnItsWay(int messageId) {
  return std::ranges::any_of(Trades::OpenOf("avatar"),
                             [&](const Json& gift) { return gift["message"] == Json(messageId); });
}

void AvatarGift::SendTo(const Friend& person) {
  if (!CheckCanPay(offered)) return;
  // The offer and the friend's ids are copied into the lambda, because `offered` is shared and may
  // describe another message by the time the player answers.
  PopupManager::Ask({.fa = "آیا مطمئن هستید؟\nارسال کد هدیه به " + person.clientName,
                     .en = "Are you sure you want to send the gift code?"},
                    [offer = offered, id = person.clientId, token = person.vnnToken] { Send(offer, id, token); });
  PopupManager::ShowPrice({.tickets = offered.price});
}

}  // namespace veloria
