#include "social/clans/ClanDonation.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "player/clans/ClanPurse.h"
#include "player/economy/Economy.h"
#include "player/economy/ServerClock.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClanShop.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanDonation)
VELORIA_COMPONENT(ClanThanks)

void ClanDonation::Describe(Type& type) {
  VELORIA_FIELDS(ClanDonation, tickets, donateLabel, icon, goalName, goalText, progressBar, reachedBar, gain,
                 donatePanelBoosterObj, boosterTime, steps);
  VELORIA_OPERATIONS(ClanDonation, IncreaseDonate, DecreaseDonate, SetDonateX, DonateClan);
}

void ClanDonation::Awake() {
  Clans::changed.Add(*this, [this] {
    if (!GetObject().IsActive()) return;
    if (Clans::HasClan()) return SetDonate(donate_);
    UIManager::instance->ClosePanel(GetObject());
    Tell(clans::noClan);
  });
}

void ClanDonation::OnEnable() {
  SetDonateX(step_);
  SetDonate(0);
  Clans::Load([self = Ref<ClanDonation>(this)](bool isLoaded) {
    if (!self || !isLoaded || !Clans::HasClan()) return;
    // Suggests the smallest number of tickets to give, unless the player has already chosen one.
    if (self->donate_ == 0) self->SetDonate(Clans::Rules().minDonateCap);
    ClanShop::CheckDefaultGoalDonate();
  });
}

void ClanDonation::SetDonate(int amount) {
  goal_ = ClanGoal::Chosen();
  donate_ = std::clamp(amount, 0, goal_.Left());
  SetDonateUi();
}

void ClanDonation::SetDonateUi() {
  const int credited =
      ClanPurse::Credited(donate_, goal_.donate, goal_.maxDonate, Clans::IsUsed(DonateGoal::DonateBooster));
  tickets->text = UIManager::SetNut(Economy::Ticket());
  donateLabel->text = UIManager::SetNut(donate_);
  icon->picture = goal_.Icon();
  const Words& name = goal_.Name();
  if (goal_.kind != DonateGoal::Level) {
    goalName->Set({.fa = "سنگ " + name.fa, .en = name.en});
  } else if (goal_.IsHighestLevel()) {
    goalName->Set(name);  // the clan has the highest level, so the text can't name the next one
  } else {
    const std::string next = std::to_string(Clans::Own().level + 1);
    goalName->Set({.fa = "تا سطح " + next, .en = "To level " + next});
  }
  goalText->text = goal_.Progress();
  reachedBar->Set(goal_.Part());
  progressBar->Set(ClanGoal{goal_.kind, goal_.donate + credited, goal_.maxDonate}.Part());
  gain->text = "+" + UIManager::SetNut(credited);
}

void ClanDonation::Update() {
  const bool isDoubled = Clans::IsUsed(DonateGoal::DonateBooster);
  donatePanelBoosterObj->SetActive(isDoubled);
  if (!isDoubled) return;
  const Stone& booster = *std::ranges::find(Clans::Own().stones, DonateGoal::DonateBooster, &Stone::kind);
  boosterTime->text = GetTimeInString(ServerClock::SecondsUntil(booster.endDate));
}

void ClanDonation::IncreaseDonate() {
  SetDonate(donate_ + step_);
  PlaySound(AudioManager::instance->buttonClickUp);
}

void ClanDonation::DecreaseDonate() {
  SetDonate(donate_ - step_);
  PlaySound(AudioManager::instance->buttonClickDown);
}

void ClanDonation::SetDonateX(int val) {
  step_ = val;
  constexpr int known[] = {100, 1000, 10000};
  for (std::size_t i = 0; i < steps.size(); ++i) steps[i]->SetSilently(known[i] == val);
}

void ClanDonation::DonateClan() {
  if (donate_ == 0) return;
  UIManager& ui = *UIManager::instance;
  if (!Economy::CanPay(donate_, false)) {
    ui.GoToMainMenu();
    Economy::CheckCanPay(donate_, false);  // tells the player why they can't pay so many tickets
    return;
  }
  // Remembers the goal and the number of tickets that the player saw when they tapped the button, because the panel may
  // show others when the server answers.
  Clans::Load(WhileLoading([self = Ref<ClanDonation>(this), kind = goal_.kind, amount = donate_](bool isLoaded) {
    if (!isLoaded) return Tell(clans::unreachable);
    if (self && Clans::HasClan()) self->Send(kind, amount);
  }));
}

void ClanDonation::Send(DonateGoal kind, int amount) {
  const ClanGoal goal = ClanGoal::Chosen();
  // If the clan has chosen another goal since the player tapped the button for giving tickets, the tickets aren't
  // given.
  if (goal.kind != kind) {
    return Tell({.fa = "هدف اکیپ تغییر کرده است", .en = "Your clan has another goal now"});
  }
  // Other members have given tickets in the meantime, so the clan needs fewer than the player wants to give. The panel
  // shows the smaller number.
  if (amount > goal.Left()) return SetDonate(amount);
  const int credited =
      ClanPurse::Credited(amount, goal.donate, goal.maxDonate, Clans::IsUsed(DonateGoal::DonateBooster));
  const auto tell = [goal](Trades::State state, const std::string& word) {
    if (state == Trades::State::Open) {
      return Tell({.fa = "ارتباط ضعیف است. بلیت‌های شما به‌زودی می‌رسد.",
                   .en = "The connection is weak. Your tickets will arrive soon."});
    }
    // If the server refuses the player's tickets, another function tells the player so, because that can also happen
    // much later.
    if (state == Trades::State::Refused) return;
    const bool isGiven = word == "clan donated" || word == "clan stone donated";
    if (!isGiven) return Tell({.fa = clans::tryAgain, .en = "The donation failed"});
    ClanThanks::DonatedPanel(goal.Icon());
    ClansManager::instance->ReloadOwnClan();
  };
  ClanPurse::Donate(goal.kind, amount, credited, WhileLoading(tell));
  UIManager::instance->ClosePanel(GetObject());
}

// --- Thanks ---

void ClanThanks::Describe(Type& type) { VELORIA_FIELDS(ClanThanks, goal); }

void ClanThanks::DonatedPanel(const Picture& picture) {
  ClanThanks& thanks = Panels::Page<ClanThanks>("clans/thanks");
  thanks.goal->picture = picture;
  ClansManager::instance->OpenPage("thanks");
  // ClansManager runs the routine that closes the panel after some seconds. A routine of the panel itself would end
  // when the player closes the panel.
  ClansManager::instance->StartRoutine(CloseSoon(thanks.GetObject()));
}

Routine ClanThanks::CloseSoon(Ref<Object> thanks) {
  constexpr float shown = 7;
  co_await SecondsOr(shown, [thanks] { return !thanks->IsActive(); });
  if (thanks->IsActive()) UIManager::instance->ClosePanel(thanks);
  // When the thanks for the tickets are closed, and the clan's goal is reached, asks the player about the next goal,
  // unless they are at a game's table.
  if (!WindowTurn::IsAtTable()) ClanShop::CheckDefaultGoalDonate();
}

}  // namespace veloria
