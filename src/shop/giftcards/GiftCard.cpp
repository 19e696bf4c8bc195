#include "shop/giftcards/GiftCard.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Translation.h"
#include "games/progression/AchievementManager.h"
#include "player/PlayerData.h"
#include "player/clans/Clans.h"
#include "player/economy/Trades.h"
#include "player/economy/VipManager.h"
#include "services/backend/Social.h"
#include "shop/ShopManager.h"
#include "shop/checkout/Checkout.h"
#include "social/clans/ClanRequests.h"
#include "social/push/NotifData.h"
#include "social/push/Push.h"
#include "social/souvenirs/SouvenirPanelUIHelper.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(GiftCardRow)
VELORIA_COMPONENT(GiftCard)
VELORIA_COMPONENT(GiftCodePanel)

namespace {

constexpr const char* codeKey = "gift_code";
constexpr const char* noCode = "none";
constexpr const char* cardTrade = "gift card";
constexpr const char* noticeTrade = "gift card notice";
constexpr const char* codeTrade = "gift card code";

const Words nobodyElse{.fa = "هنوز کسی جز شما در اکیپتان نیست", .en = "Nobody else is in your clan yet"};

// --- A new code stays open until the player has read it, even if a table hides it or the game ends there ---

const WindowTurn presentCode(WindowTurn::Rank::Asked, &GiftCodePanel::IsOpen);

// Shows the code of a gift card until the player has read it. Just after the purchase the code appears over any page.
// If it comes late, or if the player has begun a game, its window waits until the player is in the menu.
Routine ShowUntilRead(std::string code, bool isLate, Post::Callback onRead) {
  const auto isRead = [&] { return GiftCodePanel::lastRead == code; };
  const WindowTurn turn(WindowTurn::Rank::Gift);
  if (!isLate && !GiftCodePanel::IsOpen() && !WindowTurn::IsAtTable()) GiftCodePanel::Open(code);
  while (true) {
    co_await Until([&] { return isRead() || turn.HasCome(); });
    if (isRead()) break;
    GiftCodePanel::Open(code);
  }
  onRead({});
}

void ShowCode(const Json& code, const std::string& key, const Post::Callback& onRead, const Post::Callback&) {
  // The gift cards whose codes are being shown, so that none is shown twice.
  static std::map<std::string, RoutineHandle> showing;
  if (!UIManager::instance || showing[key].IsRunning()) return;
  showing[key] = UIManager::instance->StartRoutine(ShowUntilRead(code.As<std::string>(), Trades::IsLate(), onRead));
}

VELORIA_AT_START { Trades::Register(codeTrade, {.ask = ShowCode, .isWithPlayer = true}); }

void ShowNewCode(const std::string& code) {
  PlayerData::Save(codeKey, code);
  // Windows open one after another. The window with the gift card's code takes its place in the queue now, although it
  // opens only when the purchase has been saved.
  Trades::Make(codeTrade, code,
               [place = std::make_shared<WindowTurn>(WindowTurn::Rank::Gift)](Trades::State, const std::string&) {});
}

// --- The back end makes the card. The player pays when they order it, and gets the money back if it is refused. ---

void OrderCard(const Json& card, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  Social::CreateGiftCard(card["gifts"].Write(), card["clan"].As<std::string>(), card["isForClan"].As<bool>(), onDone,
                         onError, key);
}

void TakeCard(const Json& card, const std::string& answer) {
  AchievementManager::CheckAchievement("BuyGift");
  if (answer == "clan gift send success") {
    return Tell({.fa = "کارت هدیه به نامه‌های اعضای اکیپ ارسال شد",
                 .en = "The gift card was sent to the clan members' inboxes"});
  }
  if (card["receiver"].As<std::string>().empty()) return ShowNewCode(answer);
  Json notice = card;
  notice.Set("code", answer);
  Trades::Make(noticeTrade, notice, [](Trades::State state, const std::string& word) {
    if (state == Trades::State::Refused) TellIfGone(word);
  });
}

// Returns the price of a card that was ordered with version 3.5.0, which noted the price in the order itself.
void ReturnFormerPrice(const Json& card) {
  if (!card.Has("coins")) return;
  Economy::GiveBack(card["coins"].As<int>(), card["tickets"].As<int>());
  Trades::returned.Invoke();
}

VELORIA_AT_START {
  Trades::Register(cardTrade, {.ask = OrderCard, .done = TakeCard, .refused = ReturnFormerPrice, .isSold = true});
}

// --- A card for a certain player is sent to that player. If that fails, the giver keeps the code. ---

void SendNotice(const Json& card, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  const std::string code = card["code"].As<std::string>();
  Social::SendFriendNotif({.friendId = card["receiver"].As<std::string>(),
                           .title = push::Say(push::Sentence::from, {push::OwnName()}),
                           .message = push::Say(push::Sentence::gift),
                           .type = NotifType::gift,
                           .data = NotifData{.gift = code}.ToJson(),
                           .vnnToken = card["vnnToken"].As<std::string>(),
                           .fcmToken = card["fcmToken"].As<std::string>(),
                           .giftId = code},
                          onDone, onError, key);
}

VELORIA_AT_START {
  Trades::Register(
      noticeTrade,
      {.ask = SendNotice,
       .done = [](const Json&, const std::string&) { Tell({.fa = "هدیه با موفقیت ارسال شد", .en = "Gift sent"}); },
       .refused = [](const Json& card) { ShowNewCode(card["code"].As<std::string>()); }});
}

std::optional<Sale> FindCard(const std::string&) {
  if (!GiftCard::instance) return std::nullopt;
  const GiftCard::Price price = GiftCard::instance->Sum();
  if (price.coins == 0 && price.tickets == 0) return std::nullopt;
  return Sale{.title = {.fa = "کارت هدیه", .en = "Gift card"},
              .picture = Picture::Named("icons/gift-code"),
              .coins = price.coins,
              .tickets = price.tickets};
}

VELORIA_AT_START {
  Checkout::Register(ItemType::GiftCard,
                     {.find = FindCard,
                      .give = [](const std::string&) { GiftCard::instance->GiveGiftCardFromShop(); },
                      .trade = cardTrade,
                      .name = "GiftCard"});
}

}  // namespace

