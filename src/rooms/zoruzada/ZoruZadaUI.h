#pragma once

#include "games/maps/OnlineGameModeInfo.h"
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

// The voice channel of a Daro Rize room, in which people talk.
class ZoruZadaHelper : public ChannelVoice {
 public:
  ZoruZadaHelper() : ChannelVoice(VoiceType::ZoruZada) {}
};

// A Daro Rize room, in which people talk: the speakers sit on a stage, the others listen below it and write. The screen
// shows what the server's records say; what a member wishes goes to the server and comes back with those records.
class ZoruZadaUI : public Component, public BackListener, public BackStep {
 public:
  static inline Ref<ZoruZadaUI> instance;
  Ref<ZoruZadaHelper> voice;

  // --- The stage ---
  Ref<Text> cafeNameText, cafeBioText;
  Ref<Text> nameWithoutBio;  // the talk room's name, placed in the middle when the room has no description
  Ref<ZoruZadaTime> time;
  Ref<Object> adminSetting;
  Ref<ZoruZadaPlayer> creator, admin;
  Ref<Object> speakersParent;
  Ref<ZoruZadaListenersController> listeners;
  Ref<Object> speakerHint;     // the hint that tells the leader of the talk room how a listener becomes a speaker
  Ref<Object> microphoneHint;  // the hint that tells the other speakers that they may speak
  Ref<Text> roomIdText;
  Ref<Chat> chat;
  Ref<Button> microphone;  // the button that switches the microphone on and off; only speakers can tap it
  Ref<Translation> microphoneText;
  Ref<Object> microphoneWave;  // the wave on the microphone button, visible while the local player speaks
  Ref<Particles> voiceEffect;  // the effect on the stage that plays while any of the speakers is talking
  Ref<Object> faces;           // the row of smileys that the player can send to everybody in the talk room

  // --- Support ---
  Ref<Object> donateIndicator;
  Ref<Bar> currentDonateAmount;
  Ref<Text> currentDonateText;
  Ref<VisitorDonations> donations;
  // The row of buttons with which the room's leaders choose how many tickets the room collects, and the row of buttons
  // with which each member gives some.
  Ref<Object> donateSteps, donateItems;

  // --- Windows ---
  Ref<ZoruZadaMemberWindow> adminPanel;
  Ref<ZoruZadaSettings> roomOptionPanel;
  Ref<Object> endPanel;
  Ref<Text> timeSpent;

  // Called when something in the talk room has changed: updates the screen.
  void Show(const ZoruZadaView& room, const OnlineGameModeInfo& map);
  void Leave();
  bool IsOpen() const { return !now_.roomId.empty(); }
  // The state of the talk room that the screen shows.
  const RoomMoment& Now() const { return now_; }
  // The object that sends the player's requests to the talk room.
  static OnlineZoruZadaRoomManager& Room();

  void EnableDisableLocalVoice();
  void OnClickComment();
  void OnClickWrite();
  void OnClickAvatar(const std::string& playerId);
  void OnBack() override;
  bool StepBack() override;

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
  // Whether the player is connected to the voice chat, or will be in a moment. Some networks block it. Then a message
  // tells the player so, and they get the room's fee back if the talk has only just begun.
  bool CheckVoices(const ZoruZadaView& room);
  // Shows a heart or a smiley that somebody has sent.
  void ShowReaction(const std::string& senderId, int face);
  // Opens or closes one of the rows of buttons above the bottom bar, such as the smileys. Only one of them is open at a
  // time.
  void ToggleTray(const Ref<Object>& tray);
  void ShowEnd(const ZoruZadaView& room);

  RoomMoment now_;
  OnlineGameModeInfo map_;
  bool isOver_ = false;
  // For how many seconds the voice chat has been missing although the room itself is connected.
  float voicelessFor_ = 0;
  // The ids of the talk room's listeners, in the order in which the screen shows them.
  std::vector<std::string> listening_;
};

}  // namespace veloria
