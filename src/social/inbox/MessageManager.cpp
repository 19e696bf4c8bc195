/*
 * Holds the player's inbox as the server last sent it and carries out what each message offers.
 * GetMessages replaces the whole list with a freshly parsed one, and CheckUnSeenMessages then
 * updates the number on the inbox mark and raises `changed`, which makes the inbox screen refill.
 * Code that alters `messages` must call it afterwards. Opening a message leads to SeenMsg and
 * tapping its button to Act, which hands gifts, links and clans to other managers but sells
 * avatars itself. Claimed gifts aren't marked as taken here: the list is read again to learn about
 * them.
 */
#include "social/inbox/MessageManager.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/ui/Language.h"
#include "player/PlayerData.h"
#include "player/clans/Clans.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "services/backend/Social.h"
#include "services/settings/IOSFeatureManager.h"
#include "social/clans/ClansManager.h"
#include "social/clans/ClansScreen.h"
#include "social/friends/AvatarGift.h"
#include "social/gifts/GiftManager.h"
#include "social/profile/ProfileManager.h"
#include "social/push/Sentences.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/NewsMark.h"

namespace veloria {

VELORIA_COMPONENT(MessageManager)

namespace {

const StartRequest letters("MessageManager.GetMessages", [] { MessageManager::instance->GetMessages(); });

}  // namespace

// --- One message ---

MessageKind InboxMessage::Kind() const {
  static const std::map<std::string_view, MessageKind> kinds = {{"gift", MessageKind::Gift},
                                                                {"link", MessageKind::Link},
                                                                {"auction_gift", MessageKind::AuctionGift},
                                                                {"member_accept", MessageKind::MemberAccept},
                                                                {"birthday_gift", MessageKind::Birthday},
                                                                {"profile_gift", MessageKind::ProfileGift},
                                                                {"souvenir_gift", MessageKind::Souvenir},
                                                                {"souvenircity_gift", MessageKind::SouvenirCity}};
  // A type that isn't in the table, even an empty one, becomes Msg, for which Act does nothing. So
  // an unknown kind can still be read as plain text.
  const auto found = kinds.find(type);
  return found == kinds.end() ? MessageKind::Msg : found->second;
}

bool InboxMessage::IsAnonymous() const { return title.find("ناشناس") != std::string::npos; }

bool InboxMessage::IsTaken() const {
  if (Kind() != MessageKind::AuctionGift) return taken;
  // An offered avatar also counts as taken once the player owns it, however they got it, even if
  // the `taken` flag from the server isn't set.
  return taken || AvatarUtil::IsOwned(IntegerOrNone(icon));
}

std::string InboxMessage::Preview() const {
  constexpr std::size_t longest = 35;
  constexpr std::size_t shown = 30;
  // Lengths count UTF-16 units. A text of 35 units stays whole, while one of 36 becomes 30 units
  // plus the 6 of the ending.
  return Utf16Length(msg) <= longest ? msg : Utf16Part(msg, 0, shown) + " . . .";
}

std::vector<InboxMessage> InboxMessage::ReadList(std::string_view json) {
  std::vector<InboxMessage> messages;
  for (const Json& entry : Json::Parse(json).Entries()) {
    const auto text = [&](const char* key) { return entry.GetOr(key, std::string()); };
    // The title and the text get their final wording here, when the list is read, and not when
    // they are shown. So Awake has to request the list again after a change of language.
    const auto words = [&](const char* key) { return Present(push::Shown(text(key))); };
    messages.push_back({.id = entry.GetOr("id", 0),
                        .type = text("type"),
                        .title = words("title"),
                        .msg = words("msg"),
                        .link = text("link"),
                        .gift = text("gift"),
                        .icon = text("icon"),
                        .seen = entry.GetOr("seen", false),
                        .clients = text("clients"),
                        .taken = entry.GetOr("taken", false)});
  }
  return messages;
}

// --- The inbox ---

void MessageManager::Describe(Type& type) { VELORIA_OPERATIONS(MessageManager, Open); }

void MessageManager::Awake() {
  PlayerData::Remove("msg_id");  // deletes the data in which earlier versions of the game stored new inbox messages
  AvatarGift::sent.Add(*this, [this](int id) {
    // Drops the offer without waiting for the server, which lets the inbox screen close it if it
    // is open. The request below then fetches the server's own list.
    std::erase_if(messages, [id](const InboxMessage& letter) { return letter.id == id; });
    CheckUnSeenMessages();
    GetMessages();
  });
  LanguageManager::Uploaded().Add(*this, [this] { GetMessages(); });
  changed.Add(*this, [] {
    // A letter may tell that a clan has accepted or removed the player.
    if (ClansScreen::instance && ClansScreen::instance->GetObject().IsActive()) Clans::Load();
  });
}

void MessageManager::Open() {
  UIManager::instance->OpenPanel(Panels::Page("main/inbox"));
  GetMessages();
}

void MessageManager::GetMessages() {
  if (IOSFeatureManager::isMainMessageDisableForIOS) return;
  // The answer may come when this component no longer exists, so the callback keeps a Ref and
  // checks it first.
  const Ref<MessageManager> self = this;
  Social::GetAllMessage(
      [self](const Post::Respond& reply) {
        if (!self) return;
        log::Guard("GetMessages Exception", [&] {
          // ReadList finishes before the assignment, so if it throws, the earlier messages and
          // `isKnown` stay as they were.
          self->messages = InboxMessage::ReadList(reply.data);
          self->isKnown = true;
          self->CheckUnSeenMessages();
        });
      },
      [](const Post::Respond& error) {
        log::Warning("GetMessages Error: " + error.data);
        letters.GotNoAnswer();
      });
}

std::vector<InboxMessage> MessageManager::Sorted() const {
  std::vector<InboxMessage> sorted = messages;
  // Being stable, this keeps the order within both groups: if 6 and 8 are new among 5, 6, 7, 8,
  // the result is 6, 8, 5, 7.
  std::ranges::stable_partition(sorted, &InboxMessage::IsNew);
  return sorted;
}

void MessageManager::CheckUnSeenMessages() {
  NewsMark::Set("inbox", static_cast<int>(std::ranges::count_if(messages, &InboxMessage::IsNew)));
  changed.Invoke();
}

void MessageManager::SeenMsg(int id) {
  InboxMessage* message = FindBy(messages, &InboxMessage::id, id);
  // An unseen message fails IsNew only if it went to all players, so such messages aren't reported
  // as seen.
  if (!message || message->seen || !message->IsNew()) return;
  // Set before the server answers, so the inbox reacts at once; a failed request is only logged.
  // If the message has an untaken gift, it still counts as new.
  message->seen = true;
  Social::MessageAction("seen", id, {},
                        [](const Post::Respond& error) { log::Warning("Message Seen Error: " + error.data); });
  CheckUnSeenMessages();
}

void MessageManager::Act(const InboxMessage& message) {
  const auto readAgain = [self = Ref<MessageManager>(this)](bool) {
    if (self) self->GetMessages();
  };
  switch (message.Kind()) {
    case MessageKind::Gift:
    case MessageKind::Birthday:
    case MessageKind::ProfileGift:
      return GiftManager::instance->GetGiftFromPush(message.gift, "", readAgain);
    case MessageKind::Souvenir:
      // If the player already has the souvenir that the message tells about, opens their profile, which shows it.
      if (message.gift.empty()) return ProfileManager::instance->OpenOwn();
      [[fallthrough]];
    case MessageKind::SouvenirCity:
      // Souvenirs also pass on the link, which holds a player's id, while the gifts above pass an
      // empty text.
      return GiftManager::instance->GetGiftFromPush(message.gift, message.link, readAgain);
    case MessageKind::Link:
      Application::OpenAddress(message.link);
      return;
    case MessageKind::AuctionGift:
      return BuyAvatar(message);
    case MessageKind::MemberAccept:
      return ClansManager::instance->SubscribeClient(message.link);
    case MessageKind::Msg:
      return;
  }
}

void MessageManager::BuyAvatar(const InboxMessage& message) {
  const int avatar = IntegerOrNone(message.icon);
  const int price = IntegerOrNone(message.link);
  // A price of 0 is valid and makes the avatar free; a negative number means that the message
  // holds no usable offer.
  if (avatar < 0 || price < 0) return;
  if (AvatarUtil::IsOwned(avatar)) {
    return Tell({.fa = "آواتار قبلاً گرفته شده", .en = "You have this avatar"});
  }
  if (AvatarGift::IsOnItsWay(message.id)) {
    return Tell({.fa = "این آواتار در راه دوست شماست", .en = "This avatar is on its way to your friend"});
  }
  // All checks come before the first change, so a refused purchase costs nothing. With a price of
  // 50, 49 tickets are refused and 50 are enough.
  if (Economy::TicketsAtHand() < price) {
    return Tell({.fa = "بلیت کافی ندارید", .en = "You don't have enough tickets"});
  }
  ShopInfo::instance->GrantAvatar(avatar);
  Economy::DecreaseTicket(price, "UniqueAvatar");
  ShopInfo::instance->SaveShopData();
  PlaySound(AudioManager::instance->buyItem);
  Tell({.fa = "مال شما شد و از همین حالا انتخاب شده است", .en = "It's yours, and already in use"});
}

}  // namespace veloria
