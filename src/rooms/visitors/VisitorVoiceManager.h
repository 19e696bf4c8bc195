#pragma once

#include "lists/PooledList.h"
#include "online/room/RoomView.h"
#include "rooms/voice/VoiceMark.h"

namespace veloria {

class VisitorVoiceProfileOptionHelper;

// A spectator in the row of those who may talk.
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

  // Follows a change of the room.
  void Follow(const RoomView& room);
  // Ends the talk, since the player has left the table.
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
