#include "social/push/Moment.h"

#include "games/table/GameEndPanel.h"
#include "social/profile/ProfileManager.h"
#include "ui/UIManager.h"

namespace veloria::push {

bool IsWaitingForGame() { return ProfileManager::isWaitingForGame && ProfileManager::isWaitingForGame(); }

Moment PresentMoment() {
  const UIManager& ui = *UIManager::instance;
  if (ui.IsOnHisWay() || ui.isGainShown || GameEndPanel::IsOpen()) return Moment::Between;
  return ui.IsAtTable() || IsWaitingForGame() ? Moment::Busy : Moment::Free;
}

}  // namespace veloria::push
