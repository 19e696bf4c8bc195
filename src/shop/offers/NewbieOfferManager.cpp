/*
 * Runs the welcome offer: a few packs that a player can buy for a limited number of days after
 * registering, and only one of them once. Init loads the packs and calls Setup, which checks the
 * level and asks for the server's time; Begin then starts the countdown and shows the sign in the
 * menu. The checkout finds a pack through the functions registered here and hands it over through
 * GiveItems, which ends the offer. DisableNewbie is the common way out whenever the offer doesn't
 * apply.
 */
#include "shop/offers/NewbieOfferManager.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "engine/text/RemainingTime.h"
#include "games/progression/ExpManager.h"
#include "models/backend/OfferThings.h"
#include "player/PlayerData.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/Economy.h"
#include "player/economy/ServerClock.h"
#include "player/economy/UserAudienceManager.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/Rewards.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "services/settings/ShoppingCenter.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/NewbieOfferPanel.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(NewbieOfferManager)

namespace {

// Both limits are inclusive: Setup accepts levels 5 to 100.
constexpr int firstNewbieLevel = 5;
constexpr int lastNewbieLevel = 100;
constexpr const char* boughtKey = "bought_newbie_offer_pack";
constexpr const char* offerTimer = "NewbieTimer";
constexpr const char* offerSign = "welcomeOffer";

using Package = NewbieOfferManager::NewbiePackage;

// Returns 0 if the pack has no reward of this kind, so callers needn't tell "absent" from "none".
int AmountIn(const Package& package, GiftRewardType type) {
  const GiftPanelReward* reward = FindBy(package.rewards, &GiftPanelReward::giftRewardType, type);
  return reward ? IntegerOrNone(reward->value) : 0;
}

// Whether the value of this kind of reward is an amount, such as 100 coins. For other kinds, such as avatars, the value
// tells which item it is.
bool IsCounted(GiftRewardType type) {
  using enum GiftRewardType;
  return type == coin || type == ticket || type == vip || type == vipm || type == lucky;
}

// Lists the rewards in a pack of the welcome offer. Leaves out kinds of rewards that the offer can't show. If the pack
// has a pair of avatars, a single avatar is left out, too.
std::vector<GiftPanelReward> ContentsOf(const ShoppingCenter::Step& step) {
  // The rewards follow the order of `welcomeThings`, not the order in the shop's data.
  std::vector<GiftPanelReward> contents;
  for (const GiftRewardType type : models::welcomeThings) {
    const ShoppingCenter::Reward* reward = step.Find(NameOf(type));
    const bool isReplaced = type == GiftRewardType::avatar && step.Find("double_avatar");
    // Only amounts are tested for 0. An avatar with the value 0 stays, because there the value
    // names an item.
    const bool isNothing = reward && IsCounted(type) && IntegerOrNone(reward->item_count) == 0;
    if (reward && !isReplaced && !isNothing) contents.push_back({type, reward->item_count});
  }
  return contents;
}

// Besides starting Init, this object is told by Setup when the server gave no answer.
const StartRequest isStillNew("NewbieOfferManager.Init", [] { NewbieOfferManager::instance->Init(); });

// Below this level, Init has loaded the packs but Setup has turned the offer away. This second
// call starts it when the player reaches the level during play.
VELORIA_AT_START {
  ExpManager::RegisterAtLevel(firstNewbieLevel, [] { NewbieOfferManager::instance->Setup(); });
}

VELORIA_AT_START {
  Checkout::Register(ItemType::NewbieOffer,
                     {.find = [](const std::string& id) -> std::optional<Sale> {
                        const Package* package = NewbieOfferManager::instance->GetPackageBySku(id);
                        // After one purchase no pack can be found any more, so buying one pack
                        // ends the offer for the others, too.
                        if (!package || package->Charged() <= 0 || NewbieOfferManager::BoughtNewbieOfferPack()) {
                          return std::nullopt;
                        }
                        // A pack costs either coins or tickets: if 30 is charged and isTicketPrice
                        // is set, `coins` is 0 and `tickets` is 30. `packages.front()` exists
                        // here, because a pack was just found in the list.
                        return Sale{.title = package->name,
                                    .picture = Picture::Named(id == NewbieOfferManager::instance->packages.front().id
                                                                  ? "events/chest-lapis"
                                                                  : "events/chest-gold"),
                                    .coins = package->isTicketPrice ? 0 : package->Charged(),
                                    .tickets = package->isTicketPrice ? package->Charged() : 0,
                                    .bringsCoins = AmountIn(*package, GiftRewardType::coin),
                                    .bringsTickets = AmountIn(*package, GiftRewardType::ticket)};
                      },
                      .give =
                          [](const std::string& id) {
                            NewbieOfferManager& offer = *NewbieOfferManager::instance;
                            // Relies on the id belonging to a loaded pack, as the pointer is
                            // dereferenced without a test.
                            offer.GiveItems(*offer.GetPackageBySku(id));
                            UserAudienceManager::SetUserGroup(UserAudienceManager::GroupType::newbie_offer);
                          },
                      .mayHave =
                          [](const std::string& id) {
                            // A pack without `vipm` is open to everyone; for one that contains it,
                            // CheckPlainVip decides.
                            const Package& package = *NewbieOfferManager::instance->GetPackageBySku(id);
                            return AmountIn(package, GiftRewardType::vipm) == 0 || VipManager::CheckPlainVip();
                          },
                      .name = "NewbieOffer"});
}

}  // namespace

