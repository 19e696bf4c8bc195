/*
 * Three flags carry the choice of a lucky card. SelectLucky sets them together, while
 * CheckForLucky later changes `isLucky` alone, so the other two still tell that the game was begun
 * with luck. Taking a card doesn't lower the stored number; DecreaseLucky does that.
 */
#include "app/economy/LuckyCards.h"

#include "app/GameManager.h"
#include "app/analytics/GameAnalyticsUtil.h"
#include "engine/World.h"
#include "ui/UIManager.h"

namespace veloria {

void LuckyCards::Describe(Type& type) { type.Operation("SelectLucky", &LuckyCards::SelectLucky); }

void LuckyCards::IncreaseLucky(int value) {
  GameManager& game = *GameManager::instance;
  game.SetLucky(game.Lucky() + value);
  UIManager::instance->SetLucky();
}

void LuckyCards::SelectLucky() {
  UIManager& ui = *UIManager::instance;
  if (GameManager::instance->Lucky() <= 0) {
    return ui.OpenErrorPanel("You have no lucky cards", "کارت شانس ندارید");
  }
  isLucky = luckyMan = isLuckyMan = !isLucky;
  ui.SelectLucky();
}

void LuckyCards::DecreaseLucky() {
  GameManager& game = *GameManager::instance;
  game.SetLucky(std::max(game.Lucky() - 1, 0));
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Lucky, 1, "Ingame", "Lucky");
  UIManager::instance->SetLucky();
}

// Draws anew each time, so luck can end as well as return. The upper bound is excluded: with a
// `winGameConditionNum` of 4, luck comes in one of four draws on average.
void LuckyCards::CheckForLucky() {
  if (luckyMan) isLucky = World::Get().random.Range(0, GameManager::instance->winGameConditionNum) == 0;
}

}  // namespace veloria
