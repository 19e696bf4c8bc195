#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "rooms/zoruzada/ZoruZadaPlayer.h"
#include "ui/Panels.h"

namespace veloria {

class Bar;
class BasePlayer;
class Chat;
class Button;
class InputField;
class Particles;
class Text;
class Toggle;
class Translation;
class VisitorDonations;

// The voice of a Daro Rize room.
class ZoruZadaHelper : public ChannelVoice {
 public:
  ZoruZadaHelper() : ChannelVoice(VoiceType::ZoruZada) {}
};

// A room to talk in: who speaks sits on a stage, the others listen below it and write. It shows what the server's
// records say; what a member wishes goes to the server and comes back with them.
class ZoruZadaUI : public Component, public BackListener {
 public:
  static inline Ref<ZoruZadaUI> instance;
  Ref<ZoruZadaHelper> voice;

  // --- The stage ---
  Ref<Text> cafeNameText, cafeBioText;
  Ref<Text> countDownTimerText;
  Ref<Object> adminSetting;
  Ref<ZoruZadaPlayer> creator, admin;
  Ref<Object> speakersParent;
  Ref<ZoruZadaListenersController> listeners;
  Ref<Text> roomIdText;
  Ref<Chat> chat;
  Ref<Button> microphone;  // for who may speak
  Ref<Translation> microphoneText;
  Ref<Object> microphoneWave;  // while the player speaks
  Ref<Particles> voiceEffect;  // while anybody does
  Ref<Object> faces;           // that can be sent

  // --- Support ---
  Ref<Object> donateIndicator;
  Ref<Bar> currentDonateAmount;
  Ref<Text> currentDonateText;
  Ref<VisitorDonations> donations;
  Ref<Object> donateSteps, donateItems;  // goals for who leads, amounts for the others

  // --- Windows ---
  Ref<Object> adminPanel;
  Ref<BasePlayer> adminPanelClickedAvatar;
  Ref<Object> adminPanelSetSpeaker, adminPanelSetListener;
  Ref<Object> adminPanelEnableAdmin, adminPanelDisableAdmin;
  Ref<Object> adminPanelKick, adminPanelBan, adminPanelVoiceReport;
  Ref<Object> roomOptionPanel;
  Ref<Object> adminSetBio;
  Ref<InputField> bio;
  Ref<Toggle> chatSwitch;
  Ref<Object> adminSettingSendRoomInChat;
  Ref<Button> adminSettingSendRoomInChatBtn;
  Ref<Text> adminSettingSendRoomInChatPriceText;
  Ref<Object> extraTimePanel;
  Ref<Translation> timeRemainTitle;
  Ref<Object> extraTimeButton;  // beside the clock, while there is an offer
  std::vector<Ref<Text>> extraTimePrices;
  Ref<Object> endPanel;
  Ref<Text> timeSpent;

  // The room has changed.
  void Show(const ZoruZadaView& room, const OnlineGameModeInfo& map);
  void ShowAt(ZoruZadaPlayer& place, const models::RoomOnlinePlayer& player);
  void Leave();
  bool IsOpen() const { return !roomId_.empty(); }
  // The server offers more time.
  void ShowTimeRemain(const std::string& fa, const std::string& en);
  // Somebody sends a heart (-1) or a face.
  void ShowReaction(const std::string& senderId, int face);

  void EnableDisableLocalVoice();
  void OnClickComment();
  void OnClickWrite();
  void OnClickAvatar(const std::string& playerId);
  void OnBack() override;

  // --- The window of a member ---
  void SetSpeaker();
  void SetListener();
  void EnableAdmin();
  void DisableAdmin();
  void Kick();
  void Ban();
  void VoiceReport();

  // --- The room's settings ---
  void OnClickRoomSetting();
  void SetBio();
  void SetChat(bool isEnable);
  void SendRoomInChat();

  // --- Time and support ---
  void OpenExtraTime();
  void BuyExtraTime(int offer);
  void OnClickDonate();
  void SetDonationGoal(int step);
  void OnClickEnd();

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  void Begin(const ZoruZadaView& room);
  void ShowMembers(const ZoruZadaView& room);
  void ShowChat(const ZoruZadaView& room);
  void ShowDonations(const ZoruZadaView& room);
  void ShowTime();
  void ShowVoices();
  // Above the bar lies one at a time.
  void ToggleTray(const Ref<Object>& tray);
  void ShowOffer();
  void ShowEnd(const ZoruZadaView& room);
  void Close(const Ref<Object>& window);

  RoomMoment now_;
  OnlineGameModeInfo map_;
  std::string roomId_;  // empty outside of a room
  std::string member_;  // of the open window
  int remaining_ = -1;  // as the server said it last
  double endsAt_ = 0;
  int shownTime_ = -1;
  double postRestsUntil_ = 0;
  bool isOver_ = false;
  bool hasOffer_ = false;               // of more time; it may come before the room is shown
  std::vector<std::string> listening_;  // as they are shown
};

}  // namespace veloria