// --- The packs ---

int NewbieOfferManager::NewbiePackage::PercentOff() const {
  // The division rounds down, so the percentage rounds up: 70 charged instead of 90 gives 7000 /
  // 90 = 77, hence 23 percent off. The 64-bit product can't overflow for large prices, and a price
  // below 1 gives 0 instead of a division by zero.
  return price >= 1 ? 100 - static_cast<int>(std::int64_t{Charged()} * 100 / price) : 0;
}

// The asset file decides which packs exist and in which order; the shop's data only fills them in.
// Clearing the list makes pointers from GetPackageBySku invalid.
void NewbieOfferManager::LoadPacks() {
  packages.clear();
  const Json packs = ReadAsset("packs.json");
  for (const Json& id : packs["newbie_packages"].Entries()) packages.push_back({.id = id.As<std::string>()});
  const auto shop = ShoppingCenter::FindShop("newbie_packages");
  // Without shop data the loop doesn't run, so the packs stay without rewards and are all removed
  // at the end. A step whose id isn't in the asset file is skipped.
  for (std::size_t i = 0; shop && i < shop->steps.size(); ++i) {
    const ShoppingCenter::Step& step = shop->steps[i];
    NewbiePackage* package = FindBy(packages, &NewbiePackage::id, step.id);
    if (!package) continue;
    // Price and discount are guarded separately, so that a failure in one doesn't keep the other
    // from being read.
    log::Guard("NewbieOfferManager LoadPacks Error", [&] { package->price = step.Price(); });
    log::Guard("NewbieOfferManager LoadPacks Error", [&] { package->discountPercent = step.Discount(); });
    package->isTicketPrice = step.currency != "coin";
    package->name = Words::Split(step.name);
    package->rewards = ContentsOf(step);
  }
  std::erase_if(packages, [](const NewbiePackage& package) { return package.rewards.empty(); });
}

// Returns null for an unknown id. The pointer leads into `packages` and is valid only until the
// packs are loaded again.
const NewbieOfferManager::NewbiePackage* NewbieOfferManager::GetPackageBySku(const std::string& sku) const {
  return FindBy(packages, &NewbiePackage::id, sku);
}

// --- When it is offered ---

void NewbieOfferManager::Describe(Type& type) { VELORIA_OPERATIONS(NewbieOfferManager, OnClickWelcomeOfferBtn); }

