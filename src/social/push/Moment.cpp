/*
 * Judges from the table, the end panel and the window queue whether the player can be disturbed
 * now.
 */
#include "social/push/Moment.h"

#include "games/table/GameEndPanel.h"
#include "games/table/InGameSetting.h"
#include "player/PresentGame.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"

namespace veloria::push {

Moment PresentMoment() {
  const UIManager& ui = *UIManager::instance;
  // Comes before the table check, so an open end panel gives `Between` even if the player still
  // counts as sitting at the table.
  if (ui.IsOnHisWay() || GameEndPanel::IsOpen()) return Moment::Between;
  if (ui.IsAtTable() || PresentGame::IsAwaited()) return Moment::Busy;
  return WindowTurn::IsNext(WindowTurn::Rank::Call) ? Moment::Free : Moment::Between;
}

bool HearsAnswers() { return !UIManager::instance->IsAtTable() || InGameSetting::isTalk; }

}  // namespace veloria::push
