/*
 * Decides whether a special offer from the app configuration is for sale, and delivers its
 * contents after the purchase. Init runs Load, which fills offerPack and starts the timer;
 * SetOnSale then updates the menu sign and raises `changed` for the shop panel. The checkout gets
 * three functions: FindOffer describes the sale, CheckChoice can refuse it, and GiveFromShop
 * delivers it. Delivery goes through the preferences, so NoteForGrant must write the pack and the
 * chosen ids before GetOfferPack reads them back.
 */
#include "shop/offers/SpecialOffer.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/text/RemainingTime.h"
#include "games/progression/ExpManager.h"
#include "player/PlayerData.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/ServerClock.h"
#include "player/economy/UserAudienceManager.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/GiftUtil.h"
#include "rewards/Rewards.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"
#include "shop/ShopManager.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/UIShopPack.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(SpecialOffer)

namespace {

using enum GiftRewardType;

// Used both by the check in Init and by the registration at a level; the two must agree, or Init
// would refuse the player again.
constexpr int firstLevel = 10;
constexpr const char* soldKey = "offer_id";
constexpr const char* waitingKey = "velor_offer_to_buy";
constexpr const char* timerName = "VelorOffer";
// This key and the next two hold the ids of the things to give, not the choice 0 or 1; -1 means
// nothing to give.
constexpr const char* avatarKey = "avatar_special_offer_select_index";
constexpr const char* backKey = "back_card_special_offer_select_index";
constexpr const char* stickersKey = "sticker_pack_special_offer_select_index";

void ReportOffer(GameAnalyticsCurrencyType currency, int amount) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, currency, static_cast<float>(amount), "Shop", "VelorOffer");
}

bool IsOwned(const GiftPanelReward& thing) {
  return GiftUtil::IsOwned(thing.giftRewardType, IntegerOrNone(thing.value));
}

std::optional<Sale> FindOffer(const std::string& id) {
  const SpecialOffer& offer = *SpecialOffer::instance;
  // The id of an older offer finds nothing, even while a new offer is for sale.
  if (!offer.IsOnSale() || offer.offerID != id) return std::nullopt;
  const SpecialPack& pack = offer.offerPack;
  const int price = static_cast<int>(pack.packCost);
  const std::vector<GiftPanelReward> things = pack.Things(offer.velorOfferVersion);
  // Before a choice Selected() is -1, so the first item's picture is shown. An offer without items
  // has nothing to index and gets a fixed picture.
  return Sale{.title = pack.ShownTitle(),
              .picture = things.empty()
                             ? Picture::Named("shop/pack-3")
                             : RewardLook::Of(things[static_cast<std::size_t>(std::max(offer.Selected(), 0))]).picture,
              .coins = offer.isTicketPrice ? 0 : price,
              .tickets = offer.isTicketPrice ? price : 0,
              .bringsCoins = pack.coinAmount,
              .bringsTickets = pack.ticketAmount,
              .bringsDonateTickets = pack.donateTicketAmount};
}

bool CheckChoice(const std::string&) {
  const SpecialOffer& offer = *SpecialOffer::instance;
  // A choice guarantees that Things has entries 0 and 1, which are indexed below.
  if (!offer.offerPack.IsChoice(offer.velorOfferVersion)) return true;
  if (offer.Selected() < 0) {
    Tell({.fa = "اول یکی از دو مورد را انتخاب کنید", .en = "Choose one of the two first"});
    return false;
  }
  const std::vector<GiftPanelReward> things = offer.offerPack.Things(offer.velorOfferVersion);
  const auto isOwned = [&](int index) { return IsOwned(things[static_cast<std::size_t>(index)]); };
  // The special offer lets the player choose one of two items. If they have chosen one that they already own, they must
  // take the other. If they own both, they may still buy the offer for the other things that it contains.
  if (!isOwned(offer.Selected()) || isOwned(1 - offer.Selected())) return true;
  Tell({.fa = "این مورد را دارید. دیگری را انتخاب کنید", .en = "You have this one. Choose the other"});
  return false;
}

