/*
 * Takes or returns a lucky card and counts down used ones in GameManager, then has UIManager
 * follow.
 */
#include "app/LuckyCards.h"

#include "app/GameManager.h"
#include "ui/UIManager.h"

namespace veloria {

void LuckyCards::Describe(Type& type) { type.Operation("SelectLucky", &LuckyCards::SelectLucky); }

void LuckyCards::SelectLucky() {
  GameManager& game = *GameManager::instance;
  UIManager& ui = *UIManager::instance;
  if (game.Lucky() <= 0) return ui.OpenErrorPanel("You have no lucky cards", "کارت شانس ندارید");
  // All three flags get the opposite of isLucky, so they agree afterwards even if they differed
  // before.
  game.isLucky = game.luckyMan = game.isLuckyMan = !game.isLucky;
  ui.SelectLucky();
}

void LuckyCards::DecreaseLucky() {
  GameManager& game = *GameManager::instance;
  game.SetLucky(std::max(game.Lucky() - 1, 0));
  UIManager::instance->SetLucky();
}

}  // namespace veloria
