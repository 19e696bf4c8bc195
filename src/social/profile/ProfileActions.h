#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class InputField;
class Text;

// A field for a few sentences that counts its letters.
class ProfileReportHelper : public Component {
 public:
  int minChar = 10;
  int maxChar = 200;
  Ref<InputField> messageInputField;
  Ref<Text> characterCountText;

  void Init(int maxCharacter);
  void Clear();
  void ChangeText();
  // Whether the player has written enough. If not, they are told.
  bool IsLongEnough() const;
  void OnClickReportBtn();

  void Awake() override;
  static void Describe(Type& type);
};

// The buttons for what the player can do with somebody whose card is open.
class ProfileActions : public Component, public ProfileSection {
 public:
  Ref<Object> sendRequestBtn;
  Ref<Object> areFriends;              // shown instead of the button when the two are friends
  Ref<Object> closedChat, friendChat;  // one of the two is shown: only friends can write to each other
  Ref<Object> reportPanel;

  void OpenReportPanel();
  void ReportUser(const std::string& message);
  void SendFriendRequest();
  void ChatBtn();
  void OnClickGift();
  void OnclickDonate();

  void Fill(const Profile& profile) override;
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowFriendship();

  bool isYourFriend_ = false;
  std::string playerId_;
  std::string vnnToken_;
  models::ClientExposedData shown_;  // the player whose profile is shown, in the form that gifts need
};

}  // namespace veloria
