#pragma once

#include <functional>

#include "games/online/room/RoomStay.h"
#include "games/online/zoruzada/ZoruZadaView.h"

namespace veloria {

// Handles the player's stay in a room of Daro Rize, where people talk with each other until the time is over.
class OnlineZoruZadaRoomManager : public RoomStay {
 public:
  using RoomStay::RoomStay;

  // Called when the talk in the room has begun. Called again for the same room when the player comes back to it.
  std::function<void(const ZoruZadaView& room)> onStarted;
  // Called whenever the room has changed. `isAnswered` tells that none of the player's earlier requests can still have
  // an effect: it is true after a lost connection or a restart, and when the talk is over.
  std::function<void(const ZoruZadaView& room, bool isAnswered)> onFollowed;

  // --- What members ask for. The server decides; what comes of it is told by the room's next records. ---
  void OnChooseAdmin(const std::string& adminId) { Ask("OnChooseAdmin", {adminId}); }
  void OnResetAdmin() { Ask("OnResetAdmin", {}); }
  void OnChooseSpeaker(const std::string& speakerId, bool isSet) { Ask("OnChooseSpeaker", {speakerId, isSet}); }
  // Takes away a player's role as admin or speaker. A listener, who has no role, is removed from the room.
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
  // Sends the room a request in the name of the local player.
  void Ask(const char* function, net::Value::List arguments);

  // A chat message that the local player has sent, but that isn't in the room's records yet. It is sent again if the
  // connection was lost meanwhile.
  struct Unheard {
    std::string key;
    std::string line;
  };
  std::vector<Unheard> unheard_;
};

}  // namespace veloria