// --- One kind of gift ---

void GiftCardRow::Describe(Type& type) {
  VELORIA_FIELDS(GiftCardRow, kind, increaseCount, countUi, sumUi, currency, discountObj, discountText);
  VELORIA_OPERATIONS(GiftCardRow, IncreaseItem, DecreaseItem);
}

bool GiftCardRow::IsTicketPrice() const {
  const auto isPaidInTickets = [](const auto& packs) { return !packs.empty() && packs.front().isTicketPrice; };
  switch (static_cast<type>(kind)) {
    case type::coin:
      return isPaidInTickets(ShopManager::instance->coinpackInfo);
    case type::ticket:
      return isPaidInTickets(ShopManager::instance->ticketInfo);
    case type::vip:
      return isPaidInTickets(VipManager::vipInfo());
  }
  return false;
}

GiftCardPrices::Fee GiftCardRow::Fee() const {
  std::vector<GiftCardPrices::Rate> packs;
  const ShopManager& shop = *ShopManager::instance;
  switch (static_cast<type>(kind)) {
    case type::coin:
      for (const CoinPackInfo& pack : shop.coinpackInfo) packs.push_back({pack.price, pack.coin});
      return GiftCardPrices::Of(packs, count, 3);
    case type::ticket:
      for (const TicketInfo& pack : shop.ticketInfo) packs.push_back({pack.price, pack.ticket});
      return GiftCardPrices::Of(packs, count, 100);
    case type::vip:
      for (const VipInfo& pack : VipManager::vipInfo()) {
        if (!pack.isVipm) packs.push_back({pack.price, pack.validityDate});
      }
      std::ranges::stable_sort(packs, {}, &GiftCardPrices::Rate::size);
      return GiftCardPrices::Of(packs, count, 1000);
  }
  return {};
}

