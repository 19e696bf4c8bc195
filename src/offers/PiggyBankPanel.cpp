/*
 * Shows the piggy bank's page: a bar filled up to the current tickets, the steps beside it, and
 * the offer of the highest step reached. `OnEnable` places the steps and then calls
 * `SetCurrentTicketUI`, which redraws all that depends on the number of tickets and is called
 * again in each frame of `Rise`. `shownTickets_` remembers the number last drawn, so that a later
 * opening can start from it. `currentStepIndex_` links the offer on show to `Buy`. Steps, limits
 * and the end time come from PiggyBankManager.
 */
#include "offers/PiggyBankPanel.h"

#include "base/Words.h"
#include "checkout/Checkout.h"
#include "economy/PiggyBankManager.h"
#include "economy/ServerClock.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "settings/Configuration.h"
#include "time/TimeManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(PiggyStep)
VELORIA_COMPONENT(PiggyBankPanel)

namespace {

using StepInfo = PiggyBankManager::PiggyStepInfo;

// The timer is removed and added under this name, so that reopening the page replaces the old one.
constexpr const char* jarPanelTimer = "PiggyBankPanelTimer";

std::vector<StepInfo>& StepInfos() { return PiggyBankManager::stepInfos; }

// The share of the full bar that these tickets fill: 30 of at most 120 give 0.25. The divisor is
// at least 1, so a maximum of 0 doesn't divide by zero. The result can exceed 1.
float PartOf(int tickets) {
  return static_cast<float>(tickets) / static_cast<float>(std::max(PiggyBankManager::MaxPiggyBankTicket(), 1));
}

int SecondsLeft() { return static_cast<int>(PiggyBankManager::EndTime.SecondsSince(ServerClock::Now())); }

}  // namespace

void PiggyStep::Describe(Type& type) {
  VELORIA_FIELDS(PiggyStep, targetText, description, discountPercentObject, discountPercentText, doneIcon,
                 currentStepBG);
}

void PiggyBankPanel::Describe(Type& type) {
  VELORIA_FIELDS(PiggyBankPanel, timeText, piggyBankInfo, currentTicketText, progressbar, piggySteps, dayRemainObj,
                 dayRemainText, maxIcon, piggyBankTicketInfo, stepTitle, stepTicketAmountText, priceIcons,
                 currentPriceText, realPrice, realPriceInShopText, discountAmountText, noStep);
  VELORIA_OPERATIONS(PiggyBankPanel, Buy);
}

void PiggyBankPanel::Open() { UIManager::instance->OpenPanel(Panels::Page("gifts/piggy-bank")); }

void PiggyBankPanel::Awake() {
  instance = this;
  PiggyBankManager::changed.Add(*this, [this] {
    // Bought, or over.
    if (IsShown() && !PiggyBankManager::CanAddPiggyBankTicket) UIManager::instance->GoToMainMenu();
  });
}

void PiggyBankPanel::OnEnable() {
  TimeManager::instance->RemoveTimer(jarPanelTimer);
  TimeManager::instance->AddTimer({.timerName = jarPanelTimer, .timerDuration = SecondsLeft(), .uiTimers = {timeText}});
  if (const Challenge* record = Challenge::Find(Configuration::GameData(), "piggy_bank")) {
    piggyBankInfo->Set(Words::Split(record->description));
  }
  // Must come before `SetCurrentTicketUI`: this makes every view that has a step visible, and that
  // one then hides the steps already passed.
  SetPiggySteps();
  const int tickets = PiggyBankManager::CurrentPiggyBankTicket();
  // `shownTickets_` is -1 until the first drawing, so the first opening shows the number at once.
  // If 40 were shown last and there are 70 now, the page starts at 40 and rises.
  const bool hasGrown = shownTickets_ >= 0 && tickets > shownTickets_;
  SetCurrentTicketUI(hasGrown ? shownTickets_ : tickets);
  if (hasGrown) StartRoutine(Rise());
}

// --- The steps ---

// Each stands where the bar will be when it is reached.
void PiggyBankPanel::SetPiggySteps() {
  const float height = progressbar->Size().y;
  for (std::size_t i = 0; i < piggySteps.size(); ++i) {
    PiggyStep& view = *piggySteps[i];
    // There may be more views than steps; the spare ones are hidden.
    const bool isThere = i < StepInfos().size();
    view.GetObject().SetActive(isThere);
    if (!isThere) continue;
    const StepInfo& step = StepInfos()[i];
    // The bar's position is taken as its middle. With a height of 400 around y = 100, the foot is
    // at -100, and a step at a quarter of the maximum stands at -100 + 0.25 * 400 = 0.
    const float foot = progressbar->Position().y - height / 2;
    Vec3 place = view.GetObject().Position();
    place.y = foot + PartOf(step.targetTicket) * height;
    view.GetObject().SetPosition(place);
    view.targetText->text = UIManager::SetNut(step.targetTicket);
    view.description->Set(step.description);
    view.discountPercentText->text = std::to_string(step.discountPercent) + " %";
  }
}

