/*
 * Works out what the clan's shop shows for each stone and sends the player's decisions about
 * stones to the server. The clan's data in Clans is the shared state: InitClanShopItems hands each
 * item its stone, and runs again when the shop opens or when Clans::changed fires while it is
 * open. The items' buttons lead to the static Choose and UseStone, which first ask the player.
 * Once the server has agreed, they change or reload the clan's data.
 */
#include "social/clans/ClanShop.h"

#include "base/Log.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"
#include "player/clans/ClanPurse.h"
#include "player/economy/ServerClock.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansScreen.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ClanShopItem)
VELORIA_COMPONENT(ClanShop)

namespace {

// How many other stones (advantages for a clan) must be active before a clan can get the special stone.
constexpr int otherStones = 4;

int CountRunning() {
  return static_cast<int>(std::ranges::count_if(Clans::Own().stones, [](const Stone& stone) {
    return stone.kind != DonateGoal::five && Clans::IsUsed(stone.kind);
  }));
}

const Words sureOfStone{.fa = "آیا از انتخاب این سنگ مطمئن هستید؟",
                        .en = "Are you sure you want to choose this stone?"};
const Words failedChoice{.fa = clans::tryAgain, .en = "The stone couldn't be chosen"};
const Words failedUse{.fa = clans::tryAgain, .en = "The stone couldn't be used"};
const Words usedLater{.fa = "ارتباط ضعیف است. سنگ به‌زودی به کار می‌افتد.",
                      .en = "The connection is weak. The stone will run soon."};

}  // namespace

// --- One stone ---

void ClanShopItem::Describe(Type& type) {
  VELORIA_FIELDS(ClanShopItem, chooseBtn, chosenBtn, useBtn, usedBtn, usedTimerText, progressBar);
  VELORIA_OPTIONAL_FIELDS(ClanShopItem, levelMask, levelMaskNum, limitMask, othersMask, othersText, lit, running,
                          freeText);
  VELORIA_OPERATIONS(ClanShopItem, Choose, Use);
}

void ClanShopItem::Init(const Stone& stone) {
  // Update passes stone_ itself, so the parameter and the member can be the same object here.
  stone_ = stone;
  isUsed_ = ServerClock::SecondsUntil(stone.endDate) > 0;
  const ClanGoal goal = ClanGoal::Of(stone);
  const int level = Clans::Own().level;
  const bool isOpen = level >= stone.minStoneLevel;
  const bool isSpecial = stone.kind == DonateGoal::five;
  // A full stone that is still the clan's goal doesn't count as paid; another goal must be chosen
  // before it can be used.
  const bool isPaid = !stone.chosen && goal.IsFull() && stone.kind != DonateGoal::Level;
  // The current goal is exempt from the count limit, so reaching the limit doesn't cover a stone
  // for which the clan is still collecting.
  const bool isUsedUp = goal.IsHighestLevel() || (isOpen && !stone.chosen && stone.count >= StoneCountLimit(level));
  const bool isAlone = isSpecial && CountRunning() < otherStones;
  const bool isIdle = !isUsed_ && isOpen && !isUsedUp && !isAlone;
  // The conditions of the four buttons exclude each other: isUsed_ separates usedBtn from the
  // rest, stone.chosen separates chosenBtn from the next two, and isPaid separates those.
  chosenBtn->SetActive(!isUsed_ && stone.chosen && !goal.IsHighestLevel());
  chooseBtn->SetActive(isIdle && !stone.chosen && !isPaid);
  useBtn->SetActive(isIdle && isPaid);
  usedBtn->SetActive(isUsed_);
  progressBar->GetObject().SetActive(!isUsed_ && !isSpecial);
  progressBar->Set(goal.Part());
  progressBar->GetObject().Get("label").Get<Text>().text = goal.Progress();
  if (lit) lit->SetActive(isUsed_);
  if (running) running->SetActive(isUsed_);
  if (freeText) freeText->SetActive(!isUsed_);
  if (levelMask) {
    levelMask->SetActive(!isUsed_ && !isOpen);
    levelMaskNum->text = std::to_string(stone.minStoneLevel);
  }
  if (limitMask) limitMask->SetActive(!isUsed_ && isUsedUp);
  if (othersMask) {
    othersMask->SetActive(!isUsed_ && isAlone);
    othersText->text = std::to_string(CountRunning()) + " / " + std::to_string(otherStones);
  }
  // Fills in the timer at once. If Update called this method because the time ran out, isUsed_ is
  // false by now and the call returns immediately.
  Update();
}

