#include "rewards/wheel/SpinManager.h"

#include <cmath>

#include "ads/VideoAdHelper.h"
#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "games/progression/ExpManager.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/ServerClock.h"
#include "player/economy/Trades.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/KeptRewards.h"
#include "rewards/Rewards.h"
#include "rewards/wheel/UISpin.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"
#include "services/settings/ShoppingCenter.h"
#include "shop/checkout/Checkout.h"
#include "social/push/NotificationsManager.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(SpinManager)

namespace {

using Steps = ChallengeStepUtil;

constexpr const char* lastSpinKey = "last_spin_time";
constexpr const char* goldSpinsKey = "gold_spins";
constexpr const char* sign = "luckyWheel";

// While the wheel of fortune turns, windows that open by themselves must wait, so that the player sees the prize first.
const WindowTurn turningWheel(WindowTurn::Rank::Asked, [] {
  return UISpin::instance && UISpin::instance->IsShown() && UISpin::instance->IsPrizeAwaited();
});

const StartRequest isSpinFree("SpinManager.CheckSpin", [] { SpinManager::instance->CheckSpin(); });

// The wheel of fortune appears as soon as a new player reaches the level from which it is available.
VELORIA_AT_START {
  ExpManager::RegisterAtLevel(
      SpinManager::firstLevel, [] { SpinManager::instance->CheckSpin(); },
      [] { return Words{.fa = "گردونهٔ روزانه", .en = "daily wheel"}; });
}

// --- The tables ---

SpinGifInfo Read(const Challenge::Step& step, GiftType type) {
  constexpr int multiple = 5;
  SpinGifInfo gift{type};
  std::string amount;
  if (Steps::TryGetWinConditionItemValue(&step, "amount", amount)) {
    const std::size_t dash = amount.find('-');
    const auto number = [](const std::string& text) { return std::max(IntegerOrNone(text), 0); };
    if (dash == std::string::npos) {
      gift.giftAmount = number(amount);
    } else {
      SpinUtil::UpdateSpinGiftAmountValue(gift, number(amount.substr(0, dash)),
                                          number(amount.substr(amount.rfind('-') + 1)), multiple);
    }
  }
  gift.chance = step.Number("chance", gift.chance);
  return gift;
}

void Load(const char* name, std::vector<SpinGifInfo>& table) {
  const Challenge* record = Challenge::Find(Configuration::GameData(), name);
  if (!record) return log::Error(std::string(name) + " Key Not Found In GameData");
  std::vector<SpinGifInfo> gifts;
  for (const Challenge::Step& step : record->steps) {
    std::string type;
    if (!Steps::TryGetWinConditionItemValue(&step, "type", type)) continue;
    if (SpinUtil::FindType(type) == GiftType::None) {
      log::Warning("Type [" + type + "] is Not Defined on GiftType Enum");
      continue;
    }
    gifts.push_back(Read(step, SpinUtil::FindType(type)));
  }
  table = std::move(gifts);
}

// --- The golden spin in the shop ---

std::optional<ShoppingCenter::Step> GoldenSpinPack() {
  const auto all = ShoppingCenter::Read();
  if (!all || all->shops.empty()) return {};
  for (const ShoppingCenter::Step& step : all->shops.front().steps) {
    if (step.id == SpinManager::GoldenSpinId()) return step;
  }
  return {};
}

VELORIA_AT_START {
  Checkout::Register(ItemType::GoldenSpin, {.find = [](const std::string&) -> std::optional<Sale> {
                                              const int price = SpinManager::GoldenSpinPrice();
                                              if (price <= 0) return std::nullopt;
                                              const bool isCoins = SpinManager::IsGoldenSpinPricedInCoins();
                                              return Sale{.title = {.fa = "یک چرخش طلایی", .en = "A golden spin"},
                                                          .picture = Picture::Named("icons/wheel"),
                                                          .coins = isCoins ? price : 0,
                                                          .tickets = isCoins ? 0 : price};
                                            },
                                            .give = [](const std::string&) { SpinManager::instance->GrantGoldSpin(); },
                                            .name = "GoldenSpin"});
}

std::string DayOf(DateTime time) { return time.FormatUtc("yyyy-MM-dd"); }

}  // namespace

void SpinManager::Describe(Type& type) { VELORIA_OPERATIONS(SpinManager, OpenSpin); }

// --- Whether it turns today ---

DateTime SpinManager::LastSpinTime() { return ServerClock::Read(Preferences::GetString(lastSpinKey)); }