void GiftCardRow::Change(int step) {
  // The server accepts gift cards with at most 365 VIP days, or ten million coins or tickets.
  const int most = static_cast<type>(kind) == type::vip ? 365 : 10'000'000;
  const int discount = Fee().discount;
  count = std::clamp(count + step, 0, most);
  AudioManager& audio = *AudioManager::instance;
  PlaySound(step > 0 ? audio.buttonClickUp : audio.buttonClickDown);
  const int now = Fee().discount;
  if (now != discount && now > 0) PlaySound(audio.spinWheelEnter);
  Show();
  GiftCard::instance->ShowSum();
}

void GiftCardRow::Show() {
  const GiftCardPrices::Fee fee = Fee();
  countUi->text = UIManager::SetNut(count);
  sumUi->text = UIManager::SetNut(fee.price);
  currency->picture = Picture::Named(IsTicketPrice() ? "icons/ticket" : "icons/coin");
  discountObj->SetActive(count > 0 && fee.discount > 0);
  discountText->text = std::to_string(fee.discount) + "%";
}

// --- The whole card ---

void GiftCard::Describe(Type& type) {
  VELORIA_FIELDS(GiftCard, currencies, title, getLastCardButtonObj, whose, clanGiftImage, friendGiftImage, way,
                 souvenirButton, coinSum, ticketSum, shownCounts);
  VELORIA_OPERATIONS(GiftCard, GiftForClan, GiftForFriend, ShowLastGiftCard, OnClickOpenSouvenirPanel, Buy);
}

void GiftCard::OpenGiftCardPanel(int openFrom) {
  if (openFrom != Menu && openFrom != Profile) return;
  GiftCard& card = Panels::Page<GiftCard>("shop/gift-card");
  instance = card;
  UIManager::instance->ShowOver(card.GetObject());
  card.isFromProfile_ = openFrom == Profile;
  card.getLastCardButtonObj->SetActive(!card.isFromProfile_);
  card.whose->SetActive(!card.isFromProfile_);
  card.souvenirButton->SetActive(card.isFromProfile_);
  const std::string name = Preferences::GetString("name", "Guest");
  card.title->Set({.fa = "هدیه‌ای از طرف " + name, .en = "A gift from " + name});
  // If the form for a gift card is opened again for the same receiver, it keeps what the player has entered, because
  // they may only have left it to buy coins.
  const std::string receiverId = card.isFromProfile_ ? receiver.id : "";
  const bool isNew = std::exchange(card.filledFor_, receiverId) != receiverId;
  for (const Ref<GiftCardRow>& row : card.currencies) {
    if (isNew) row->count = 0;
    row->Show();  // updates the price in this row, which may have changed since the gift card form was closed
  }
  card.isClanGift_ = card.isClanGift_ && !isNew && Clans::HasClan();
  card.ShowSum();
}

int GiftCard::Receivers() const {
  return isClanGift_ ? std::max(static_cast<int>(Clans::Own().membersData.size()) - 1, 0) : 1;
}

GiftCard::Price GiftCard::Sum() const {
  Price sum;
  for (const Ref<GiftCardRow>& row : currencies) {
    const std::int64_t price = std::int64_t{row->Fee().price} * Receivers();
    int& total = row->IsTicketPrice() ? sum.tickets : sum.coins;
    total = static_cast<int>(std::min<std::int64_t>(total + price, std::numeric_limits<int>::max()));
  }
  return sum;
}

void GiftCard::ShowSum() {
  const Price sum = Sum();
  coinSum->text = UIManager::SetNut(sum.coins);
  ticketSum->text = UIManager::SetNut(sum.tickets);
  for (std::size_t i = 0; i < shownCounts.size(); ++i) {
    shownCounts[i]->text = UIManager::SetNut(currencies[i]->count);
    shownCounts[i]->GetObject().Parent()->SetActive(currencies[i]->count > 0);
  }
  clanGiftImage->SetActive(isClanGift_);
  friendGiftImage->SetActive(!isClanGift_);
  const std::string others = std::to_string(Receivers());
  if (!isClanGift_) {
    way->Set({.fa = "کد کارت را برای هر دوستی که بخواهید بفرستید", .en = "Send the card's code to any friend"});
  } else if (Receivers() == 0) {
    way->Set(nobodyElse);
  } else {
    way->Set({.fa = "یک کارت در نامه‌های هر یک از " + others + " عضو دیگر",
              .en = "One card in the inbox of each other member (" + others + ")"});
  }
}

