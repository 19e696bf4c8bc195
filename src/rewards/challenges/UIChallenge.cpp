/*
 * Runs the menu's entry to the challenge, with the challenge manager's phase deciding what the
 * player gets. Each change that the manager announces redraws the button, and a tap leads to the
 * waiting window, the page with the steps, the raffle or an offer to update. Paying the fee goes
 * from a question to the charge and then straight to the page. Rewards for completed steps take a
 * separate way: they are kept in unseen_ until IsReadable allows them, and then ShowReward plays
 * them one at a time.
 */
#include "rewards/challenges/UIChallenge.h"

#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "engine/text/RemainingTime.h"
#include "player/economy/Economy.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/Rewards.h"
#include "rewards/challenges/ChallengeLotteryUIHelper.h"
#include "rewards/challenges/ChallengeManager.h"
#include "rewards/challenges/ChallengePage.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/VelorServices.h"
#include "services/settings/Configuration.h"
#include "social/account/AccountServices.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(UIChallenge)

using Phase = ChallengeManager::Phase;

namespace {

// The text on the menu's button for the challenge, such as the player's progress or the time that is left to join.
Words PresentState() {
  const ChallengeManager& manager = *ChallengeManager::instance;
  const Phase phase = manager.GetPhase();
  if (phase == Phase::Raffle) return {.fa = "برنده‌ها", .en = "Winners"};
  if (phase == Phase::Unpaid) {
    const DateTime end = DateTime::FromUnixSeconds(manager.activeChallenge->end_date);
    return TellTimeLeft(static_cast<std::int64_t>(end.SecondsSince(Configuration::ServerTime())));
  }
  if (phase != Phase::Running) return {};
  // The number of completed steps is also the index of the present one. With 5 steps, 2 completed
  // ones give "Step 3", and 5 give "Done".
  const auto done = static_cast<std::size_t>(ChallengeManager::challeng_level());
  if (done >= manager.activeChallenge->steps.size()) return {.fa = "کامل شد", .en = "Done"};
  const std::string step = std::to_string(done + 1);
  return {.fa = "مرحلهٔ " + step, .en = "Step " + step};
}

}  // namespace

void UIChallenge::Describe(Type& type) { VELORIA_OPERATIONS(UIChallenge, Open, OpenRaffle, PayChallengeEntryFee); }

void UIChallenge::Awake() {
  ChallengeManager::changed.Add(*this, [this] { ShowButton(); });
}

// Shows the challenge's button in the menu, with the main prize, which is that of the last step.
void UIChallenge::ShowButton() {
  const ChallengeManager& manager = *ChallengeManager::instance;
  const Phase phase = manager.GetPhase();
  MenuSigns& signs = *MenuSigns::instance;
  // Leaves before activeChallenge is used below. In the phases that go on, the challenge needs at
  // least one step, because back() is called on its list.
  if (phase == Phase::None || phase == Phase::Over) return signs.Hide("challenge");
  const std::vector<GiftPanelReward> rewards = Rewards::Read(manager.activeChallenge->steps.back().rewards);
  const Picture prize = rewards.empty() ? Picture() : RewardLook::Of(rewards.front()).picture;
  signs.ShowPrize("challenge", prize ? prize : Picture::Named("icons/ticket"));
  // Hands over the function itself and not its result, so that the text can follow the time and
  // the player's progress.
  signs.Show("challenge", {}, PresentState);
}

// Reads the phase anew at each tap, since the button may have been drawn in an earlier phase. If
// the challenge is over by now, the tap only hides the button.
void UIChallenge::Open() {
  switch (ChallengeManager::instance->GetPhase()) {
    case Phase::None:
    case Phase::Over:
      return ShowButton();
    case Phase::TooOld:
      return PopupManager::Ask(
          {.fa =
               "برای استفاده از این بخش، نصب\nآخرین نسخه لازم است.\nآیا می‌خواهید آن را دریافت کنید؟",
           .en = "This feature is not available in this version.\nDo you want to update?"},
          [] { Application::OpenAddress(AccountServices::GetMarketLink(VelorServices::Setting().purchaseType)); });
    case Phase::NotBegun:
    case Phase::Unpaid:
      return OpenWaitPanel();
    case Phase::Running:
      return OpenPage();
    case Phase::Raffle:
      return OpenRaffle();
  }
}