void SpinManager::CheckSpin() {
  if (!std::exchange(isLoaded_, true)) {
    log::Guard("LoadNormalSpinData Err", [&] { Load("spin_normal", giftInfo); });
    log::Guard("LoadGoldSpinData Err", [&] { Load("spin_gold", goldenGiftInfo); });
    KeptRewards::Register("gold_spin", [](const std::string&) { instance->GrantGoldSpin(); });
    VideoAdHelper::instance->SaveGift.Add(*this, [this](GiftType type, int amount) { SaveGift(type, amount); });
    VideoAdHelper::instance->PassOnKeptGift();
    if (GoldSpins() > 0) DoSpinGold(false);
  }
  if (Economy::Level() < firstLevel) return MenuSigns::instance->Hide(sign);
  // Looks first whether this device has stored that the player has already used today's free spin, because the server
  // may not know that yet.
  if (DayOf(LastSpinTime()) == DayOf(ServerClock::Now())) return ShowSpinButton(false);
  if (Preferences::GetString("spin") == "1") return ShowSpinButton(true);
  // Asks the server whether the player still has their free spin today, because the answer to a new sign-in doesn't
  // contain that.
  Social::GetSpin([this](const Post::Respond& reply) { ShowSpinButton(reply.data == "1"); },
                  [this](const Post::Respond&) { ShowOffline(); }, std::chrono::seconds(60));
}

void SpinManager::ShowOffline() {
  MenuSigns::instance->Hide(sign);
  isSpinFree.GotNoAnswer();
}

void SpinManager::ShowSpinButton(bool canSpin) {
  if (!Application::IsReachable()) return ShowOffline();
  if (canSpin) return MenuSigns::instance->Show(sign, SignState::Ready());
  constexpr double day = 86400;
  const double today = std::floor(ServerClock::Now().UnixSeconds() / day);
  MenuSigns::instance->Close(sign, DateTime::FromUnixSeconds((today + 1) * day), [this] { CheckSpin(); });
}

// Stores when the player has used the free spin of the day: first by the time that the game knows, then by the exact
// time from the server's answer.
void SpinManager::SetLastSpinTime() {
  const auto note = [] {
    const std::string now = ServerClock::Write(ServerClock::Now());
    PlayerData::Save(lastSpinKey, now);
    PlayerData::Save("spin_server_time", now);
  };
  note();
  Preferences::SetString("spin", "0");
  ShowSpinButton(false);
  ServerClock::Ask(
      [note] {
        note();
        ProfileUpload::SaveOnline();
      },
      [] { ProfileUpload::SaveOnline(); });
  NotificationsManager::SetNotification("spin");
}

void SpinManager::OpenSpin() { UISpin::OpenSpin(); }

// --- Prizes ---

void SpinManager::GiveGift(const SpinGifInfo& gift, bool mayBeDoubled, bool isGolden) {
  const Preferences::Hold hold;
  isGoldenPrize_ = isGolden;
  if (isGolden && GoldSpins() > 0) PlayerData::Save(goldSpinsKey, GoldSpins() - 1);
  if (gift.giftType != GiftType::Spin) {
    if (!isGolden) SetLastSpinTime();
    // If the player has left the wheel's page before the prize was shown, for example for a game, the prize is kept for
    // later, because no window may interrupt them.
    const bool isSeen = !UISpin::instance || UISpin::instance->IsShown();
    if (!isSeen) return VideoAdHelper::instance->KeepGift(gift.giftAmount, gift.giftType);
  }
  switch (gift.giftType) {
    case GiftType::SmallGold:
    case GiftType::MediumGold:
    case GiftType::LargeGold:
    case GiftType::Lucky:
    case GiftType::Xp:
    case GiftType::Ticket:
      if (mayBeDoubled) return VideoAdHelper::instance->ShowPopupAds(gift.giftAmount, gift.giftType, isGolden);
      break;
    default:
      break;
  }
  SaveGift(gift.giftType, gift.giftAmount);
}