void ClanShopItem::Choose() { ClanShop::Choose(stone_.kind, sureOfStone); }
void ClanShopItem::Use() { ClanShop::UseStone(stone_.kind); }

void ClanShopItem::Update() {
  if (!isUsed_) return;
  const std::int64_t left = ServerClock::SecondsUntil(stone_.endDate);
  usedTimerText->text = GetTimeInString(left);
  if (left == 0) Init(stone_);
}

// --- All of them ---

void ClanShop::Describe(Type& type) { VELORIA_FIELDS(ClanShop, shopItems, flag, clan); }

void ClanShop::Awake() {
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
  clan->Set({.fa = own.name + "، سطح " + level, .en = own.name + ", level " + level});
  // Items and stones are matched by position, so both lists need the same order. Items without a
  // stone stay as they are.
  for (std::size_t i = 0; i < shopItems.size() && i < own.stones.size(); ++i) shopItems[i]->Init(own.stones[i]);
}

void ClanShop::Choose(DonateGoal kind, const Words& question) {
  PopupManager::Ask(question, [kind] {
    ClanForm form = OwnClanForm();
    // The server gets the kind as a number, so the values of DonateGoal mustn't be changed here
    // alone.
    form.stoneIndex = static_cast<int>(kind);
    clans::Ask(
        "stone_update", form,
        [kind](const std::string& answer) {
          if (answer != "clan stone update") return;
          // Goes through all stones, so the former goal loses its mark in the same pass. The event
          // then redraws the shop without loading the clan again.
          for (Stone& stone : Clans::data.myClanData.stones) stone.chosen = stone.kind == kind;
          Clans::changed.Invoke();
        },
        &failedChoice);
  });
}

void ClanShop::UseStone(DonateGoal kind) {
  const auto use = [kind] {
    const auto goOn = [kind](Trades::State state, const std::string&) {
      if (state != Trades::State::Done) return Tell(state == Trades::State::Open ? usedLater : failedUse);
      Clans::Load([kind](bool) {
        // Offers the special stone only when this use brings the others to exactly four: with
        // three running, the fourth triggers the question, a fifth doesn't. The check for the
        // special stone itself ends the recursion.
        if (kind == DonateGoal::five || CountRunning() != otherStones) return;
        log::Info("I Should Use Special Stone!!");
        UseStone(DonateGoal::five);
      });
    };
    ClanPurse::UseStone(kind, WhileLoading(goOn));
  };
  PopupManager::Ask({.fa = "آیا از استفاده از این سنگ مطمئن هستید؟", .en = "Are you sure you want to use this stone?"},
                    use);
}

void ClanShop::CheckDefaultGoalDonate() {
  const ClanGoal goal = ClanGoal::Chosen();
  if (goal.kind == DonateGoal::Level || !goal.IsFull()) return;
  log::Info("I Should Change Goal  Donate!!");
  // A default Stone stands for the clan's own level here, not for a stone in the shop.
  const ClanGoal next = ClanGoal::Of(Stone());
  // The clan has paid for this stone completely, but can only use it when the stone is no longer the clan's goal.
  if (next.IsHighestLevel()) {
    // Even at the highest level the goal is switched to the level, because that is what releases
    // the full stone for use.
    return Choose(next.kind,
                  {.fa = "این سنگ پر شد. آمادهٔ استفاده شود؟", .en = "This stone is full. Make it ready for use?"});
  }
  Choose(next.kind, {.fa = "این سنگ پر شد. هدف تازه: «" + next.Name().fa + "»\n" + sureOfStone.fa,
                     .en = "This stone is full. New goal: \"" + next.Name().en + "\"\n" + sureOfStone.en});
}

}  // namespace veloria
