/*
 * Draws the page of the piggy bank from the state in PiggyBankManager and sells the highest step
 * reached. SetCurrentTicketUI is the centre: it stores the shown number, moves the bar, finds the
 * reached step and refreshes the texts that depend on it. When the page opens with more tickets
 * than were shown before, Rise calls it frame by frame, and Arrange moves the page to its second
 * layout once a step is reached. Buy ends that animation first, because the step it sells is taken
 * from what is shown.
 */
#include "shop/offers/PiggyBankPanel.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/PiggyBankManager.h"
#include "player/economy/ServerClock.h"
#include "services/settings/Configuration.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/PiggyBankUIHelper.h"
#include "ui/UIManager.h"
#include "ui/widgets/Arrangement.h"

namespace veloria {

VELORIA_COMPONENT(PiggyStep)
VELORIA_COMPONENT(PiggyBankPanel)

namespace {

using StepInfo = PiggyBankManager::PiggyStepInfo;

constexpr const char* jarPanelTimer = "PiggyBankPanelTimer";

std::vector<StepInfo>& StepInfos() { return PiggyBankManager::stepInfos; }

// The share of the full piggy bank: 300 tickets of at most 1200 give 0.25. The lower limit of 1
// prevents a division by zero while no steps are loaded. The result isn't capped at 1.
float PartOf(int tickets) {
  return static_cast<float>(tickets) / static_cast<float>(std::max(PiggyBankManager::MaxPiggyBankTicket(), 1));
}

int SecondsLeft() { return static_cast<int>(PiggyBankManager::EndTime.SecondsSince(ServerClock::Now())); }

}  // namespace

void PiggyStep::Describe(Type& type) {
  VELORIA_FIELDS(PiggyStep, targetText, description, discountPercentObject, discountPercentText, currentStepBG);
  VELORIA_OPTIONAL_FIELDS(PiggyStep, doneIcon);
}

void PiggyStep::Init(const StepInfo& step) {
  targetText->text = UIManager::SetNut(step.targetTicket);
  description->Set(step.description);
  discountPercentText->text = std::to_string(step.discountPercent) + " %";
  discountPercentObject->SetActive(step.discountPercent >= 1);
}

void PiggyBankPanel::Describe(Type& type) {
  VELORIA_FIELDS(PiggyBankPanel, timeText, piggyBankInfo, currentTicketText, progressbar, piggySteps, lowBoards,
                 topBoard, arrangement, dayRemainObj, dayRemainText, maxIcon, stepTitle, stepTicketAmountText,
                 priceIcons, currentPriceText, realPrice, realPriceInShopText, discountAmountText);
  VELORIA_OPERATIONS(PiggyBankPanel, Buy);
}

void PiggyBankPanel::Open() { UIManager::instance->OpenPanel(Panels::Page("gifts/piggy-bank")); }

void PiggyBankPanel::Awake() {
  // Tied to this component and added once in Awake, while OnEnable runs at each opening.
  PiggyBankManager::changed.Add(*this, [this] {
    // If the piggy bank closes while its page is open, because the player has bought it or its time is over, returns to
    // the main menu.
    if (IsShown() && !PiggyBankManager::CanAddPiggyBankTicket) UIManager::instance->GoToMainMenu();
  });
}

void PiggyBankPanel::OnEnable() {
  TimeManager::instance->RemoveTimer(jarPanelTimer);
  TimeManager::instance->AddTimer({.timerName = jarPanelTimer, .timerDuration = SecondsLeft(), .uiTimers = {timeText}});
  if (const Challenge* record = Challenge::Find(Configuration::GameData(), "piggy_bank")) {
    piggyBankInfo->Set(Words::Split(record->description));
  }
  SetPiggySteps();
  const int tickets = PiggyBankManager::CurrentPiggyBankTicket();
  // On the first opening nothing has been shown yet, so the bar starts from the number at the
  // start of the session. That number is negative too if the piggy bank hasn't begun, and then
  // nothing rises.
  if (shownTickets_ < 0) shownTickets_ = PiggyBankUIHelper::instance->ticketsAtStart;
  const bool hasGrown = shownTickets_ >= 0 && tickets > shownTickets_;
  // Must come before Arrange, because it sets currentStepIndex_, which decides between the two
  // layouts.
  SetCurrentTicketUI(hasGrown ? shownTickets_ : tickets);
  Arrange(currentStepIndex_ < 0 ? 0 : 1);
  if (hasGrown) rising_ = StartRoutine(Rise());
}

// --- The steps ---

void PiggyBankPanel::SetPiggySteps() {
  const std::size_t count = StepInfos().size();
  for (std::size_t i = 0; i < piggySteps.size(); ++i) {
    piggySteps[i]->GetObject().SetActive(i < count);
    if (i < count) piggySteps[i]->Init(StepInfos()[i]);
  }
  // The last step uses topBoard, so there is one low board fewer than steps: with 3 steps, low
  // boards 0 and 1 are shown and step 2 is on topBoard.
  for (std::size_t i = 0; i < lowBoards.size(); ++i) lowBoards[i]->GetObject().SetActive(i + 1 < count);
  for (std::size_t i = 0; i < count; ++i) {
    if (PiggyStep* board = BoardOf(i)) board->Init(StepInfos()[i]);
  }
}

PiggyStep* PiggyBankPanel::BoardOf(std::size_t step) const {
  if (step + 1 == StepInfos().size()) return topBoard.Get();
  return step < lowBoards.size() ? lowBoards[step].Get() : nullptr;
}

void PiggyBankPanel::Arrange(float part) {
  arranged_ = part;
  arrangement->Show(part);
  PlaceSteps();
}

// The page shows a bar that rises as the piggy bank fills. Places each reward step beside the height that the bar must
// reach for it.
void PiggyBankPanel::PlaceSteps() {
  const Rect way = progressbar->Get("way").WorldRect();
  for (std::size_t i = 0; i < StepInfos().size(); ++i) {
    for (PiggyStep* step : {BoardOf(i), i < piggySteps.size() ? piggySteps[i].Get() : nullptr}) {
      if (!step) continue;
      Vec3 place = step->GetObject().Position();
      // Only the height changes. With a way 400 high, a step of 300 tickets out of 1200 lies 100
      // above way.y.
      place.y = way.y + PartOf(StepInfos()[i].targetTicket) * way.height;
      step->GetObject().SetPosition(place);
    }
  }
}

void PiggyBankPanel::SetMaxOrDayRemain() {
  constexpr int day = 86400;
  constexpr int mostDays = 3;  // the piggy bank's page shows the remaining days only if there are at most this many
  // A day that has begun counts in full: 3600 seconds left give 1 day, and 90000 give 2.
  const int days = SecondsLeft() / day + 1;
  const bool isEnding = days >= 1 && days <= mostDays;
  const std::string number = std::to_string(days);
  dayRemainObj->SetActive(isEnding);
  dayRemainText->Set({.fa = number + " روز مانده", .en = number + (days < 2 ? " day left" : " days left")});
  // The remaining days take precedence, so a full piggy bank shows its mark only while the end
  // isn't near.
  maxIcon->SetActive(!isEnding && shownTickets_ >= PiggyBankManager::MaxPiggyBankTicket());
}

void PiggyBankPanel::SetCurrentTicketUI(int tickets) {
  shownTickets_ = tickets;
  currentTicketText->text = UIManager::SetNut(tickets);
  // The upper anchor sets the height of the fill as a share of the way, clamped so that it can't
  // leave the bar.
  progressbar->Get("way/fill").SetAnchors({0, 0}, {1, std::clamp(PartOf(tickets), 0.0f, 1.0f)});
  int reached = -1;
  for (std::size_t i = 0; i < StepInfos().size(); ++i) {
    // The steps are sorted by their tickets, so the last match is the highest step reached; -1
    // means none.
    if (StepInfos()[i].IsReached(tickets)) reached = static_cast<int>(i);
  }
  for (std::size_t i = 0; i < std::min(piggySteps.size(), StepInfos().size()); ++i) {
    PiggyStep& view = *piggySteps[i];
    const int number = static_cast<int>(i);
    // Steps below the reached one disappear. If step 1 of 0 to 2 is reached, 0 is hidden, 1
    // carries the marks and 2 still shows its discount.
    view.GetObject().SetActive(number >= reached);
    view.currentStepBG->SetActive(number == reached);
    view.doneIcon->SetActive(number == reached);
    view.discountPercentObject->SetActive(number != reached && StepInfos()[i].discountPercent >= 1);
  }
  for (std::size_t i = 0; i < StepInfos().size(); ++i) {
    // The boards mark the next goal instead: with no step reached, -1 + 1 marks board 0.
    if (PiggyStep* board = BoardOf(i)) board->currentStepBG->SetActive(static_cast<int>(i) == reached + 1);
  }
  ShowTicketInfo(reached);
  // Reads shownTickets_, so it has to follow the assignment above.
  SetMaxOrDayRemain();
}

void PiggyBankPanel::ShowTicketInfo(int index) {
  currentStepIndex_ = index;
  if (index < 0) return;
  const StepInfo& step = StepInfos()[static_cast<std::size_t>(index)];
  const Words ordinals[] = {{.fa = "اول", .en = "first"}, {.fa = "دوم", .en = "second"}, {.fa = "آخر", .en = "last"}};
  // The index is limited to the last entry, so that a higher step can't read past the three words.
  const Words& ordinal = ordinals[std::min<std::size_t>(static_cast<std::size_t>(index), std::size(ordinals) - 1)];
  stepTitle->Set({.fa = "به پلهٔ " + ordinal.fa + " قلک رسیدید", .en = "You reached the " + ordinal.en + " step"});
  stepTicketAmountText->text = UIManager::SetNut(step.targetTicket);
  currentPriceText->text = UIManager::SetNut(step.price);
  realPriceInShopText->text = UIManager::SetNut(step.realPrice);
  discountAmountText->text = std::to_string(step.discountPercent) + "%";
  realPrice->SetActive(step.realPrice > step.price);
  for (const Ref<Object>& icons : priceIcons) {
    icons->Get("ticket").SetActive(step.isTicketPrice);
    icons->Get("coin").SetActive(!step.isTicketPrice);
  }
}

// Lets the bar rise from the number of tickets that the player saw last time to the number that is in the piggy bank
// now.
Routine PiggyBankPanel::Rise() {
  constexpr float duration = 2;
  constexpr float arranging = 0.3f;
  // Copied because each SetCurrentTicketUI call in the loop overwrites shownTickets_.
  const int from = shownTickets_;
  const int to = PiggyBankManager::CurrentPiggyBankTicket();
  co_await Seconds(1);
  // Runs for the whole duration, and longer if a step was reached so late that the change of
  // layout isn't finished yet.
  for (float time = 0; time < duration || (currentStepIndex_ >= 0 && arranged_ < 1); time += Time::DeltaTime()) {
    const float part = std::min(time / duration, 1.0f);
    // Fast at first and slower towards the end: from 100 to 300 tickets, half of the time gives
    // 0.5 * 1.5 = 0.75, so 250 are shown.
    SetCurrentTicketUI(from + static_cast<int>(static_cast<float>(to - from) * part * (2 - part)));
    if (currentStepIndex_ >= 0 && arranged_ < 1) Arrange(std::min(arranged_ + Time::DeltaTime() / arranging, 1.0f));
    co_await NextFrame();
  }
  // The last frame of the loop may fall just short of the duration, so the exact number is set
  // here.
  SetCurrentTicketUI(to);
}

void PiggyBankPanel::Buy() {
  if (currentStepIndex_ < 0) return;
  // If the bar is still rising, shows its final height at once, so that the player buys the highest step that they have
  // reached.
  rising_.Stop();
  SetCurrentTicketUI(PiggyBankManager::CurrentPiggyBankTicket());
  // The steps of the piggy bank may have changed, so that the player has reached none and can't buy anything.
  if (currentStepIndex_ < 0) return;
  // Stopping the routine can leave the page between its two layouts, so the change is completed
  // here.
  Arrange(1);
  Checkout::Buy(StepInfos()[static_cast<std::size_t>(currentStepIndex_)].id, ItemType::PiggyBank);
}

}  // namespace veloria
