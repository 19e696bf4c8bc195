/*
 * Works out from the open windows, the table and the exchanged invitations whether a friend's
 * invitation can be shown. Nothing is remembered between calls, so NotifPanel asks again at each
 * update while an invitation is open.
 */
#include "social/notices/Moment.h"

#include "games/table/GameEndPanel.h"
#include "games/table/InGameSetting.h"
#include "player/OwnId.h"
#include "social/friends/TableInvitation.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/doors/TableDoor.h"

namespace veloria::push {

Moment PresentMoment() {
  const UIManager& ui = *UIManager::instance;
  if (ui.IsOnTheWay()) return Moment::Between;
  if (GameEndPanel::IsOpen() && !GameEndPanel::IsUnanswered()) return Moment::Between;
  if (!GameEndPanel::IsOpen() && (ui.IsAtTable() || TableDoor::IsAwaited())) return Moment::Busy;
  return WindowTurn::IsNext(WindowTurn::Rank::Call) ? Moment::Free : Moment::Between;
}

Moment PresentMoment(const std::string& caller) {
  const Moment present = PresentMoment();
  // Ids are compared as texts, so "10" comes before "9": if these two invite each other, "10" goes
  // over, and LeavesAnswerTo is true only for "9".
  const bool isAsked = !TableInvitation::AwaitsAnswer(caller) || OwnId() < caller;
  const bool goesOver =
      present == Moment::Busy && TableDoor::IsAwaited() && TableInvitation::HasExchangedInvitation(caller) && isAsked;
  return goesOver ? Moment::Free : present;
}

bool LeavesAnswerTo(const std::string& caller) {
  return TableDoor::IsAwaited() && TableInvitation::AwaitsAnswer(caller) && caller < OwnId();
}

bool HearsAnswers() { return !UIManager::instance->IsAtTable() || InGameSetting::isTalk; }

}  // namespace veloria::push