const StartRequest whatIsOffered("SpecialOffer.Init", [] { SpecialOffer::instance->Init(); });

// Init refuses players below this level, so it has to run again when they reach it.
VELORIA_AT_START {
  ExpManager::RegisterAtLevel(firstLevel, [] { SpecialOffer::instance->Init(); });
}

VELORIA_AT_START {
  Checkout::Register(ItemType::VelorOffer, {.find = FindOffer,
                                            .give = [](const std::string&) { SpecialOffer::instance->GiveFromShop(); },
                                            .mayHave = CheckChoice,
                                            .name = "VelorOffer"});
}

}  // namespace

void SpecialOffer::Describe(Type& type) { VELORIA_OPERATIONS(SpecialOffer, OpenSpecialOffer); }

void SpecialOffer::Awake() {
  // Ends the special offer if the player already has all items in it, such as avatars and cards. Coins and tickets
  // don't count.
  ShopInfo::changed.Add(*this, [this] {
    if (isOnSale_ && OwnedPart() == Owned::All) SetOnSale(false);
  });
}

// --- Finding it ---

void SpecialOffer::Init() {
  const bool mayBuy = Economy::Level() >= firstLevel;
  const bool isReachable = Application::IsReachable();
  if (mayBuy && !isReachable) whatIsOffered.GotNoAnswer();
  // Stays false if Load throws, so a configuration that can't be read hides the offer instead of
  // leaving the previous one for sale.
  bool isOnSale = false;
  if (mayBuy && isReachable) log::Guard("SpecialOffer Init Error", [&] { isOnSale = Load(); });
  SetOnSale(isOnSale);
}

// Reads the present special offer from the configuration. Gives true if the player can buy it.
bool SpecialOffer::Load() {
  const Json& items = Configuration::AppData()["shop"]["items"];
  if (items.Size() == 0) return false;
  constexpr int versions = 5;
  if (items.Size() < versions) throw Error("the shop must have an entry for each kind of offers");
  // Goes from the highest kind down and stops at the first entry marked as an offer: if entries 1
  // and 3 are marked, entry 3 is taken, as VelorOfferVersion::Four. If that one can't be bought,
  // the lower ones aren't tried.
  for (int i = versions - 1; i >= 0; --i) {
    const Json& item = items[i];
    if (!item["offer"].As<bool>()) continue;
    const auto version = static_cast<VelorOfferVersion>(i);
    offerPack = SpecialPack::Read(version, item);
    velorOfferVersion = version;
    const std::string id = item.GetChecked("uid", "");
    if (std::exchange(offerID, id) != id) {
      // Ends the old offer when a new one comes, so that a player who looks at the old one doesn't buy the new one by
      // mistake.
      SetOnSale(false);
      selected_ = -1;
    }
    offerCount = item.GetOr("count", 0);
    isTicketPrice = item.GetChecked("currency", "") == "ticket";
    // CheckTime also sets the end and starts the timer, so it is called on its own, not behind a
    // condition that could skip it.
    const bool isRunning = CheckTime(item.GetOr("start_date", 0), item.GetOr("end_date", 0));
    return isRunning && offerCount > 0 && Preferences::GetString(soldKey) != offerID && OwnedPart() != Owned::All;
  }
  return false;
}

SpecialOffer::Owned SpecialOffer::OwnedPart() const {
  std::vector<bool> owned;
  std::ranges::transform(offerPack.Things(velorOfferVersion), std::back_inserter(owned), IsOwned);
  if (offerPack.IsChoice(velorOfferVersion)) {
    // The two alternatives count as one item, owned only if both are. From {true, false, true} the
    // second stays false and the first is removed, which leaves {false, true} and gives Part.
    owned[1] = owned[0] && owned[1];
    owned.erase(owned.begin());
  }
  const auto count = std::ranges::count(owned, true);
  // None is tested first, so an offer without items, where count and size are both 0, isn't taken
  // for fully owned.
  return count == 0 ? Owned::None : count == std::ssize(owned) ? Owned::All : Owned::Part;
}

