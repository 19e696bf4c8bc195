#pragma once

#include "lists/PooledList.h"
#include "online/room/RoomView.h"
#include "rooms/voice/VoiceMark.h"

namespace veloria {

class VisitorVoiceProfileOptionHelper;

// A spectator who takes part in the spectators' talk, as their row shows them.
class VisitorVoiceMemberUIHelper : public Component {
 public:
  Ref<VoiceMark> mark;

  void SetData(const models::RoomOnlinePlayer& person);
  const std::string& Id() const { return id_; }
  void MuteOtherPlayer();
  void OnClickAvatar();

  void Update() override;
  static void Describe(Type& type);

 private:
  std::string id_;
};

class VisitorVoiceList
    : public PooledList<models::RoomOnlinePlayer, VisitorVoiceMemberUIHelper, &models::RoomOnlinePlayer::playerId> {};

// The talk among the spectators of a table, which the players don't hear.
class VisitorVoiceManager : public ChannelVoice {
 public:
  VisitorVoiceManager() : ChannelVoice(VoiceType::visitor) {}

  static inline Ref<VisitorVoiceManager> instance;
  Ref<VisitorVoiceList> voiceMemberController;
  Ref<VoiceMark> microphone;
  Ref<VisitorVoiceProfileOptionHelper> options;

  // Updates the spectators' talk when the room has changed.
  void Follow(const RoomView& room);
  // Ends the spectators' talk for this player, since they have left the table.
  void Dispose();
  // Whether the player may talk here. If not, they are told why.
  bool Open() const;
  void EnableDisableLocalVoice();

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  bool hasVoice_ = false;
  std::vector<std::string> members_;  // the ids of the spectators, as the row shows them
};

// The small window at a spectator's face, with all that can be done about them.
class VisitorVoiceProfileOptionHelper : public Component {
 public:
  void SetPanel(const Object& face, const std::string& playerId);
  void Close() { GetObject().SetActive(false); }
  void ShowProfile();
  void Report();
  static void Describe(Type& type);

 private:
  std::string playerId_;
};

}  // namespace veloria
