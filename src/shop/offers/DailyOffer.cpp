#include "shop/offers/DailyOffer.h"

#include "base/AtStart.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/UserAudienceManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "shop/ShopManager.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/OfferPack.h"
#include "ui/WindowTurn.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(DailyOffer)

namespace {

// The key under which the device stores the number of the box that is the daily offer now.
constexpr const char* presentKey = "active_offer";
// The key under which the device stores how many seconds the daily offer still lasts.
constexpr const char* leftKey = "offer_availability_time";
constexpr const char* avatarOfDayKey = "bought_avatar";
// The key that exists when the player has seen the window with the present daily offer.
constexpr const char* seenKey = "daily_offer_seen";
constexpr const char* dailyTimer = "DailyOffer";

bool IsAnotherDay(DateTime last, DateTime now) {
  const DateTime::Fields from = last.Local();
  const DateTime::Fields to = now.Local();
  return std::tie(from.year, from.month, from.day) < std::tie(to.year, to.month, to.day);
}

std::optional<Sale> FindDaily(const std::string& id) {
  const OfferPackInfo* pack = DailyOffer::instance->Present();
  if (!pack || pack->id != id || pack->price < 1) return std::nullopt;
  return Sale{.title = pack->name,
              .picture = pack->picture,
              .coins = pack->Coins(),
              .tickets = pack->Tickets(),
              .bringsCoins = pack->coin,
              .bringsTickets = pack->ticket};
}

VELORIA_AT_START {
  Checkout::Register(
      ItemType::DailyOfferPack,
      {.find = FindDaily, .give = [](const std::string&) { DailyOffer::instance->Give(); }, .name = "offerPack"});
}

}  // namespace

void DailyOffer::Awake() {
  ShopInfo::changed.Add(*this, [this] {
    if (!isPresent_) return;
    const int shown = avatarOfferPackSelectIndex_;
    ChooseAvatar(*Present());
    if (avatarOfferPackSelectIndex_ != shown) changed.Invoke();
  });
}

const OfferPackInfo* DailyOffer::Present() const {
  const std::vector<OfferPackInfo>& packs = ShopManager::instance->offerPackInfo;
  const auto place = static_cast<std::size_t>(std::max(Preferences::GetInt(presentKey, -1), 0));
  return isPresent_ && place < packs.size() ? &packs[place] : nullptr;
}

void DailyOffer::LoadOfferPack() {
  const std::vector<OfferPackInfo>& packs = ShopManager::instance->offerPackInfo;
  if (packs.empty() || packs.front().price < 1) return;
  const int place = Preferences::GetInt(presentKey, -1);
  const int left = Preferences::GetInt(leftKey);
  const double passed = std::max(TimeManager::GetPassedTime(TimeManager::LastGameTime()), 0.0);
  const bool goesOn = place >= 0 && static_cast<std::size_t>(place) < packs.size() && passed < left;
  if (!goesOn) {
    Preferences::SetInt(leftKey, 0);
    if (place >= 0 && !IsAnotherDay(TimeManager::LastGameTime(), DateTime::Now())) return;
    Preferences::SetInt(presentKey, World::Get().random.Range(0, static_cast<int>(packs.size())));
    Preferences::Delete(seenKey);
  }
  isPresent_ = true;
  const OfferPackInfo& pack = *Present();
  ChooseAvatar(pack);
  StartTimer(goesOn ? left - static_cast<int>(passed) : pack.availabilityTime);
  changed.Invoke();
  if (!Preferences::Has(seenKey)) StartRoutine(OpenByItself());
}

