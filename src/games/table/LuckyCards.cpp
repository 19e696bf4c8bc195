/*
 * Decides whether the player gets especially good cards: by their own selection, by a check before
 * a game, or by chance after a hand. Set changes all three flags together, while NeedChance leaves
 * isLuckyMan alone because no card is used.
 */
#include "games/table/LuckyCards.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "games/progression/TutorialHint.h"
#include "player/economy/Economy.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(LuckyCards)

void LuckyCards::Describe(Type& type) {
  VELORIA_FIELDS(LuckyCards, luckyShine);
  VELORIA_OPERATIONS(LuckyCards, SelectLucky);
}

void LuckyCards::Set(bool hasLuck) {
  isLucky = luckyMan = isLuckyMan = hasLuck;
  luckyShine->SetActive(hasLuck);
}

void LuckyCards::SelectLucky() {
  if (Economy::Lucky() <= 0) return Tell({.fa = "کارت شانس ندارید", .en = "You have no lucky cards"});
  Set(!isLucky);
  TutorialHint::MarkDone("toturiallucky", "Lucky_Tutorial");
  AudioManager& audio = *AudioManager::instance;
  PlaySound(isLucky ? audio.magic : audio.back);
}

void LuckyCards::NeedChance() {
  const bool hasBadRun = Economy::LoseNum() >= 3 && World::Get().random.Range(0, 2) == 1;
  // Level 1 is enough by itself; other levels need at least three counted losses and luck.
  // Returning here leaves an earlier selection as it was.
  if (Economy::Level() != 1 && !hasBadRun) return;
  isLucky = luckyMan = true;
  // Starts the count again, so that the next bad run needs three new losses.
  Economy::SetLoseNum(0);
}

void LuckyCards::CountHand(bool hasWon, int hands) {
  if (luckyMan) isLucky = World::Get().random.Range(0, hands) == 0;
  if (!hasWon) Economy::SetLoseNum(Economy::LoseNum() + 1);
}

}  // namespace veloria