bool SpecialOffer::CheckTime(int start, int end) {
  // A warning is enough here, because no time passes the check below when the end is before the
  // start: with start 200 and end 100, 150 is still before the start.
  if (end < start) {
    log::Warning("SpecialOffer end time is before start time → " + std::to_string(start) + " → " + std::to_string(end));
  }
  const double now = ServerClock::Now().UnixSeconds();
  if (now < start || now >= end) return false;
  endsAt_ = end;
  ShowTime({});
  return true;
}

int SpecialOffer::SecondsLeft() const { return static_cast<int>(ServerClock::SecondsUntil(endsAt_)); }

// The timer also ends the sale, so it is needed even without a text. The old one is removed by its
// name, so a new text takes the place of the earlier one.
void SpecialOffer::ShowTime(Ref<Text> text) {
  VelorTimer timer{
      .timerName = timerName, .timerDuration = SecondsLeft(), .onComplete = [] { instance->SetOnSale(false); }};
  if (text) timer.uiTimers = {text};
  TimeManager::instance->RemoveTimer(timerName);
  TimeManager::instance->AddTimer(std::move(timer));
}

void SpecialOffer::SetOnSale(bool isOnSale) {
  // Must be set before `changed` is raised, because listeners ask IsOnSale(). The event is raised
  // even if the value stays the same.
  isOnSale_ = isOnSale;
  if (isOnSale) {
    MenuSigns::instance->Show("specialOffer", {}, [] { return TimeOnSign(instance->SecondsLeft()); });
  } else {
    MenuSigns::instance->Hide("specialOffer");
  }
  changed.Invoke();
}

void SpecialOffer::OpenSpecialOffer() {
  if (!isOnSale_) return;
  // Must come before the panel opens, because the panel draws the present choice at once.
  selected_ = -1;
  UIShopPack::Open();
}

// The index must be 0 or 1, since CheckChoice looks up that item and, as 1 minus the index, the
// other one. Despite the name, this also chooses between two back cards.
void SpecialOffer::SelectAvatar(int selectedIndex) {
  if (!offerPack.IsChoice(velorOfferVersion) || selected_ == selectedIndex) return;
  selected_ = selectedIndex;
  PlaySound(AudioManager::instance->buttonClickUp);
}

// --- Giving it ---

void SpecialOffer::GiveFromShop() {
  NoteForGrant();
  GetOfferPack();
}

// Turns the choice into ids now, because the pack's JSON contains neither the choice nor the kind
// of offer. In kind Five with back cards 4 and 9 and selected_ 1, backKey gets 9. In kind Two the
// choice is about avatars, so backKey gets backCardIndex.
void SpecialOffer::NoteForGrant() const {
  const bool isSecond = selected_ == 1;
  const bool choosesAvatar = velorOfferVersion == VelorOfferVersion::Two;
  const SpecialPack& pack = offerPack;
  Preferences::SetString(waitingKey, pack.ToJson());
  Preferences::SetInt(stickersKey, pack.stickerPackIndex);
  const int avatarId = choosesAvatar && isSecond ? pack.avatarIndex2 : pack.avatarIndex;
  // A sticker pack takes the place of the avatars, as in SpecialPack::Things.
  Preferences::SetInt(avatarKey, pack.stickerPackIndex >= 0 ? -1 : avatarId);
  Preferences::SetInt(backKey, !choosesAvatar && isSecond ? pack.secondBackCardIndex : pack.backCardIndex);
}