void DailyOffer::StartTimer(int seconds) {
  // Stores the remaining time of the offer, and also the present time, from which the next start calculates how long
  // the game was closed. Both must be stored together; otherwise some seconds would be subtracted twice.
  TimeManager::SetLastGameTime(DateTime::Now());
  Preferences::SetInt(leftKey, seconds);
  TimeManager::instance->RemoveTimer(dailyTimer);
  TimeManager::instance->AddTimer({.timerName = dailyTimer,
                                   .timerDuration = seconds,
                                   .onGoing = [](int left) { Preferences::SetInt(leftKey, left); },
                                   .onComplete = [] { instance->OfferSold_Timeout(); },
                                   .uiTimers = texts_});
}

void DailyOffer::ShowTime(Ref<Text> text) {
  texts_.push_back(text);
  if (!isPresent_) return;
  // The countdown of the daily offer is started again, since only then does it also show the remaining time in the text
  // that was just added.
  TimeManager::instance->RemoveTimer(dailyTimer, true);
  StartTimer(Preferences::GetInt(leftKey));
}

void DailyOffer::OfferSold_Timeout() {
  Preferences::SetInt(leftKey, 0);
  TimeManager::instance->RemoveTimer(dailyTimer);
  isPresent_ = false;
  changed.Invoke();
}

// Chooses the avatar that the box of the daily offer contains. It stays the same until the program ends, unless the
// player gets this avatar elsewhere.
void DailyOffer::ChooseAvatar(const OfferPackInfo& pack) {
  const int chosen = avatarOfferPackSelectIndex_;
  if (chosen != -1 && !CosmeticKind::Of(ShopItemType::Avatar).IsOwned(chosen)) return;
  avatarOfferPackSelectIndex_ =
      CosmeticCounter::RandomAvatar(pack.avatarRange) ? Preferences::GetInt(avatarOfDayKey) : -1;
}

Routine DailyOffer::OpenByItself() {
  constexpr int leastLevel = 5;
  co_await Seconds(2.5f);
  const WindowTurn turn(WindowTurn::Rank::Offer);
  co_await turn.Comes();
  if (!isPresent_ || Economy::Level() < leastLevel) co_return;
  co_await While([window = Ref<Object>(OfferPack::OpenPage())] { return window && window->IsActive(); });
  Preferences::SetInt(seenKey, 1);
}

void DailyOffer::Give() {
  using enum GiftRewardType;
  using Group = UserAudienceManager::GroupType;
  const OfferPackInfo pack = *Present();
  const auto report = [](GameAnalyticsCurrencyType currency, int amount) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, currency, static_cast<float>(amount), "Shop", "OfferPack");
  };
  std::vector<GiftPanelReward> rewards;
  if (avatarOfferPackSelectIndex_ != -1) {
    // `GiveChosenAvatar` gives the player the avatar whose id is stored under this key. Other boxes use the same key,
    // so the id of the avatar in this box must be stored again first.
    Preferences::SetInt(avatarOfDayKey, avatarOfferPackSelectIndex_);
    rewards.push_back({avatar, std::to_string(ShopManager::GiveChosenAvatar())});
  }
  if (pack.ticket > 0) {
    Economy::IncreaseTicket(static_cast<float>(pack.ticket), "Shop");
    Checkout::SaveLastTicketGet(pack.ticket);
    report(GameAnalyticsCurrencyType::Ticket, pack.ticket);
  }
  Economy::IncreaseCoin(pack.coin, "Shop");
  Economy::IncreaseLucky(pack.lucky);
  UserAudienceManager::DropUserGroup(Group::tiny_buyer);
  UserAudienceManager::SetUserGroup(Group::normal_buyer);
  report(GameAnalyticsCurrencyType::Coin, pack.coin);
  report(GameAnalyticsCurrencyType::Lucky, pack.lucky);
  OfferSold_Timeout();
  rewards.push_back({lucky, std::to_string(pack.lucky)});
  if (pack.ticket > 0) rewards.push_back({ticket, std::to_string(pack.ticket)});
  rewards.push_back({coin, std::to_string(pack.coin)});
  GiftPanelUIHelper::Init(rewards, congratulations);
}

}  // namespace veloria
