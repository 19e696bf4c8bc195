#include "social/clans/ClanShop.h"

#include "base/Log.h"
#include "clans/ClanPurse.h"
#include "clans/ClanTime.h"
#include "clans/ServicesClock.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansScreen.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanShopItem)
VELORIA_COMPONENT(ClanShop)

namespace {

constexpr clans::News failedChoice{"clan stone update unSuccessful", clans::tryAgain};
constexpr clans::News failedUse{"clan stone use unSuccessful", clans::tryAgain};

}  // namespace

// --- One stone ---

void ClanShopItem::Describe(Type& type) {
  VELORIA_FIELDS(ClanShopItem, chooseBtn, chosenBtn, useBtn, usedBtn, usedTimerText, progressBar);
  VELORIA_OPTIONAL_FIELDS(ClanShopItem, levelMask, levelMaskNum, limitMask, lit, running);
  VELORIA_OPERATIONS(ClanShopItem, Choose, Use);
}

void ClanShopItem::Init(const Stone& stone) {
  stone_ = stone;
  isUsed_ = stone.endDate > ServicesClock::Now();
  const ClanGoal goal = ClanGoal::Of(stone);
  const int level = Clans::Own().level;
  const bool isOpen = level >= stone.minStoneLvl;
  const bool isSpecial = stone.kind == DonateGoal::five;
  const bool isPaid = !stone.chosen && goal.IsFull() && stone.kind != DonateGoal::Level;
  chosenBtn->SetActive(!isUsed_ && stone.chosen);
  chooseBtn->SetActive(!isUsed_ && !stone.chosen && !isPaid);
  useBtn->SetActive(!isUsed_ && isPaid);
  usedBtn->SetActive(isUsed_);
  progressBar->GetObject().SetActive(!isUsed_ && !isSpecial);
  progressBar->Set(goal.Part());
  progressBar->GetObject().Get("label").Get<Text>().text =
      std::to_string(goal.donate) + " / " + std::to_string(goal.maxDonate);
  if (lit) lit->SetActive(isUsed_);
  if (running) running->SetActive(isUsed_);
  if (levelMask) {
    levelMask->SetActive(!isUsed_ && !isOpen);
    levelMaskNum->text = std::to_string(stone.minStoneLvl);
  }
  if (limitMask) limitMask->SetActive(!isUsed_ && isOpen && !stone.chosen && stone.count >= StoneCountLimit(level));
  Update();
}

void ClanShopItem::Choose() { ClanShop::Choose(stone_.kind); }
void ClanShopItem::Use() { ClanShop::UseStone(stone_.kind); }

void ClanShopItem::Update() {
  if (!isUsed_) return;
  const std::int64_t left = stone_.endDate - ServicesClock::Now();
  usedTimerText->text = ClanTimeText(std::max<std::int64_t>(left, 0));
  if (left <= 0) Init(stone_);
}

// --- All of them ---

void ClanShop::Describe(Type& type) { VELORIA_FIELDS(ClanShop, shopItems, flag, clan); }

void ClanShop::Awake() {
  instance = this;
  Clans::changed.Add(*this, [this] {
    if (GetObject().IsActive()) InitClanShopItems();
  });
}

void ClanShop::OnEnable() {
  InitClanShopItems();
  CheckDefaultGoalDonate();
}

void ClanShop::InitClanShopItems() {
  const Clan& own = Clans::Own();
  flag->Show(own.flagIndex, own.borderIndex);
  const std::string level = std::to_string(own.level);
  clan->Set(own.name + "، سطح " + level, own.name + ", level " + level);
  for (std::size_t i = 0; i < shopItems.size() && i < own.stones.size(); ++i) shopItems[i]->Init(own.stones[i]);
}

void ClanShop::Choose(DonateGoal kind) {
  PopupManager::Ask("آیا از انتخاب این سنگ مطمئن هستید؟", "Are you sure to choose this stone?", [kind] {
    ClanForm form = ClanForm::Own();
    form.stoneIndex = static_cast<int>(kind);
    clans::Ask("stone_update", form,
               [kind](const std::string& answer) {
                 if (answer != "clan stone update") return;
                 for (Stone& stone : Clans::data.myClanData.stones) stone.chosen = stone.kind == kind;
                 Clans::changed.Invoke();
               },
               &failedChoice);
  });
}

void ClanShop::UseStone(DonateGoal kind) {
  const auto use = [kind] {
    UIManager::instance->ShowLoading(true);
    ClanPurse::UseStone(kind, [kind](Trades::State state, const std::string&) {
      UIManager::instance->ShowLoading(false);
      if (state != Trades::State::Done) return clans::Tell(failedUse);
      Clans::Load([kind](bool) {
        const auto& stones = Clans::Own().stones;
        const auto isRunning = [](const Stone& stone) { return Clans::IsUsed(stone.kind); };
        constexpr int others = 4;
        if (kind == DonateGoal::five || std::ranges::count_if(stones, isRunning) != others) return;
        log::Info("I Should Use Special Stone!!");
        UseStone(DonateGoal::five);
      });
    });
  };
  PopupManager::Ask("آیا از استفاده این سنگ مطمئن هستید؟", "Are you sure to use this stone?", use);
}

void ClanShop::CheckDefaultGoalDonate() {
  const ClanGoal goal = ClanGoal::Chosen();
  if (goal.kind == DonateGoal::Level || !goal.IsFull()) return;
  log::Info("I Should Change Goal  Donate!!");
  Choose(DonateGoal::Level);
}

}  // namespace veloria
