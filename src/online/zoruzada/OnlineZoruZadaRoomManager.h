#pragma once

#include "online/room/RoomStay.h"
#include "online/zoruzada/ZoruZadaView.h"

namespace veloria {

// The rooms of Daro Rize, in which people talk until the time is over.
class OnlineZoruZadaRoomManager : public RoomStay {
 public:
  using RoomStay::RoomStay;

  // The room has begun; called again for the same one after a rejoin.
  std::function<void(const ZoruZadaView& room)> onStarted;
  // What the server says after a lost link or a restart is all that came of what was asked before.
  std::function<void(const ZoruZadaView& room, bool isAnswered)> onFollowed;

  // --- What members ask for. The server decides; what comes of it is told by the room's next records. ---
  void OnChooseAdmin(const std::string& adminId) { Ask("OnChooseAdmin", {adminId}); }
  void OnResetAdmin() { Ask("OnResetAdmin", {}); }
  void OnChooseSpeaker(const std::string& speakerId, bool isSet) { Ask("OnChooseSpeaker", {speakerId, isSet}); }
  // Down by one step: the admin and speakers only lose their roles, listeners have to go.
  void Kick(const std::string& playerId);
  void OnBanPlayer(const std::string& playerId) { Ask("OnBanPlayer", {playerId}); }
  void OnBuyExtraTime(int minutes) { Ask("OnBuyExtraTime", {minutes}); }
  void OnChooseBio(const std::string& bio) { Ask("OnChooseBio", {bio}); }
  void OnSetupDonation(int goal) { Ask("OnSetupDonation", {goal}); }
  void OnNewChat(const std::string& message, const std::map<std::string, std::string>& properties);
  void OnChatEnable(bool isEnable) { Ask("OnChatEnable", {isEnable}); }

  bool Handles(const std::string& roomType) const override { return roomType == "ZoruZadaRoom"; }
  void OnJoinedRoom(const RoomMoment& now) override;
  void OnLocalPlayerStateChanged(const RoomMoment& now, net::PlayerState state) override;

 private:
  const char* Name() const override { return "OnlineZoruZadaRoomManager"; }
  void Follow(const RoomMoment& now) override { Follow(now, false); }
  void Follow(const RoomMoment& now, bool isAnswered);
  bool IsPlaying() const override { return false; }
  void Forget() override { unheard_.clear(); }
  // In the name of this player.
  void Ask(const char* function, net::Value::List arguments);

  // What he has said and the room's records don't hold yet. A link that dies takes it along, so it is said once more
  // over the next one.
  struct Unheard {
    std::string key;
    std::string line;
  };
  std::vector<Unheard> unheard_;
};

}  // namespace veloria
