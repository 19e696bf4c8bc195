/*
 * Runs the voice channel of a clan: joining and leaving it, listing the clan's members in it, and
 * deciding who may speak. The permissions are kept in the properties of the channel, where the
 * rows, the talk button and the microphone read them through HasPermission. A tap on a row's
 * permission button writes the property, and a notice of changed properties fills the list again.
 */
#include "rooms/voice/ClanVoice.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/ui/Button.h"
#include "games/online/core/ConfigDataUtil.h"
#include "models/voice/Permission.h"
#include "player/OwnId.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ClanVoiceMember)
VELORIA_COMPONENT(ClanVoiceMemberList)
VELORIA_COMPONENT(ClanVoice)

// --- A member ---

void ClanVoiceMember::Describe(Type& type) {
  VELORIA_FIELDS(ClanVoiceMember, voice, permission, noPermission, creatorIcon, adminIcon, duellerIcon);
  VELORIA_OPERATIONS(ClanVoiceMember, ChangeMuteState, ChangePermissionState);
}

void ClanVoiceMember::SetData(const ClansMember& member) {
  const MemberData& data = member.data;
  id_ = data.clientId;
  GetObject().Get<BasePlayer>().PlayerSetup(member.Seat(), {});
  creatorIcon->SetActive(data.isCreator);
  adminIcon->SetActive(data.isAdmin && !data.isCreator);
  duellerIcon->SetActive(data.isDueller || data.isCreator);
  const MemberData* const me = Clans::Me();
  // The creator decides about everyone, an admin only about members who are neither admin nor
  // creator. If the player's own membership isn't known, they decide about nobody. The next line
  // also leaves out their own row.
  const bool mayDecide = me && (me->isCreator || (me->isAdmin && !data.isAdmin && !data.isCreator));
  permission->GetObject().SetActive(mayDecide && id_ != OwnId());
  noPermission->SetActive(!ClanVoice::HasPermission(id_));
}

void ClanVoiceMember::ChangeMuteState() {
  if (id_ != OwnId()) VoiceManager::ToggleMember(id_);
}

void ClanVoiceMember::ChangePermissionState() { ClanVoice::instance->PermissionPlayer(id_); }

void ClanVoiceMember::Update() {
  // A row has no id until SetData has run.
  if (!id_.empty()) voice->Show(ClanVoice::instance->LookOf(id_), id_ == OwnId());
}

// --- The channel ---

void ClanVoice::Describe(Type& type) {
  VELORIA_FIELDS(ClanVoice, voicePanel, membersGrid, voiceBtn, onVoice);
  VELORIA_OPERATIONS(ClanVoice, ConnectToVoice, LeaveVoice, PushToTalk);
}

void ClanVoice::ConnectToVoice() { Connect(Clans::Own().voiceChatId, ConfigDataUtil::GetRandomVoiceAddress()); }

void ClanVoice::LeaveVoice() {
  Disconnect();
  voicePanel->SetActive(false);
}

void ClanVoice::PushToTalk() {
  if (HasPermission(OwnId())) ToggleMicrophone();
}

void ClanVoice::PermissionPlayer(const std::string& id) {
  if (!IsIn() || !Service().FindSubscriber(id)) return;
  // Writes the opposite of the present state: a member without an entry may speak, so the first
  // call stores false and the next one true.
  Service().SetOrUpdateProperties({{id, Json(Json::Record{{voice::permissionKey, !HasPermission(id)}}).Write()}});
}

bool ClanVoice::HasPermission(const std::string& id) { return voice::HasPermission(Service().ChannelProperties(), id); }

void ClanVoice::Update() {
  ChannelVoice::Update();
  const bool maySpeak = HasPermission(OwnId());
  voiceBtn->interactable = maySpeak;
  // Closes the microphone if the permission is withdrawn while the player is speaking; disabling
  // the button alone would leave it open.
  if (!maySpeak && LookOf(OwnId()) != VoiceLook::Muted) CloseMicrophone();
  onVoice->SetActive(IsIn() && !Service().IsMuted());
  // Updates the list of members when their number has changed. The voice service counts new members only some moments
  // after they have entered the channel.
  if (IsIn() && Service().Subscribers().size() != present_) Fill();
}

void ClanVoice::OnSubscribeReceived(const std::string& channel) {
  ChannelVoice::OnSubscribeReceived(channel);
  voicePanel->SetActive(IsIn());
  // With 0 stored, the next Update that finds any subscriber fills the list.
  present_ = 0;
}

// Lists the clan's members who are in its voice channel; other people there aren't shown.
void ClanVoice::Fill() {
  if (!IsIn()) return;
  // Counts all subscribers, also those outside the clan, because Update compares with the same
  // number. With 5 subscribers and 4 rows, storing 4 would make Update fill the list every time.
  present_ = Service().Subscribers().size();
  std::vector<ClansMember> present = MembersOf(Clans::Own());
  std::erase_if(present, [](const ClansMember& member) { return !Service().FindSubscriber(member.data.clientId); });
  membersGrid->LoadData(std::move(present), Reload::InPlace);
}

}  // namespace veloria
