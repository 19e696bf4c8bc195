#include "rooms/zoruzada/ZoruZadaPlayer.h"

#include "engine/Describe.h"
#include "player/OwnId.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaPlayer)
VELORIA_COMPONENT(ZoruZadaListenersController)

void ZoruZadaPlayer::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaPlayer, zoruZadaCreator, zoruZadaAdmin, mark);
  VELORIA_OPERATIONS(ZoruZadaPlayer, OnClickAvatar, MuteOtherPlayer);
}

void ZoruZadaPlayer::SetData(const models::RoomOnlinePlayer& player) {
  Show(player, ZoruZadaView(ZoruZadaUI::instance->Now()));
}

void ZoruZadaPlayer::Show(const models::RoomOnlinePlayer& player, const ZoruZadaView& room) {
  id_ = player.playerId;
  isSpeaker_ = room.IsSpeaker(id_);
  BasePlayer& face = GetObject().Get<BasePlayer>();
  face.PlayerSetup(player, {});
  // Marks a member of the talk room whose connection is lost; their place is kept for a while.
  face.playerDC->SetActive(player.playerState == models::OnlinePlayerState::Left);
  zoruZadaCreator->SetActive(id_ == room.state.creatorId);
  zoruZadaAdmin->SetActive(id_ == room.state.adminId);
  Update();
}

void ZoruZadaPlayer::Update() {
  const auto& voice = *ZoruZadaUI::instance->voice;
  const VoiceLook look = isSpeaker_ ? voice.LookOf(id_) : VoiceLook::None;
  // Computer players stand on the stage, but aren't in the voice channel. Like everybody there who can't be heard, they
  // are shown with their microphone off.
  const bool isOther = id_ != OwnId();
  const bool isUnheard = look == VoiceLook::None || (look == VoiceLook::Open && !voice.HasOpenMicrophone(id_));
  const bool isSilent = isSpeaker_ && isOther && isUnheard && voice.LookOf(OwnId()) != VoiceLook::None;
  mark->Show(isSilent ? VoiceLook::Muted : look, isSilent || !isOther);
}

void ZoruZadaPlayer::OnClickAvatar() { ZoruZadaUI::instance->OnClickAvatar(id_); }

void ZoruZadaPlayer::MuteOtherPlayer() {
  if (id_ == OwnId()) return ZoruZadaUI::instance->EnableDisableLocalVoice();
  VoiceManager::ToggleMember(id_);
}

}  // namespace veloria
