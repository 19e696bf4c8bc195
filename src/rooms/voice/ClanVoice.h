#pragma once

#include "games/online/voice/ChannelVoice.h"
#include "rooms/voice/VoiceMark.h"
#include "social/clans/ClanPage.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Button;

// A member who is in the voice channel of their clan. The creator and the admins decide whether the member may speak.
class ClanVoiceMember : public Component {
 public:
  Ref<VoiceMark> voice;
  Ref<Button> permission;
  Ref<Object> noPermission, creatorIcon, adminIcon, duellerIcon;

  void SetData(const ClansMember& member);
  // Mutes this member of the voice channel on this device only, or makes them audible again.
  void ChangeMuteState();
  void ChangePermissionState();

  void Update() override;
  static void Describe(Type& type);

 private:
  std::string id_;
};
class ClanVoiceMemberList : public PooledList<ClansMember, ClanVoiceMember, &ClansMember::Id> {};

// The voice channel of the player's clan. It is no longer opened, because the clan's page offers talk rooms instead.
class ClanVoice : public ChannelVoice {
 public:
  static inline Ref<ClanVoice> instance;

  Ref<Object> voicePanel;
  Ref<ClanVoiceMemberList> membersGrid;
  Ref<Button> voiceBtn;  // the button that the player holds down to speak
  Ref<Object> onVoice;

  ClanVoice() : ChannelVoice(VoiceType::clan) {}

  void ConnectToVoice();
  void LeaveVoice();
  void PushToTalk();
  void PermissionPlayer(const std::string& id);
  // Whether this member of the clan may speak in the voice chat. Everybody may until a leader of the clan forbids it.
  static bool HasPermission(const std::string& id);

  void Update() override;
  void OnSubscribeReceived(const std::string& channel) override;
  void OnSetOrUpdateProperties(const voice::Properties& properties) override { Fill(); }
  static void Describe(Type& type);

 private:
  void Fill();

  std::size_t present_ = 0;
};

}  // namespace veloria