bool NewbieOfferManager::BoughtNewbieOfferPack() { return Preferences::GetInt(boughtKey) == 1; }
int NewbieOfferManager::NewbieOfferDuration() { return GameSettings::Setting("newbie_offer_duration", 14); }

// Example: with a duration of 14 days, a player who registered 10 days ago has 4 * 86400 = 345600
// seconds left; after 20 days the result is -1. Multiplying as double and limiting the result to
// 1e9 keeps it within the range of an int.
int NewbieOfferManager::SecondsLeft() const {
  constexpr int day = 86400;
  const DateTime end = GameSettings::RegisterDate().Plus(static_cast<double>(NewbieOfferDuration()) * day);
  return static_cast<int>(std::clamp(end.SecondsSince(ServerClock::Now()), -1.0, 1e9));
}

// The packs must be loaded before Setup, since Begin ends the offer if the list is empty.
void NewbieOfferManager::Init() {
  if (BoughtNewbieOfferPack()) return DisableNewbie();
  LoadPacks();
  Setup();
}

void NewbieOfferManager::Setup() {
  const int level = Economy::Level();
  if (level < firstNewbieLevel || level > lastNewbieLevel || BoughtNewbieOfferPack()) return DisableNewbie();
  // Setup can be called both at the start and on reaching a level. The flag is set before the
  // answer arrives, so that a second call doesn't ask again meanwhile.
  if (isSetupBefore_) return;
  isSetupBefore_ = true;
  ServerClock::Ask(
      [self = Ref(*this)] {
        if (self) self->Begin();
      },
      [self = Ref(*this)] {
        // Without an answer the flag is cleared, or a later Setup would return at once and the
        // offer would never begin.
        if (self) self->isSetupBefore_ = false;
        isStillNew.GotNoAnswer();
      });
}

void NewbieOfferManager::Begin() {
  const int left = SecondsLeft();
  // The purchase is tested once more, because it may have happened while the answer was on its
  // way.
  if (left < 1 || packages.empty() || BoughtNewbieOfferPack()) return DisableNewbie();
  TimeManager::instance->RemoveTimer(offerTimer);
  TimeManager::instance->AddTimer(
      {.timerName = offerTimer, .timerDuration = left, .onComplete = [] { instance->DisableNewbie(); }});
  // The sign gets a function instead of a fixed text, so the remaining time is calculated anew
  // whenever it is asked for.
  MenuSigns::instance->Show(offerSign, {}, [] { return TimeOnSign(instance->SecondsLeft()); });
}

void NewbieOfferManager::DisableNewbie() {
  MenuSigns::instance->Hide(offerSign);
  NewbieOfferPanel::Close();
}

void NewbieOfferManager::OnClickWelcomeOfferBtn() { NewbieOfferPanel::Open(); }

// --- What it brings ---

void NewbieOfferManager::GiveItems(const NewbiePackage& package) {
  // The purchase is recorded before anything is given, so that an interruption in between can't
  // leave the pack for sale again.
  PlayerData::Save(boughtKey, 1);
  DisableNewbie();
  using enum GiftRewardType;
  // From here on, the list that Rewards::Give returns is used for the reports and the gift window,
  // not the list in the pack.
  const std::vector<GiftPanelReward> given = Rewards::Give(package.rewards, {"Shop", "NewbieOffer", "NewbieOffer"});
  for (const auto& [type, value, vipShare] : given) {
    // Only the two kinds of membership are reported in this loop; other rewards are passed over.
    if (type != vip && type != vipm) continue;
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source,
                                        type == vip ? GameAnalyticsCurrencyType::Vip : GameAnalyticsCurrencyType::VipM,
                                        static_cast<float>(ParseNumber<int>(value)), "Shop", "NewbieOffer");
  }
  GiftPanelUIHelper::Init(given, congratulations);
}

}  // namespace veloria