void GiftCard::SetClanGift(bool isForClan) {
  if (isForClan && !Clans::HasClan()) return Tell({.fa = "شما عضو هیچ اکیپی نیستید", .en = "You have no clan"});
  isClanGift_ = isForClan;
  PlaySound(AudioManager::instance->buttonClickDown);
  ShowSum();
}

void GiftCard::ShowLastGiftCard() {
  const std::string code = Preferences::GetString(codeKey, noCode);
  if (code == noCode) {
    return Tell({.fa = "شما کارت هدیه خریداری نکرده‌اید",
                 .en = "You haven't bought any gift card"});
  }
  GiftCodePanel::Open(code);
}

void GiftCard::OnClickOpenSouvenirPanel() { SouvenirPanelUIHelper::OpenSouvenirPanel(receiver.id, GetObject()); }

void GiftCard::Buy() {
  if (!isClanGift_) return Sell();
  // Loads the clan's data again before a gift card for the clan is sold, because the price depends on the number of
  // members.
  Clans::Load(WhileLoading([self = Ref<GiftCard>(this)](bool isLoaded) {
    if (!isLoaded) return Tell(clans::unreachable);
    if (!self || !self->IsShown()) return;
    self->ShowSum();
    self->Sell();
  }));
}

void GiftCard::Sell() {
  if (Receivers() == 0) return Tell(nobodyElse);
  const Price sum = Sum();
  if (sum.coins == 0 && sum.tickets == 0) {
    return Tell({.fa = "اول چیزی روی کارت بگذارید", .en = "Put something on the card first"});
  }
  Checkout::Buy("gift_card", ItemType::GiftCard, [this] { UIManager::instance->ClosePanel(GetObject()); });
}

void GiftCard::GiveGiftCardFromShop() {
  // Leaves out gifts that have no price, because they aren't sold.
  const auto amount = [&](GiftCardRow::type kind) {
    const GiftCardRow& row = *currencies[static_cast<std::size_t>(kind)];
    return row.Fee().price > 0 ? row.count : 0;
  };
  const Receiver to = isFromProfile_ ? receiver : Receiver();
  Trades::Make(cardTrade, Json::Record{{"gifts", Json::Record{{"coin", amount(GiftCardRow::type::coin)},
                                                              {"ticket", amount(GiftCardRow::type::ticket)},
                                                              {"vip", amount(GiftCardRow::type::vip)}}},
                                       {"clan", Clans::Own().clanId},
                                       {"isForClan", isClanGift_},
                                       {"receiver", to.id},
                                       {"vnnToken", to.vnnToken},
                                       {"fcmToken", to.fcmToken}});
  filledFor_.reset();
}

// --- Its code ---

void GiftCodePanel::Describe(Type& type) {
  VELORIA_FIELDS(GiftCodePanel, code);
  VELORIA_OPERATIONS(GiftCodePanel, Copy);
}

void GiftCodePanel::Open(const std::string& giftCode) {
  GiftCodePanel& panel = Panels::Page<GiftCodePanel>("shop/gift-code", "gifts");
  panel.code->text = giftCode;
  UIManager::instance->ShowOver(panel.GetObject());
}

void GiftCodePanel::Copy() {
  Application::SetClipboard(code->text);
  Tell({.fa = "کپی شد", .en = "Copied"});
  lastRead = code->text;
}

void GiftCodePanel::OnBack() {
  UIManager::instance->ClosePopup(GetObject());
  lastRead = code->text;
}

}  // namespace veloria
