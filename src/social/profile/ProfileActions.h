#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class InputField;
class Text;

// A field for a longer text, such as a report about a player, which shows how many characters were typed.
class ProfileReportHelper : public Component {
 public:
  int minChar = 10;
  int maxChar = 200;
  Ref<InputField> messageInputField;
  Ref<Text> characterCountText;

  void Init(int maxCharacter);
  void Clear();
  void ChangeText();
  // Whether the player has written enough in the field. If not, they get a message.
  bool CheckLength() const;
  void OnClickReportBtn();

  void Awake() override;
  static void Describe(Type& type);
};

// The buttons in another player's profile, such as those for a friend request, a chat or a gift.
class ProfileActions : public Component, public ProfileSection {
 public:
  Ref<Object> sendRequestBtn;
  // The label that the two players are friends, shown instead of the button for a friend request.
  Ref<Object> areFriends;
  // The buttons for a private chat: a locked one for players who aren't friends, and an open one for friends.
  Ref<Object> closedChat, friendChat;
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
  // The public data of the player whose profile is shown, such as their name. The windows for sending gifts need them.
  models::ClientExposedData shown_;
};

}  // namespace veloria