void UIChallenge::OpenWaitPanel() {
  waitPanel_ = Panels::Page("main/challenge-wait");
  UIManager::instance->OpenPopup(waitPanel_);
}

void UIChallenge::OpenPage() {
  page_ = Panels::Page<ChallengePage>("main/challenge");
  if (!page_->IsShown()) UIManager::instance->ShowOver(page_->GetObject());
}

void UIChallenge::OpenRaffle() { ChallengeLotteryUIHelper::Open(); }

void UIChallenge::PayChallengeEntryFee() {
  // The fee is fixed here and captured below, so the player pays the price that they were asked
  // about.
  const int fee = ChallengeManager::instance->EntryFee();
  if (!Economy::CheckCanPayTicketPrice(fee, true)) return;
  PopupManager::instance->CreatePopup(areYouSure, PopupManager::type::Question, [this, fee](bool isSure) {
    PopupManager::instance->ClosePopup();
    if (waitPanel_) UIManager::instance->ClosePanel(waitPanel_);
    // The question may stay open for long, so both the phase and the tickets are checked again
    // before anything is charged. The waiting window closes after either answer.
    const bool isOffered = ChallengeManager::instance->GetPhase() == Phase::Unpaid;
    if (!isSure || !isOffered || !Economy::CheckCanPayTicketPrice(fee, true)) return;
    ChallengeManager::instance->PayEntryFee();
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(fee),
                                        "Challenge", "Entry");
    OpenPage();
  });
  PopupManager::ShowPrice({.tickets = fee});
}

// --- A step is done ---

const UnseenRewards UIChallenge::unseen_(
    "unseen step",
    {.show = [](UnseenRewards::List given, Words title) { return instance->ShowReward(std::move(given), title); },
     .isReadable = [](const WindowTurn& turn) { return instance->IsReadable(turn); }});

void UIChallenge::LevelComplete(const std::vector<GiftPanelReward>& given) {
  unseen_.Keep(given, {.fa = "جایزهٔ چالش", .en = "Challenge reward"});
}

// Whether the reward for a completed step of the challenge can be shown now: the player must be in the menu or on the
// challenge's page, and no other such reward may be on the screen.
bool UIChallenge::IsReadable(const WindowTurn& turn) const {
  const bool seesSteps = page_ && UIManager::instance->Topmost() == &page_->GetObject() && !WindowTurn::IsAtTable();
  return !isShowing_ && (turn.HasCome() || (seesSteps && WindowTurn::IsNext(WindowTurn::Rank::Gift)));
}

// The parameters are taken by value because this is a coroutine: they must outlive the caller's
// variables while it waits.
Routine UIChallenge::ShowReward(std::vector<GiftPanelReward> given, Words title) {
  // Set before the first wait and cleared at the very end, so that IsReadable holds back the next
  // reward in between.
  isShowing_ = true;
  // Shows the page with the steps of the challenge behind the reward, unless the challenge is already over.
  const bool hasPage =
      ChallengeManager::instance->GetPhase() == Phase::Running && ChallengeManager::challeng_level() > 0;
  if (hasPage) OpenPage();
  GiftPanelUIHelper::Open(given, title);
  co_await While(&GiftPanelUIHelper::IsOpen);
  // The bar moves only after the gift window has closed, where the player can see it. They may
  // have left the page by then, so it is checked again.
  if (hasPage && page_->IsShown()) co_await page_->UpdateProgressbar();
  isShowing_ = false;
}

}  // namespace veloria
