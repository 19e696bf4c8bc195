#include "social/inbox/InboxScreen.h"

#include "ads/AdsManager.h"
#include "ads/SpecialOfferAds.h"
#include "base/FindBy.h"
#include "base/Numbers.h"
#include "base/Trim.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "social/friends/AvatarGift.h"
#include "social/gifts/AvatarGiftPanel.h"
#include "social/gifts/GiftManager.h"
#include "social/profile/ProfileManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(UIMsg)
VELORIA_COMPONENT(InboxList)
VELORIA_COMPONENT(InboxScreen)

namespace {

// The pictures for each kind of inbox message, in the list and when it is open, and the label of its button.
struct Look {
  const char* row;
  const char* open;
  Words action;
};
const Look& LookOf(MessageKind kind) {
  static const Words take{.fa = "دریافت هدیه", .en = "Claim the gift"};
  static const Look looks[] = {
      {"icons/gift", "icons/gift", take},
      {"icons/mail", "icons/mail"},
      {"icons/globe", "icons/globe", {.fa = "باز کردن", .en = "Open"}},
      {"people/post-avatar", "people/post-avatar", {.fa = "خرید آواتار", .en = "Buy the avatar"}},
      {"icons/mail", "people/post-avatar", {.fa = "پذیرفتن", .en = "Accept"}},
      {"people/post-birthday", "people/post-birthday", take},
      {"people/post-souvenir", "icons/gift", take},
      {"people/post-souvenir", "icons/gift", take},
      {"icons/city", "icons/city", take}};
  return looks[static_cast<std::size_t>(kind)];
}

void SetShown(const Ref<Button>& button, bool isShown) { button->GetObject().SetActive(isShown); }

}  // namespace

// --- A row ---

void UIMsg::Describe(Type& type) {
  VELORIA_FIELDS(UIMsg, newMessage, taken, selected, image, titleTxt, msgTxt);
  VELORIA_OPERATIONS(UIMsg, ShowMsg);
}

void UIMsg::SetData(const InboxMessage& message) {
  id_ = message.id;
  titleTxt->text = message.title;
  titleTxt->font = message.IsNew() ? Font::Bold : Font::Regular;
  msgTxt->text = message.Preview();
  image->picture = Picture::Named(LookOf(message.Kind()).row);
  newMessage->SetActive(message.IsNew());
  taken->SetActive(message.IsTaken() && !message.IsNew());
  selected->SetActive(InboxScreen::instance->Shown() == id_);
}

void UIMsg::ShowMsg() { InboxScreen::instance->Show(id_); }

// --- The screen ---

void InboxScreen::Describe(Type& type) {
  VELORIA_FIELDS(InboxScreen, letters, head, showTitle, showMsg, icon, action, actionText, taken, showProfile, giveAway,
                 inputCode, advert);
  VELORIA_OPERATIONS(InboxScreen, OnSelectButton, ShowProfile, SendAvatarGift, GetGiftCode);
}

void InboxScreen::Awake() {
  MessageManager::instance->changed.Add(*this, [this] { Fill(); });
}

void InboxScreen::OnEnable() {
  if (UIManager::instance->IsGoingBack()) return Fill();
  CheckMsg();
  order_.clear();
  for (const InboxMessage& message : MessageManager::instance->Sorted()) order_.push_back(message.id);
  Fill(Reload::FromStart);
  const bool hasAdverts = AdsManager::instance->messageNativeAds;
  advert->Parent()->SetActive(hasAdverts);
  advert->SetActive(false);  // hides the advert from the last time that the inbox was open, until a new one has loaded
  if (!hasAdverts) return;
  AdsManager::RequestNativeAd({.ItemId = "messages", .NativeAdView = advert->Get<SpecialOfferAds>().View()},
                              [this] { advert->SetActive(true); });
}

void InboxScreen::Fill(Reload how) {
  const MessageManager& inbox = *MessageManager::instance;
  // If the open message no longer exists, closes it. That happens when the player has given away the avatar that it
  // offered.
  if (shown_.id != 0 && !FindBy(inbox.messages, &InboxMessage::id, shown_.id)) CheckMsg();
  std::vector<InboxMessage> messages = inbox.Sorted();
  const auto place = [this](const InboxMessage& message) {
    const auto known = std::ranges::find(order_, message.id);
    return known == order_.end() ? -1 : known - order_.begin();
  };
  std::ranges::stable_sort(messages, {}, place);
  head->GetObject().SetActive(!messages.empty());
  letters->LoadData(std::move(messages), how);
  letters->noContentObj->Get("nothing").SetActive(inbox.isKnown);
  letters->noContentObj->Get("noAnswer").SetActive(!inbox.isKnown);
}

void InboxScreen::CheckMsg() {
  shown_ = {};
  head->PlayFrom("letter", 0, true);
}

void InboxScreen::Show(int id) {
  const InboxMessage* message = FindBy(MessageManager::instance->messages, &InboxMessage::id, id);
  if (!message) return;
  if (shown_.id == 0) head->Play();
  shown_ = *message;
  const MessageKind kind = shown_.Kind();
  const Look& look = LookOf(kind);
  showTitle->Set(Words::Same(shown_.title));
  showMsg->Set(Words::Same(shown_.msg));
  showMsg->GetObject().FindAbove<ScrollRect>()->SetVerticalNormalizedPosition(1);
  icon->picture = Picture::Named(look.open);
  actionText->Set(look.action);

  const int price = kind == MessageKind::AuctionGift ? IntegerOrNone(shown_.link) : -1;
  const bool isFromSomebody = kind == MessageKind::Souvenir || kind == MessageKind::SouvenirCity;
  const bool isPersonal = isFromSomebody || kind == MessageKind::Birthday || kind == MessageKind::ProfileGift;
  const bool isTaken = shown_.IsTaken();
  taken->SetActive(isTaken);
  SetShown(action,
           !isTaken && !look.action.en.empty() && (!(isPersonal || kind == MessageKind::Gift) || !shown_.gift.empty()));
  SetShown(showProfile, isPersonal && !shown_.link.empty() && !shown_.IsAnonymous());
  // The button for giving the offered avatar to a friend is hidden if the player has already bought the avatar or given
  // it away.
  SetShown(giveAway, !isTaken && price >= 0 && !shown_.gift.empty());
  // If the player taps the message twice by mistake, the second tap would hit the button that has just appeared, and
  // buy the avatar. So it is ignored.
  if (price >= 0) Input::Get().ExpectNewTap();
  AvatarGift::offered = {shown_.id, price, shown_.gift};
  MessageManager::instance->SeenMsg(id);
  Fill();
}

void InboxScreen::OnSelectButton() {
  MessageManager::instance->Act(shown_);
  UIManager::instance->GoBack();
}
void InboxScreen::ShowProfile() { ProfileManager::instance->CheckProfile(shown_.link); }
void InboxScreen::SendAvatarGift() { AvatarGiftPanel::Open(); }

void InboxScreen::GetGiftCode() {
  GiftManager::instance->GetGiftCode(std::string(Trim(inputCode->Text())));
  inputCode->SetSilently("");
}

}  // namespace veloria
