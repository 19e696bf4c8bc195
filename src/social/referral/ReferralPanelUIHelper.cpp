/*
 * Shows the ladder of rewards for invited friends as a panel with a row for each step, lets the
 * player collect a reward that is ready, and updates the sign in the menu. The panel and the sign
 * both read ReferralManager::steps and redraw when ReferralManager::changed fires, so code that
 * loads the ladder needn't redraw anything itself. Collecting goes through the trade
 * "referral_gift", which is registered at the start. When its answer comes, the trade gives the
 * reward and loads the ladder anew, which in turn updates the rows.
 */
#include "social/referral/ReferralPanelUIHelper.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "rewards/RewardTile.h"
#include "services/backend/Social.h"
#include "social/gifts/GiftManager.h"
#include "social/referral/ReferralManager.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ReferralStepItem)
VELORIA_COMPONENT(ReferralPanelUIHelper)
VELORIA_COMPONENT(ReferralSign)

namespace {

using StepStatus = models::ReferralItemStatus;

// Arrives in place of the gift's data if the reward was collected before.
constexpr const char* wasClaimed = "already owned";

VELORIA_AT_START {
  Trades::Register(
      "referral_gift",
      {.ask =
           [](const Json& gift, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             Social::GetReferralGift(gift["code"].As<std::string>(), onDone, onError, key);
           },
       .done =
           [](const Json&, const std::string& answer) {
             // Comes before the early return, so that the ladder is also brought up to date when
             // the reward had been collected earlier and the panel still showed it as ready.
             ReferralManager::RefreshData([] {}, [] {});
             // This answer holds no gift, so it must be caught before the parsing below.
             if (answer == wasClaimed) return;
             const Json gift = Json::Parse(answer);
             // The reward is given first, so that the shop data saved and the profile uploaded
             // afterwards can include it.
             GiftManager::instance->GiveReward(GiftReward::Read(gift["data"]), "Referral", "InGame");
             ShopInfo::instance->SaveShopData();
             ProfileUpload::SaveOnline();
           },
       .isSingle = true});
}

}  // namespace

// --- One step ---

void ReferralStepItem::Describe(Type& type) {
  VELORIA_FIELDS(ReferralStepItem, description, state, number, waitForClaimRewardObj, alreadyClaimedRewardObj,
                 activeObject, levelDone, levelGift, reward);
  VELORIA_OPERATIONS(ReferralStepItem, OnClickClaimReward);
}

void ReferralStepItem::Refresh(int stepIndex, const models::ReferralDataItem& step) {
  // A copy, because RefreshData can replace the contents of `steps` while the row is still on the
  // screen, and a later tap needs the gift's id.
  step_ = step;
  const int present = ReferralManager::GetLevelIndex();
  const bool isReady = step.status == StepStatus::ReadyToClaim, isClaimed = step.status == StepStatus::AlreadyClaimed;
  waitForClaimRewardObj->SetActive(isReady);
  // Marks a reward that the player has already collected. The last reward has no such mark, because the mark that all
  // are collected is shown at its place.
  alreadyClaimedRewardObj->SetActive(isClaimed && stepIndex + 1 != static_cast<int>(ReferralManager::steps.size()));
  // With the statuses claimed, ready and not created, `present` is 2: row 0 is marked as done, row
  // 1 shows the gift, and row 2 is the active one. A ready row lies below `present` too, which is
  // why levelDone has to exclude it. Once all steps are earned, `present` equals their number and
  // no row is active.
  activeObject->SetActive(stepIndex == present);
  levelDone->SetActive(stepIndex < present && !isReady);
  levelGift->SetActive(isReady);
  number->text = std::to_string(stepIndex + 1);
  description->Set({.fa = std::string(step.descriptionFa), .en = std::string(step.descriptionEn)});
  if (isReady) {
    state->Set({.fa = "جایزه آماده است", .en = "Reward is ready"});
  } else if (isClaimed) {
    state->Set({.fa = "دریافت شد", .en = "Claimed"});
  } else if (stepIndex == present) {
    state->Set({.fa = "پلهٔ بعدی شما", .en = "Your next step"});
  } else {
    state->Set({.fa = "هنوز نرسیده", .en = "Not there yet"});
  }
  // Finds the kind of a reward by its name in the configuration, such as "border".
  const auto kind = NamesOf(GiftRewardType()).NumberOf(std::string(step.itemID));
  // An unknown name leaves the tile as it is, while the rest of the row is still filled.
  if (kind) reward->Show({static_cast<GiftRewardType>(*kind), step.itemCount});
}

void ReferralStepItem::OnClickClaimReward() {
  Trades::Make("referral_gift", Json::Record{{"code", std::string(step_.giftID)}},
               WhileLoading([](Trades::State state, const std::string& word) {
                 // If this returns true, the panel stays open. Otherwise it is closed.
                 if (GiftManager::SayWhyNothingCame(state, word)) return;
                 UIManager::instance->ClosePanel(Panels::Page("main/referral"));
               }));
}

// --- The ladder ---

void ReferralPanelUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(ReferralPanelUIHelper, scroll, grid, progressbar, refreshButton);
  VELORIA_OPERATIONS(ReferralPanelUIHelper, OnClickRefresh, OnClickSendLink);
}

void ReferralPanelUIHelper::Awake() {
  ReferralManager::changed.Add(*this, [this] { Refresh(); });
}