void PiggyBankPanel::SetMaxOrDayRemain() {
  constexpr int day = 86400;
  constexpr int mostDays = 3;  // more aren't worth a word
  // A day that has begun counts as a whole one: 3,600 seconds give 1 and 90,000 give 2. From
  // 259,200 seconds on the result is at least 4, and the line stays hidden.
  const int days = SecondsLeft() / day + 1;
  const bool isEnding = days >= 1 && days <= mostDays;
  const std::string number = std::to_string(days);
  dayRemainObj->SetActive(isEnding);
  dayRemainText->Set({.fa = number + " روز مانده", .en = number + (days < 2 ? " Day Left" : " Days Left")});
  // The remaining days take precedence, so a full piggy bank shows its sign only while the end
  // isn't near.
  maxIcon->SetActive(!isEnding && shownTickets_ >= PiggyBankManager::MaxPiggyBankTicket());
}

void PiggyBankPanel::SetCurrentTicketUI(int tickets) {
  shownTickets_ = tickets;
  currentTicketText->text = UIManager::SetNut(tickets);
  progressbar->Get("fill").SetAnchors({0, 0}, {1, std::clamp(PartOf(tickets), 0.0f, 1.0f)});
  int reached = -1;
  // Counts the steps reached, less one, which is the index of the highest only if the steps are
  // sorted by rising target. With targets of 50, 100 and 200, 120 tickets give 1, and 20 tickets
  // give -1 for none.
  for (const StepInfo& step : StepInfos()) reached += tickets >= step.targetTicket ? 1 : 0;
  for (std::size_t i = 0; i < std::min(piggySteps.size(), StepInfos().size()); ++i) {
    PiggyStep& view = *piggySteps[i];
    const int number = static_cast<int>(i);
    // Steps below the reached one vanish, that one is marked as done, and later ones show their
    // discount if they have one.
    view.GetObject().SetActive(number >= reached);
    view.currentStepBG->SetActive(number == reached);
    view.doneIcon->SetActive(number == reached);
    view.discountPercentObject->SetActive(number != reached && StepInfos()[i].discountPercent >= 1);
  }
  ShowTicketInfo(reached);
  SetMaxOrDayRemain();
}

void PiggyBankPanel::ShowTicketInfo(int index) {
  currentStepIndex_ = index;
  piggyBankTicketInfo->SetActive(index >= 0);
  noStep->SetActive(index < 0);
  if (index < 0) return;
  const StepInfo& step = StepInfos()[static_cast<std::size_t>(index)];
  const Words ordinals[] = {{.fa = "اول", .en = "First"}, {.fa = "دوم", .en = "Second"}, {.fa = "آخر", .en = "Last"}};
  // The third and all later steps share the last word, so any index stays within the array.
  const Words& ordinal = ordinals[std::min<std::size_t>(static_cast<std::size_t>(index), std::size(ordinals) - 1)];
  stepTitle->Set({.fa = "به سطح " + ordinal.fa + " قلک رسیدی", .en = "You Reached " + ordinal.en + " Of PiggyBank"});
  stepTicketAmountText->text = UIManager::SetNut(step.targetTicket);
  currentPriceText->text = UIManager::SetNut(step.price);
  realPriceInShopText->text = UIManager::SetNut(step.realPrice);
  discountAmountText->text = std::to_string(step.discountPercent) + "%";
  // The normal price appears only if it is higher than the one charged.
  realPrice->SetActive(step.realPrice > step.price);
  for (const Ref<Object>& icons : priceIcons) {
    icons->Get("ticket").SetActive(step.isTicketPrice);
    icons->Get("coin").SetActive(!step.isTicketPrice);
  }
}

// What has come since the page was last open rises before the player's eyes.
Routine PiggyBankPanel::Rise() {
  constexpr float duration = 2;
  // Read before the loop, because `SetCurrentTicketUI` overwrites `shownTickets_` in each frame.
  const int from = shownTickets_;
  const int to = PiggyBankManager::CurrentPiggyBankTicket();
  co_await Seconds(1);
  for (float time = 0; time < duration; time += Time::DeltaTime()) {
    const float part = time / duration;
    // Rises fast at first and then slows down: from 40 to 80, half the time gives 0.5 * 1.5 = 0.75
    // of the way, which is 70.
    SetCurrentTicketUI(from + static_cast<int>(static_cast<float>(to - from) * part * (2 - part)));
    co_await NextFrame();
  }
  // The loop ends without drawing the full amount, so the exact number is set here.
  SetCurrentTicketUI(to);
}

void PiggyBankPanel::Buy() {
  // No step is reached yet, so there is nothing to buy, and -1 must not be used as an index.
  if (currentStepIndex_ < 0) return;
  Checkout::Buy(StepInfos()[static_cast<std::size_t>(currentStepIndex_)].id, ItemType::PiggyBank);
}

}  // namespace veloria
