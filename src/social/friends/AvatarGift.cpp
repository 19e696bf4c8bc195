#include "social/friends/AvatarGift.h"

#include "economy/Economy.h"
#include "services/backend/Social.h"
#include "social/friends/Friend.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

namespace {

void Send(const AvatarOffer& offer, const std::string& friendId, const std::string& vnnToken) {
  Social::MessageAction(
      "add", offer.messageId,
      [price = offer.price](const Post::Respond&) {
        Economy::DecreaseTicket(price, "SendAvatar");
        UIManager::instance->OpenErrorPanel("Gift Send Success", "هدیه به دوست مورد نظر ارسال شد");
        AvatarGift::sent.Invoke();
      },
      [](const Post::Respond&) {
        UIManager::instance->OpenErrorPanel("Gift Send unSuccess", "خطایی رخ داده بعدا تلاش کنید");
      },
      "آوتار هدیه", "این آواتار هدیه من به تو", offer.gift, friendId, vnnToken);
}

}  // namespace

void AvatarGift::SendTo(const Friend& person) {
  if (Economy::Ticket() < offered.price) {
    return UIManager::instance->OpenErrorPanel("You have't enough tickets", "بلیط کافی ندارید");
  }
  PopupManager::Ask("آیا مطمئن هستین؟\nارسال کد هدیه به " + person.clientName, "Are you sure to send Gift Code?",
                    [offer = offered, id = std::string(person.clientId), token = std::string(person.vnnToken)] {
                      Send(offer, id, token);
                    });
}

}  // namespace veloria
