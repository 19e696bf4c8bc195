#pragma once

#include "games/online/room/RoomView.h"
#include "rooms/voice/VoiceMark.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class VisitorVoiceProfileOptionHelper;

// One person in the list of spectators who take part in the spectators' voice chat.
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

// The voice chat of a table's spectators. The players don't hear it.
class VisitorVoiceManager : public ChannelVoice {
 public:
  VisitorVoiceManager() : ChannelVoice(VoiceType::visitor) {}

  static inline Ref<VisitorVoiceManager> instance;
  Ref<VisitorVoiceList> voiceMemberController;
  Ref<VoiceMark> microphone;
  Ref<VisitorVoiceProfileOptionHelper> options;

  // Updates the spectators' voice chat when the room has changed.
  void Follow(const RoomView& room);
  // Takes the player out of the spectators' voice chat, because they have left the table.
  void Dispose();
  // Whether the player may speak in the spectators' voice chat. If not, a message tells them why.
  bool Open() const;
  void EnableDisableLocalVoice();

  void Update() override;
  static void Describe(Type& type);

 private:
  bool hasVoice_ = false;
  // The ids of the spectators in the voice chat, in the order in which the list shows them.
  std::vector<std::string> members_;
};

// The small window beside a spectator's avatar, in which the player can open their profile or report them.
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
