/*
 * Opens and closes the piggy bank and connects it to the rest of the game. Init loads the steps,
 * then their prices, and asks for the server's time; Begin then either starts the countdown and
 * the reminder or disables the piggy bank. A won online game adds tickets through Fill, and the
 * gain that follows may play the animation on the menu. The sale is registered with Checkout at
 * the start, and the menu sign follows PiggyBankManager::changed.
 */
#include "shop/offers/PiggyBankUIHelper.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "games/maps/GameEnds.h"
#include "games/progression/ExpManager.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/Economy.h"
#include "player/economy/PiggyBankManager.h"
#include "player/economy/ServerClock.h"
#include "player/economy/UserAudienceManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/Configuration.h"
#include "services/settings/ShoppingCenter.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/PiggyBankPanel.h"
#include "social/push/NotificationsManager.h"
#include "ui/menu/MenuCounters.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(PiggyBankUIHelper)

namespace {

using StepInfo = PiggyBankManager::PiggyStepInfo;

constexpr int jarLevel = 10;
constexpr int secondsOfADay = 86400;
constexpr const char* jarSign = "piggyBank";
// The name of the notification that tells the player one day before that the piggy bank will close.
constexpr const char* jarReminder = "PiggyBank";

const StartRequest isJarOpen("PiggyBankManager.Init", [] { PiggyBankUIHelper::instance->Init(); });

// Below this level Init only disables the piggy bank, so it has to run again when the level is
// reached.
VELORIA_AT_START {
  ExpManager::RegisterAtLevel(jarLevel, [] { PiggyBankUIHelper::instance->Init(); });
}

// Returns a pointer into stepInfos, or null for an unknown id. Don't keep it: LoadPiggyInfos
// clears and refills the list.
StepInfo* FindStep(const std::string& id) { return FindBy(PiggyBankManager::stepInfos, &StepInfo::id, id); }

VELORIA_AT_START {
  Checkout::Register(ItemType::PiggyBank,
                     {.find = [](const std::string& id) -> std::optional<Sale> {
                        const StepInfo* step = FindStep(id);
                        // The tickets are counted again here, so a step can be sold only while it
                        // is reached and the piggy bank is open, whatever the page shows.
                        const bool isReached = step && step->IsReached(PiggyBankManager::CurrentPiggyBankTicket());
                        if (!isReached || !PiggyBankManager::CanAddPiggyBankTicket) return std::nullopt;
                        const std::string tickets = FormatInteger(step->targetTicket);
                        // The price is charged in one currency, and the other one is 0.
                        return Sale{.title = {.fa = tickets + " بلیت", .en = tickets + " tickets"},
                                    .picture = Picture::Named("events/money-jar"),
                                    .coins = step->isTicketPrice ? 0 : step->price,
                                    .tickets = step->isTicketPrice ? step->price : 0,
                                    .bringsTickets = step->targetTicket};
                      },
                      .give =
                          [](const std::string& id) {
                            // Copied first, so that nothing below needs the step again after
                            // BuyDone has changed the piggy bank.
                            const int tickets = FindStep(id)->targetTicket;
                            Economy::IncreaseTicket(static_cast<float>(tickets), id);
                            Checkout::SaveLastTicketGet(tickets);
                            GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Ticket,
                                                                static_cast<float>(tickets), "Shop", "PiggyBank");
                            PiggyBankManager::BuyDone();
                            // After the purchase there is nothing left to be reminded of.
                            NotificationsManager::Cancel(jarReminder);
                            UserAudienceManager::SetUserGroup(UserAudienceManager::GroupType::piggy_bank);
                            GiftPanelUIHelper::Init({{GiftRewardType::ticket, std::to_string(tickets)}},
                                                    congratulations);
                          },
                      .name = "PiggyBank"});
}

}  // namespace

void PiggyBankUIHelper::Describe(Type& type) { VELORIA_OPERATIONS(PiggyBankUIHelper, OpenPiggyBankPanel); }

void PiggyBankUIHelper::Awake() {
  PiggyBankManager::changed.Add(*this, [] {
    // Runs at each change, so the sign shows the current number of tickets and disappears when the
    // piggy bank closes.
    if (!PiggyBankManager::CanAddPiggyBankTicket) return MenuSigns::instance->Hide(jarSign);
    const std::string tickets = FormatInteger(PiggyBankManager::CurrentPiggyBankTicket());
    MenuSigns::instance->Show(jarSign, {Words::Same(tickets)});
  });
  GameEnds::onlinePaid.Add(
      *this, [this](const OnlineGameModeInfo& map, models::GameResultData& result) { Fill(map, result); });
  // Tickets may be added without an animation, because the player has already begun the next game. Then no tickets are
  // shown flying into the piggy bank either.
  Economy::changed.Add(*this, [this](Economy::Currency currency) {
    if (currency == Economy::Currency::Ticket) canShowPiggyBank_ = false;
  });
  // Fill has to run before this for a won game, because it sets the flag that allows the
  // animation.
  Economy::gained.Add(*this, [this](const Economy::Gain& gain) {
    if (gain.currency == Economy::Currency::Ticket && gain.value > 0) PlayPiggyBankIncreaseAnim();
  });
}

// --- The start ---

