#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "rooms/zoruzada/ZoruZadaPlayer.h"
#include "ui/Panels.h"

namespace veloria {

class Bar;
class Chat;
class Button;
class OnlineZoruZadaRoomManager;
class Particles;
class Text;
class Translation;
class VisitorDonations;
class ZoruZadaMemberWindow;
class ZoruZadaSettings;
class ZoruZadaTime;

// The voice of a Daro Rize room.
class ZoruZadaHelper : public ChannelVoice {
 public:
  ZoruZadaHelper() : ChannelVoice(VoiceType::ZoruZada) {}
};

// A room to talk in: the speakers sit on a stage, the others listen below it and write. It shows what the server's
// records say; what a member wishes goes to the server and comes back with them.
class ZoruZadaUI : public Component, public BackListener {
 public:
  static inline Ref<ZoruZadaUI> instance;
  Ref<ZoruZadaHelper> voice;

  // --- The stage ---
  Ref<Text> cafeNameText, cafeBioText;
  Ref<Text> nameWithoutBio;  // in the middle of both lines
  Ref<ZoruZadaTime> time;
  Ref<Object> adminSetting;
  Ref<ZoruZadaPlayer> creator, admin;
  Ref<Object> speakersParent;
  Ref<ZoruZadaListenersController> listeners;
  Ref<Text> roomIdText;
  Ref<Chat> chat;
  Ref<Button> microphone;  // for those who may speak
  Ref<Translation> microphoneText;
  Ref<Object> microphoneWave;  // while the player speaks
  Ref<Particles> voiceEffect;  // while anybody does
  Ref<Object> faces;           // that can be sent

  // --- Support ---
  Ref<Object> donateIndicator;
  Ref<Bar> currentDonateAmount;
  Ref<Text> currentDonateText;
  Ref<VisitorDonations> donations;
  Ref<Object> donateSteps, donateItems;  // goals for who leads, amounts for who gives

  // --- Windows ---
  Ref<ZoruZadaMemberWindow> adminPanel;
  Ref<ZoruZadaSettings> roomOptionPanel;
  Ref<Object> endPanel;
  Ref<Text> timeSpent;

  // The room has changed.
  void Show(const ZoruZadaView& room, const OnlineGameModeInfo& map);
  void Leave();
  bool IsOpen() const { return !now_.roomId.empty(); }
  // The room as it is shown.
  const RoomMoment& Now() const { return now_; }
  // Hears what members ask for.
  static OnlineZoruZadaRoomManager& Room();

  void EnableDisableLocalVoice();
  void OnClickComment();
  void OnClickWrite();
  void OnClickAvatar(const std::string& playerId);
  void OnBack() override;

  void OnClickRoomSetting();
  void OnClickDonate();
  void SetDonationGoal(int step);
  void OnClickEnd();

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Begin(const ZoruZadaView& room);
  void ShowMembers(const ZoruZadaView& room);
  void ShowChat(const ZoruZadaView& room);
  void ShowDonations(const ZoruZadaView& room);
  void ShowVoices();
  // Whether voices reach him, or will in a moment. Some networks let none through, of which he is told; whoever has
  // just paid for the room has its fee back.
  bool HasVoices(const ZoruZadaView& room);
  // Somebody sends a heart or a face.
  void ShowReaction(const std::string& senderId, int face);
  // Above the bar lies one at a time.
  void ToggleTray(const Ref<Object>& tray);
  void ShowEnd(const ZoruZadaView& room);

  RoomMoment now_;
  OnlineGameModeInfo map_;
  bool isOver_ = false;
  float voicelessFor_ = 0;              // seconds, while only the voices are missing
  std::vector<std::string> listening_;  // as they are shown
};

}  // namespace veloria