void SpecialOffer::GetOfferPack() {
  log::Info("GetOfferPack");
  // If the text can't be read, this throws before anything is given, and the stored pack stays.
  const SpecialPack pack = SpecialPack::FromJson(Preferences::GetString(waitingKey));
  UIManager::instance->GoToMainMenu();
  std::vector<GiftPanelReward> given;
  // Gives the player one of the things that the special offer contains. If that fails, they still get the others.
  const auto give = [&](GiftRewardType type, int value, bool isWanted, const std::function<void()>& grant) {
    // Returns before the push if the grant failed, so the gift panel, which gets `given`, shows
    // only what the player received.
    if (!isWanted || !log::Guard("GetOfferPack " + std::string(NameOf(type)), grant)) return;
    given.push_back({type, std::to_string(value)});
  };
  // The function copies the kind and the id, because it runs after `wear` has returned.
  const auto wear = [](ShopItemType kind, int id) { return [=] { CosmeticKind::Of(kind).Grant(id); }; };

  give(coin, pack.coinAmount, pack.coinAmount > 0, [&] {
    Economy::IncreaseCoin(pack.coinAmount, "Shop");
    ReportOffer(GameAnalyticsCurrencyType::Coin, pack.coinAmount);
  });
  give(ticket, pack.ticketAmount, pack.ticketAmount > 0, [&] {
    Economy::IncreaseTicket(static_cast<float>(pack.ticketAmount), "Shop");
    Checkout::SaveLastTicketGet(pack.ticketAmount);
    ReportOffer(GameAnalyticsCurrencyType::Ticket, pack.ticketAmount);
  });
  give(lucky, pack.luckyAmount, pack.luckyAmount > 0, [&] {
    Economy::IncreaseLucky(pack.luckyAmount);
    ReportOffer(GameAnalyticsCurrencyType::Lucky, pack.luckyAmount);
  });
  give(ticket_donate, pack.donateTicketAmount, pack.donateTicketAmount > 0, [&] {
    const std::string amount = std::to_string(pack.donateTicketAmount);
    Economy::IncreaseDonateTicket(pack.donateTicketAmount, "Shop");
    Social::Transaction("VelorOffer_Donate_Ticket", "donate_ticket_small", pack.donateTicketAmount);
    Social::AddClientResource("VelorOffer_" + amount + "_" + amount);
  });
  give(vip, pack.vipPlusAmount, pack.vipPlusAmount > 0,
       [&] { VipManager::ActivateVip(pack.vipPlusAmount, VipType::Plus, true); });
  const int stickers = Preferences::GetInt(stickersKey, -1);
  give(sticker_pack, stickers, stickers >= 0, [&] {
    // Rewards::Give reports failure by its result. Throwing turns that into a failed grant, which
    // keeps the stickers out of `given`.
    const bool isGiven = Rewards::Give({sticker_pack, std::to_string(stickers)}, {"Shop", "VelorOffer"});
    if (!isGiven) throw Error("there are no such stickers: " + std::to_string(stickers));
    ShopInfo::instance->SaveShopData();
  });
  // The avatar and the back card come from the stored keys, because the pack itself still contains
  // both alternatives.
  const int avatarId = Preferences::GetInt(avatarKey, -1);
  give(avatar, avatarId, avatarId >= 0, wear(ShopItemType::Avatar, avatarId));
  const int backId = Preferences::GetInt(backKey, -1);
  give(back_card, backId, backId >= 0, wear(ShopItemType::BackCard, backId));
  give(front_card, pack.frontCardIndex, pack.frontCardIndex >= 0,
       wear(ShopItemType::HokmFrontCard, pack.frontCardIndex));
  give(dice, pack.diceIndex, pack.diceIndex >= 0, wear(ShopItemType::Dice, pack.diceIndex));
  give(border, pack.legendaryBorderIndex, pack.legendaryBorderIndex >= 0, [&] {
    ShopInfo::instance->GrantBorder(pack.legendaryBorderIndex);
    ShopInfo::instance->SaveShopData();
  });
  ShopManager::GivePoints(pack.tournamentPointAmount, "VelorOffer");
  GiftPanelUIHelper::Init(given, congratulations);
  UserAudienceManager::SetUserGroup(UserAudienceManager::GroupType::offer);
  // Cleared only after the grants, so the pack is still stored if the app stops before this point.
  Preferences::SetString(waitingKey, "");
  instance->SpecialSold();
}

void SpecialOffer::SpecialSold() {
  if (!offerID.empty()) PlayerData::Save(soldKey, offerID);
  SetOnSale(false);
}

}  // namespace veloria
