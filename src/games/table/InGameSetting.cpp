/*
 * Fills the popup whenever it is enabled, and carries out its two operations. OnEnable works out
 * from the kind of game and its state what leaving would cost, and shows exactly one of the five
 * leaving texts. LeaveTable then takes the way out that fits an online or an offline game.
 */
#include "games/table/InGameSetting.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineStart.h"
#include "player/PresentGame.h"
#include "ui/UIManager.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(InGameSetting)

void InGameSetting::Describe(Type& type) {
  VELORIA_FIELDS(InGameSetting, title, music, effects, leaveWarningTitle, leaveSettledTitle, leaveWarningTitleCanRejoin,
                 leaveTalkTitle, leaveWarningTitleOnline, roomIdObj, roomIdText, leaveLabel);
  VELORIA_OPERATIONS(InGameSetting, CopyRoomId, LeaveTable);
}

void InGameSetting::LeaveTable() {
  UIManager::instance->ClosePopup(GetObject());
  PresentGame::IsOnline() ? TableDoor::instance->Leave() : OfflineStart::instance->EndGame();
}

void InGameSetting::CopyRoomId() {
  // Copies the whole id, although the popup shows only its first eight characters.
  Application::SetClipboard(PresentGame::roomId);
  Tell({.fa = "شناسهٔ میز شما کپی شد", .en = "Table ID copied"});
}

void InGameSetting::OnEnable() {
  // The toggles stand for sound that is on, while AudioManager tells what is muted, so both values
  // are negated.
  music->SetSilently(!AudioManager::IsMusicMuted());
  effects->SetSilently(!AudioManager::AreEffectsMuted());
  const bool isOnline = PresentGame::IsOnline();
  const bool isSettled = isOnline ? !isTalk && TableDoor::instance->IsOver() : OfflineStart::instance->IsSettled();
  // In an online talk room nothing is settled and nothing is at stake, so only leaveTalkTitle
  // appears there.
  const bool isAtStake = !isSettled && !(isOnline && isTalk);
  // This can only be true offline, and losesFee only online, so their two warnings never appear
  // together. If neither is true, an unsettled game gets leaveWarningTitle.
  const bool canRejoin = !isOnline && OfflineGameHelper::OfflineLeaveWarningRejoin();
  const bool losesFee = isOnline && isAtStake && TableDoor::instance->HasPaid();
  leaveWarningTitleOnline->SetActive(losesFee);
  roomIdObj->SetActive(isOnline);
  roomIdText->text = PresentGame::roomId.substr(0, 8);  // the beginning is enough to tell tables apart
  leaveSettledTitle->SetActive(isSettled);
  leaveWarningTitleCanRejoin->SetActive(isAtStake && canRejoin);
  leaveTalkTitle->SetActive(isOnline && isTalk);
  leaveWarningTitle->SetActive(isAtStake && !canRejoin && !losesFee);
  title->Set(isTalk ? Words{.fa = "اتاق گفتگو", .en = "The room"} : Words{.fa = "میز بازی", .en = "The table"});
  leaveLabel->Set(isTalk ? Words{.fa = "ترک اتاق", .en = "Leave"} : Words{.fa = "ترک میز", .en = "Leave"});
}

}  // namespace veloria
