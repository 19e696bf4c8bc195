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
  Ref<Text> nameWithoutBio;  // the room's name, placed in the middle when the room has no description
  Ref<ZoruZadaTime> time;
  Ref<Object> adminSetting;
  Ref<ZoruZadaPlayer> creator, admin;
  Ref<Object> speakersParent;
  Ref<ZoruZadaListenersController> listeners;
  Ref<Object> speakerHint;  // tells the leader of the room how a listener becomes a speaker
  Ref<Text> roomIdText;
  Ref<Chat> chat;
  Ref<Button> microphone;  // the microphone button, for members who may speak
  Ref<Translation> microphoneText;
  Ref<Object> microphoneWave;  // shown while the player speaks
  Ref<Particles> voiceEffect;  // shown while anybody speaks
  Ref<Object> faces;           // the row of faces that can be sent

  // --- Support ---
  Ref<Object> donateIndicator;
  Ref<Bar> currentDonateAmount;
  Ref<Text> currentDonateText;
  Ref<VisitorDonations> donations;
  // Amounts of tickets: the goals from which the leaders of the room choose, and the gifts from which all members
  // choose.
  Ref<Object> donateSteps, donateItems;

  // --- Windows ---
  Ref<ZoruZadaMemberWindow> adminPanel;
  Ref<ZoruZadaSettings> roomOptionPanel;
  Ref<Object> endPanel;
  Ref<Text> timeSpent;

  // Updates the screen after a change in the talk room.
  void Show(const ZoruZadaView& room, const OnlineGameModeInfo& map);
  void Leave();
  bool IsOpen() const { return !now_.roomId.empty(); }
  // The state of the talk room that the screen shows.
  const RoomMoment& Now() const { return now_; }
  // The manager of the talk room, to which this screen sends what the player wants.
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
  // Whether the player can hear voices, or will in a moment. Some networks let none through; then the player is told,
  // and gets their fee back if they have just paid for the room.
  bool HasVoices(const ZoruZadaView& room);
  // Lets a heart or a face that somebody has sent fly over the screen.
  void ShowReaction(const std::string& senderId, int face);
  // Opens or closes one of the rows above the bar, of which only one is open at a time.
  void ToggleTray(const Ref<Object>& tray);
  void ShowEnd(const ZoruZadaView& room);

  RoomMoment now_;
  OnlineGameModeInfo map_;
  bool isOver_ = false;
  float voicelessFor_ = 0;              // for how many seconds the voices have been missing while all else worked
  std::vector<std::string> listening_;  // the listeners, in the order in which they are shown
};

}  // namespace veloria
