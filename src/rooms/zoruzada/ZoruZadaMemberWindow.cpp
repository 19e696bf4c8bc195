/*
 * Shows one member of the room with the actions that the local player may take on them. Open
 * stores the member's id and name, and picks the buttons from the roles at that moment. The
 * handlers later act on the stored id, mostly through the room's manager, and close the window.
 */
#include "rooms/zoruzada/ZoruZadaMemberWindow.h"

#include "engine/Describe.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaMemberWindow)

void ZoruZadaMemberWindow::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaMemberWindow, adminPanelClickedAvatar, adminPanelSetSpeaker, adminPanelSetListener,
                 adminPanelEnableAdmin, adminPanelDisableAdmin, adminPanelKick, adminPanelBan);
  VELORIA_OPERATIONS(ZoruZadaMemberWindow, SetSpeaker, SetListener, EnableAdmin, DisableAdmin, Kick, Ban, VoiceReport);
}

void ZoruZadaMemberWindow::Open(const models::RoomOnlinePlayer& player, const ZoruZadaView& room) {
  member_ = player.playerId;
  name_ = player.name;
  const bool isCreator = room.now.localPlayerId == room.state.creatorId;
  // Nobody can act on the creator, not even another leader. A leader who isn't the creator sees,
  // for an ordinary listener, the buttons to kick and to ban, and the one for a speaker's place
  // while one is free.
  const bool mayAct = room.IsLocalLeader() && member_ != room.state.creatorId;
  const bool isAdmin = member_ == room.state.adminId;
  const bool speaks = room.IsSpeaker(member_);
  // Choosing or removing the admin is up to the creator alone. At most one of these two buttons is
  // shown.
  adminPanelEnableAdmin->SetActive(mayAct && isCreator && !isAdmin);
  adminPanelDisableAdmin->SetActive(mayAct && isCreator && isAdmin);
  // The admin can't be moved between stage and listeners while they have that role.
  adminPanelSetListener->SetActive(mayAct && speaks && !isAdmin);
  adminPanelSetSpeaker->SetActive(mayAct && !speaks && !isAdmin && room.HasSpeakerPlace());
  // A speaker has to become a listener before they can be kicked. A ban has no such condition.
  adminPanelKick->SetActive(mayAct && !speaks);
  adminPanelBan->SetActive(mayAct);
  adminPanelClickedAvatar->PlayerSetup(player, {});
  // The window may be filled again while it is open, and then needs no second opening.
  if (!GetObject().IsActive()) UIManager::instance->OpenPopup(GetObject());
}

void ZoruZadaMemberWindow::Close() { UIManager::instance->ClosePopup(GetObject()); }

void ZoruZadaMemberWindow::SetSpeaker() {
  ZoruZadaUI::Room().OnChooseSpeaker(member_, true);
  Close();
}

void ZoruZadaMemberWindow::SetListener() {
  ZoruZadaUI::Room().OnChooseSpeaker(member_, false);
  Close();
}

void ZoruZadaMemberWindow::EnableAdmin() {
  ZoruZadaUI::Room().OnChooseAdmin(member_);
  Close();
}

void ZoruZadaMemberWindow::DisableAdmin() {
  ZoruZadaUI::Room().OnResetAdmin();
  Close();
}

void ZoruZadaMemberWindow::Kick() {
  ZoruZadaUI::Room().Kick(member_);
  Close();
}

void ZoruZadaMemberWindow::Ban() {
  // The ban is the one action here that asks first. The window closes together with the confirmed
  // ban, not when the question appears.
  PopupManager::Ask(
      {.fa = "آیا می‌خواهید " + name_ +
             " را مسدود کنید؟\nتا پایان این اتاق نمی‌تواند برگردد.",
       .en = "Do you want to ban " + name_ + "?\nThere is no way back into this room."},
      [this] {
        ZoruZadaUI::Room().OnBanPlayer(member_);
        Close();
      },
      PopupManager::type::Danger);
}

void ZoruZadaMemberWindow::VoiceReport() {
  const std::string place = "ZoruZada-" + ZoruZadaUI::instance->Now().roomId;
  OnlineUIHelper::instance->GetOnline().seats.ReportUserVoice(member_, place);
  Close();
}

}  // namespace veloria