void PiggyBankUIHelper::Init() {
  if (Economy::Level() < jarLevel) return PiggyBankManager::DisablePiggyBank();
  // The steps must be loaded before the prices, which are written into the step with the same id.
  LoadPiggyInfos();
  LoadPiggyPrice();
  // The remaining time is measured against the server's clock, so Begin waits for its answer.
  // Without one the piggy bank stays closed, and the start request is told.
  ServerClock::Ask([] { instance->Begin(); },
                   [] {
                     PiggyBankManager::DisablePiggyBank();
                     isJarOpen.GotNoAnswer();
                   });
}

void PiggyBankUIHelper::Begin() {
  if (!PiggyBankManager::CanUsePiggyBank()) {
    // Cancels the reminder, because the player may have bought the contents of the piggy bank on another device.
    NotificationsManager::Cancel(jarReminder);
    return PiggyBankManager::DisablePiggyBank();
  }
  const int left = static_cast<int>(PiggyBankManager::EndTime.SecondsSince(ServerClock::Now()));
  // With 259200 seconds left, the reminder is set for 172800 seconds from now, a day before the
  // end. If a day or less remains, none is set.
  if (left > secondsOfADay) NotificationsManager::SetNotification(jarReminder, left - secondsOfADay);
  // Begin can run more than once in a session, so the earlier timer is replaced.
  TimeManager::instance->RemoveTimer("PiggyBankTimer");
  TimeManager::instance->AddTimer(
      {.timerName = "PiggyBankTimer", .timerDuration = left, .onComplete = &PiggyBankManager::DisablePiggyBank});
  PiggyBankManager::EnablePiggyBank();
  // Set only once, so that a later Begin doesn't lose the number from which the bar on the page
  // first rises.
  if (ticketsAtStart < 0) ticketsAtStart = PiggyBankManager::CurrentPiggyBankTicket();
}

void PiggyBankUIHelper::LoadPiggyInfos() {
  std::vector<StepInfo>& steps = PiggyBankManager::stepInfos;
  // Init can run again, for example when the player reaches the level, and would otherwise add
  // each step twice.
  steps.clear();
  const Challenge* record = Challenge::Find(Configuration::GameData(), "piggy_bank");
  if (!record) return log::Error("piggyBank Key Not Found In GameData");
  for (const Challenge::Step& step : record->steps) {
    StepInfo info{.id = step.name, .description = Words::Split(step.description)};
    // A missing number becomes -1, so a step without a target is dropped by the check below.
    info.targetTicket = step.Number("target_ticket", -1);
    info.realPrice = step.Number("real_price", -1);
    // Ignores steps of the piggy bank that need 0 tickets, because every player would reach them at once.
    if (info.targetTicket > 0) steps.push_back(info);
  }
  // PiggyBankPanel relies on this order: it takes the last match as the highest step and puts the
  // last step on its top board.
  std::ranges::stable_sort(steps, {}, &StepInfo::targetTicket);
}

void PiggyBankUIHelper::LoadPiggyPrice() {
  const auto shop = ShoppingCenter::FindShop("piggy_bank");
  // If the shop isn't found, the loop doesn't run and the steps keep their default prices.
  for (std::size_t i = 0; shop && i < shop->steps.size(); ++i) {
    const ShoppingCenter::Step& pack = shop->steps[i];
    StepInfo* info = FindStep(pack.id);
    if (!info) continue;
    log::Guard("LoadPiggyPrice Err", [&] {
      info->price = pack.Price();
      info->discountPercent = pack.Discount();
      info->isTicketPrice = pack.currency == "ticket";
    });
  }
}

// --- What fills it ---

void PiggyBankUIHelper::Fill(const OnlineGameModeInfo& map, models::GameResultData& result) {
  // Set anew by each paid online game, so a loss also clears what an earlier win left behind.
  canShowPiggyBank_ = result.outcome == models::GameOutcome::Won && map.piggyTicketPercent > 0;
  if (!canShowPiggyBank_) return;
  // The tickets added are found by comparing before and after: if 950 grow to a limit of 1000, the
  // result gets 50, even if the win was worth 80.
  const int before = PiggyBankManager::CurrentPiggyBankTicket();
  PiggyBankManager::AddTicketToBank(result.coins, map.piggyTicketPercent);
  // The win that fills the piggy bank adds only what still fits.
  result.piggyTickets = PiggyBankManager::CurrentPiggyBankTicket() - before;
}

void PiggyBankUIHelper::PlayPiggyBankIncreaseAnim() {
  if (!PiggyBankManager::CanAddPiggyBankTicket || !canShowPiggyBank_) return;
  // Used up at once, so one win plays the animation at most once, and a full piggy bank uses it up
  // without playing.
  canShowPiggyBank_ = false;
  if (PiggyBankManager::CurrentPiggyBankTicket() >= PiggyBankManager::MaxPiggyBankTicket()) return;
  MenuCounters& counters = *MenuCounters::instance;
  // Runs on MenuCounters, so the routine belongs to that component and not to this one.
  counters.StartRoutine(counters.Obj3D(counters.ticket3D, MenuSigns::instance->Reveal(jarSign), 5));
}

void PiggyBankUIHelper::OpenPiggyBankPanel() {
  // The sign may still be tapped when the piggy bank has just closed; then the page doesn't open.
  if (PiggyBankManager::CanAddPiggyBankTicket) PiggyBankPanel::Open();
}

}  // namespace veloria