void ReferralPanelUIHelper::OnEnable() {
  Refresh();
  // Counting at least two steps keeps the divisor at 1 or more: with no steps the unsigned
  // subtraction would wrap around, and with one step it would give 0. With five steps and index 2
  // the panel scrolls to 2 / 4 = 0.5. When all five are earned, 5 / 4 is cut to 1.
  const auto last = static_cast<float>(std::max<std::size_t>(ReferralManager::steps.size(), 2) - 1);
  scroll->SetVerticalNormalizedPosition(std::min(static_cast<float>(ReferralManager::GetLevelIndex()) / last, 1.0f));
}

// Shows the rewards for invited friends, the first one at the bottom. They are spread over the height of the panel.
void ReferralPanelUIHelper::Refresh() {
  const auto& steps = ReferralManager::steps;
  // The old rows go before the check for an empty ladder, so that none of them remain after Init
  // has emptied it.
  grid->DestroyChildren();
  if (steps.empty()) return;
  constexpr float between = 146, edges = 24;
  const float rowHeight = Template("main/referral-step").Size().y;
  // The height needed for rows whose centres are `between` apart. Five rows of height 100 need 146
  // * 4 + 100 + 24 = 708. If the visible area is higher than that, its height is used instead, and
  // the rows move further apart.
  const float wish = between * static_cast<float>(steps.size() - 1) + rowHeight + edges;
  Object& content = *scroll->content;
  content.SetSize({content.Size().x, std::max(scroll->GetObject().Size().y, wish)});
  const float height = grid->Size().y;
  // A single row has no gap, and the check avoids a division by zero.
  const float gap = steps.size() > 1 ? (height - rowHeight) / static_cast<float>(steps.size() - 1) : 0;
  for (std::size_t i = 0; i < steps.size(); ++i) {
    Object& row = Instantiate("main/referral-step", grid.Get());
    // Positions count from the middle of the grid. With a height of 700, five rows of height 100
    // and so a gap of 150, the first row is at 300 - 600 = -300 and the last one at 300.
    row.SetLocalPosition({0, (height - rowHeight) / 2 - gap * static_cast<float>(steps.size() - 1 - i)});
    row.SetActive(true);
    row.Get<ReferralStepItem>().Refresh(static_cast<int>(i), steps[i]);
  }
  // GetLevelIndex gives the number of steps when all are earned, but there is one gap fewer than
  // there are rows. Five earned steps therefore give 4 gaps, and the bar ends at the last row.
  const int done = std::min(ReferralManager::GetLevelIndex(), static_cast<int>(steps.size()) - 1);
  progressbar->SetSize({progressbar->Size().x, gap * static_cast<float>(done)});
}

void ReferralPanelUIHelper::OnClickRefresh() {
  constexpr int refreshCoolDownTime = 5;
  PlaySound(AudioManager::instance->buttonClick);
  // Stays disabled for the whole cool-down, even if the answer arrives sooner or the request
  // fails.
  refreshButton->interactable = false;
  TimeManager::instance->AddTimer({.timerName = "ReferralPanelRefresh",
                                   .timerDuration = refreshCoolDownTime,
                                   .onComplete = [button = refreshButton] {
                                     // The button may be gone by the time the timer ends.
                                     if (button) button->interactable = true;
                                   }});
  // On success only the loading panel has to be hidden, since `changed` has already redrawn the
  // rows.
  ReferralManager::RefreshData(&UIManager::HideLoading, WhileLoading([] {
    Tell({.fa = "مشکلی در ارتباط به وجود آمد", .en = "Something went wrong"});
  }));
}

void ReferralPanelUIHelper::OnClickSendLink() {
  if (ReferralManager::SendLink()) return;
  Tell({.fa = "دعوت‌نامه کپی شد. برای دوستتان بفرستید!",
        .en = "Your invitation is copied. Send it to a friend!"});
}

// --- The menu ---

void ReferralSign::Describe(Type& type) { VELORIA_OPERATIONS(ReferralSign, Open); }

void ReferralSign::Awake() {
  ReferralManager::changed.Add(*this, [] {
    // Init leaves the ladder empty for players below the necessary level, and this hides the sign
    // for them.
    if (ReferralManager::steps.empty()) return MenuSigns::instance->Hide("invitation");
    MenuSigns::instance->Show("invitation", State());
  });
}

// What the menu's button for inviting friends tells the player: how many rewards they can collect now, or else which
// reward comes next. Once all rewards are collected, it tells nothing.
SignState ReferralSign::State() {
  const auto& steps = ReferralManager::steps;
  const auto ready = std::ranges::count(steps, StepStatus::ReadyToClaim, &models::ReferralDataItem::status);
  if (ready > 0) {
    const std::string number = std::to_string(ready);
    return {{.fa = number + " جایزه", .en = number + (ready == 1 ? " reward" : " rewards")}, SignState::Look::Ready};
  }
  const std::size_t next = static_cast<std::size_t>(ReferralManager::GetLevelIndex());
  if (next >= steps.size()) return {};
  // Steps are counted from 0 in the code but from 1 on the screen, so index 2 reads "Step 3".
  const std::string number = std::to_string(next + 1);
  return {{.fa = "پلهٔ " + number, .en = "Step " + number}};
}

void ReferralSign::Open() {
  PlaySound(AudioManager::instance->buttonClick);
  const auto show = WhileLoading([] { UIManager::instance->ShowOver(Panels::Page("main/referral")); });
  // The page opens after a failure too, with whatever ladder was loaded before, because
  // RefreshData leaves `steps` alone when it fails.
  ReferralManager::RefreshData(show, [show] {
    Tell({.fa = "مشکلی در ارتباط به وجود آمد", .en = "Something went wrong"});
    show();
  });
}

}  // namespace veloria
