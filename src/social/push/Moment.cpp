#include "social/push/Moment.h"

#include "games/table/GameEndPanel.h"
#include "player/PresentGame.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"

namespace veloria::push {

Moment PresentMoment() {
  const UIManager& ui = *UIManager::instance;
  if (ui.IsOnHisWay() || !WindowTurn::IsNext(WindowTurn::Rank::Call) || GameEndPanel::IsOpen()) return Moment::Between;
  return ui.IsAtTable() || PresentGame::IsAwaited() ? Moment::Busy : Moment::Free;
}

}  // namespace veloria::push
