/*
 * Fills the page of daily gifts from the list that DailyRewardManager holds, and keeps no copy of
 * that data. When the page is enabled, OnEnable asks for today's gift, shows it at the top, and
 * builds the rows, the beads and the text about the streak anew. Last, a routine scrolls to the
 * open day. Rows and beads read the same flags separately, so a new state of a day needs a change
 * in both Init and ShowPath.
 */
#include "rewards/daily/DailyRewardPanel.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "rewards/daily/DailyRewardManager.h"
#include "ui/UIManager.h"
#include "ui/lists/scrolling/ScrollRectUtil.h"

namespace veloria {

VELORIA_COMPONENT(DailyReward)
VELORIA_COMPONENT(DailyRewardPanel)

namespace {

// The picture of a heap of coins or tickets. A large amount has a larger heap.
const char* HeapOf(const DailyRewardItem& item) {
  // Both limits still belong to the smaller heap: 5000 coins show `shop/coins-2`, and 5001 show
  // `shop/coins-5`.
  constexpr int mostCoins = 5000;
  constexpr int mostTickets = 1000;
  switch (item.giftRewardType) {
    using enum GiftRewardType;
    case coin:
      return item.dailyValue <= mostCoins ? "shop/coins-2" : "shop/coins-5";
    case ticket:
      return item.dailyValue <= mostTickets ? "shop/tickets-2" : "shop/tickets-4";
    case ticket_donate:
      return "shop/donate-2";
    case lucky:
      return "shop/lucky-2";
    case vip:
      return "shop/crest-vip-plus";
    case vipm:
      return "shop/crest-vip";
    default:
      return nullptr;
  }
}

// An empty text marks a gift without an amount. Init and OnEnable rely on that, so an empty text
// must stay empty here. Where HeapOf gives null, the picture from RewardLook::Of remains.
RewardLook LookOf(const DailyRewardItem& item) {
  RewardLook look = RewardLook::Of({item.giftRewardType, std::to_string(item.dailyValue)});
  if (const char* heap = HeapOf(item)) look.picture = Picture::Named(heap);
  if (!look.text.empty()) look.text = UIManager::SetNut(item.dailyValue);
  return look;
}

}  // namespace

// --- A day ---

void DailyReward::Describe(Type& type) {
  VELORIA_FIELDS(DailyReward, dailyNameText, dailyValueText, icon, thing, openGround, claimedGround, claimedObj,
                 dailyLockObj);
}

void DailyReward::Init(const DailyRewardItem& item) {
  const std::string number = std::to_string(item.dailyId);
  dailyNameText->Set({.fa = "روز " + number, .en = "Day " + number});
  const RewardLook look = LookOf(item);
  const bool isAmount = !look.text.empty();
  dailyValueText->text = look.text;
  look.ShowIn(isAmount ? *icon : *thing);
  icon->GetObject().SetActive(isAmount);
  thing->GetObject().SetActive(!isAmount);
  // A claimed day counts as claimed even if it is also locked, so exactly one of the open ground,
  // the claimed ground and the lock is visible.
  openGround->SetActive(!item.wasClaim && !item.isLock);
  claimedGround->SetActive(item.wasClaim);
  claimedObj->SetActive(item.wasClaim);
  dailyLockObj->SetActive(item.isLock && !item.wasClaim);
}

// --- The page ---

void DailyRewardPanel::Describe(Type& type) {
  VELORIA_FIELDS(DailyRewardPanel, todayValue, todayPicture, path, streak, dailyRewardScroller, dailyRewardParent);
  VELORIA_OPERATIONS(DailyRewardPanel, Claim);
}

void DailyRewardPanel::Open() { UIManager::instance->OpenPanel(Panels::Page("gifts/daily-reward")); }

// Does nothing while the page isn't shown, so that a call from elsewhere can't throw the player
// out of another page.
void DailyRewardPanel::Close() {
  if (instance && instance->IsShown()) UIManager::instance->GoToMainMenu();
}

void DailyRewardPanel::OnEnable() {
  const DailyRewardItem* today = DailyRewardManager::instance->OpenDay();
  // Without a gift to take, the page keeps its earlier content. ShowStreak depends on this return,
  // because it uses the result of OpenDay without checking for null.
  if (!today) return;
  const RewardLook look = LookOf(*today);
  look.ShowIn(*todayPicture);
  todayValue->text = look.text.empty() ? "" : "+" + look.text;
  // Removes the rows from the last time the page was enabled; otherwise each day would appear
  // twice.
  dailyRewardParent->DestroyChildren();
  for (const DailyRewardItem& item : DailyRewardManager::instance->dailyRewardItemInfos) {
    Instantiate("gifts/daily-day", dailyRewardParent.Get()).Get<DailyReward>().Init(item);
  }
  ShowPath();
  ShowStreak();
  StartRoutine(StartDailyRewardScroll());
}

void DailyRewardPanel::ShowPath() {
  path->DestroyChildren();
  for (const DailyRewardItem& item : DailyRewardManager::instance->dailyRewardItemInfos) {
    Object& bead = Instantiate("gifts/daily-bead", path.Get());
    // Tests the claim before the lock, as Init does. The result is also the name of the bead's
    // child to switch on. The other two aren't switched off here, so a new bead must start with
    // them hidden.
    const char* state = item.wasClaim ? "claimed" : item.isLock ? "locked" : "open";
    bead.Get(state).SetActive(true);
    bead.Get(state).Get("label").Get<Text>().text = std::to_string(item.dailyId);
  }
}

void DailyRewardPanel::ShowStreak() {
  // Today's gift isn't taken yet and doesn't count: on day 1 this gives 0 and the invitation, on
  // day 2 it gives 1 and the singular text, and on day 4 it gives 3.
  const int days = DailyRewardManager::instance->OpenDay()->dailyId - 1;
  const std::string number = "<color=#FFE9A8><size=30>" + std::to_string(days) + "</size></color>";
  if (days == 0) {
    streak->Set({.fa = "هر روز سر بزنید تا جایزه‌ها بزرگ‌تر شوند",
                 .en = "Come back each day, and the gifts grow"});
  } else {
    streak->Set(
        {.fa = number + " روز پشت سر هم؛ فردا هم سر بزنید",
         .en = number + (days == 1 ? " day so far; come back tomorrow" : " days in a row; come back tomorrow")});
  }
}

Routine DailyRewardPanel::StartDailyRewardScroll() {
  dailyRewardScroller->SetVerticalNormalizedPosition(1);
  co_await NextFrame();  // the rows in the list of daily gifts have no positions before the next frame
  // Finds the open day by the ground that Init has switched on, and stops at the first one. If no
  // day is open, the list stays where it is.
  for (DailyReward* day : dailyRewardParent->AllBelow<DailyReward>()) {
    if (!day->openGround->IsActive()) continue;
    co_await ScrollRectUtil::IEVerticalScrollToTransformTarget(dailyRewardScroller, day->GetObject(), 1);
    co_return;
  }
}

// Leaves the rows and beads as they are; they are built again when the page is next enabled.
void DailyRewardPanel::Claim() { DailyRewardManager::instance->Claim(); }

}  // namespace veloria