void SpinManager::SaveGift(GiftType giftType, int giftAmount) {
  const GiftPanelReward reward = SpinUtil::RewardOf(giftType, giftAmount);
  std::vector<GiftPanelReward> given = {reward};
  if (giftType != GiftType::Spin) {
    const Preferences::Hold hold;
    given = Rewards::Give(given, {"Spin", isGoldenPrize_ ? "GoldSpin" : "NormalSpin", "Spin"});
  }
  if (giftType == GiftType::DonateTicket) Social::Transaction("Spin_Donate_Ticket", "donate_ticket_small", 0);
  const bool isCounted = reward.giftRewardType != GiftRewardType::coin &&
                         reward.giftRewardType != GiftRewardType::ticket && giftType != GiftType::Spin;
  if (isCounted) {
    Social::AddClientResource("Spin_" + NameOf(giftType) + "_" + std::to_string(giftAmount));
  }
  const auto goOn = [this, giftType] {
    AppMetricaManager::ReportEvent(isGoldenPrize_ ? "GoldenSpin" : "NormalSpin");
    if (UISpin::instance) UISpin::instance->Refill(giftType == GiftType::Spin);
  };
  if (UISpin::instance) UISpin::instance->ShowWayOut();
  if (given.empty()) return goOn();  // if the prize gives the player nothing, no window with a reward opens
  const bool isAtWheel = UISpin::instance && UISpin::instance->IsShown();
  const Words title =
      giftType == GiftType::Spin ? Words{.fa = "یک چرخش دیگر!", .en = "One more spin!"} : congratulations;
  (isAtWheel ? GiftPanelUIHelper::Init : GiftPanelUIHelper::InitInTurn)(given, title, goOn);
}

// --- Golden spins ---

bool SpinManager::IsGoldenSpinEnabled() { return Configuration::Setting("golden_spin", 0) == 1; }
const std::string& SpinManager::GoldenSpinId() {
  static const std::string id = ReadAsset("packs.json")["golden_spin"].As<std::string>();
  return id;
}

int SpinManager::GoldSpins() { return Preferences::GetInt(goldSpinsKey); }

int SpinManager::GoldenSpinPrice() {
  int price = 0;
  log::Guard("The golden spin's price", [&] {
    if (const auto pack = GoldenSpinPack()) price = pack->Price();
  });
  return price;
}

bool SpinManager::IsGoldenSpinPricedInCoins() {
  const auto pack = GoldenSpinPack();
  return pack && pack->currency == "coin";
}

void SpinManager::GrantGoldSpin() {
  PlayerData::Save(goldSpinsKey, GoldSpins() + 1);
  DoSpinGold(!Trades::IsLate());
}

void SpinManager::DoSpinGold(bool isAwaited) {
  const bool isOpen = UISpin::instance && UISpin::instance->IsShown();
  if (isOpen && UISpin::instance->IsGoldenSpinOffered()) return UISpin::instance->Spin(false);
  if (playing_.IsRunning() && (isOpen || !isAwaited)) return;
  // Stops an earlier golden spin that still waits for the wheel's page to open. The new one replaces it.
  playing_.Stop();
  playing_ = StartRoutine(PlayGoldSpins(isAwaited));
}

void SpinManager::KeepGoldSpin() {
  wasCutOff_ = true;
  if (!playing_.IsRunning()) playing_ = StartRoutine(PlayGoldSpins(false));
}

// Turns the player's golden spins one after another, after the free spin of the day. If the player has just asked for
// them, the wheel opens at once; otherwise it waits until windows may open by themselves. It always waits while there
// is no network, or while the player sits at a table or in a room.
Routine SpinManager::PlayGoldSpins(bool isAwaited) {
  const auto isHeld = [] { return !Application::IsReachable() || UIManager::instance->IsHeld(); };
  while (GoldSpins() > 0) {
    isAwaited = isAwaited && !isHeld();
    co_await While(isHeld);
    const WindowTurn turn(isAwaited ? WindowTurn::Rank::Asked : WindowTurn::Rank::Gift);
    co_await Seconds(1);
    co_await Until([&] {
      const bool isTurning = UISpin::instance && UISpin::instance->IsTurning();
      return isHeld() || (!isTurning && turn.HasCome());
    });
    if (isHeld()) continue;
    if (GoldSpins() == 0) break;  // stops, because the player has used their last golden spin meanwhile
    wasCutOff_ = false;
    const int before = GoldSpins();
    const WindowTurn opened(WindowTurn::Rank::Asked);
    UISpin::OpenGold();
    co_await While([before] { return GoldSpins() == before && UISpin::instance->IsShown(); });
    // Stops if the player has left the wheel's page without using the golden spin. It is offered again when the game
    // starts the next time.
    if (GoldSpins() == before && !wasCutOff_) break;
    co_await While([] { return UISpin::instance->IsShown(); });
  }
}

}  // namespace veloria
