#pragma once

#include "social/inbox/MessageManager.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Animation;
class Button;
class Image;
class InputField;
class Text;
class Translation;

// A row in the list of inbox messages.
class UIMsg : public Component {
 public:
  Ref<Object> newMessage;
  Ref<Object> taken;
  Ref<Object> selected;
  Ref<Image> image;
  Ref<Text> titleTxt;
  Ref<Text> msgTxt;

  void SetData(const InboxMessage& message);
  void ShowMsg();
  static void Describe(Type& type);

 private:
  int id_ = 0;
};
class InboxList : public PooledList<InboxMessage, UIMsg, &InboxMessage::id> {};

// The screen with the player's inbox: the list of messages, the open message, and a field for gift codes.
class InboxScreen : public Component {
 public:
  static inline Ref<InboxScreen> instance;

  Ref<InboxList> letters;
  Ref<Animation> head;  // the animation that makes the upper part of the inbox larger when a message is opened
  Ref<Translation> showTitle;
  Ref<Translation> showMsg;
  Ref<Image> icon;
  Ref<Button> action;
  Ref<Translation> actionText;
  // The text that the player has already got the gift of this message. It is shown instead of the message's button.
  Ref<Object> taken;
  Ref<Button> showProfile;
  Ref<Button> giveAway;
  Ref<InputField> inputCode;
  // An advert above the list of messages. Its space stays free until it has loaded, so that the list doesn't move.
  Ref<Object> advert;

  int Shown() const { return shown_.id; }
  void Show(int id);
  void OnSelectButton();
  void ShowProfile();
  // Opens the list of friends to whom the offered avatar can be given.
  void SendAvatarGift();
  void GetGiftCode();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  // Shows the list of messages. While the screen is open they keep their places, and new ones are added at the top.
  void Fill(Reload how = Reload::InPlace);
  void CheckMsg();

  InboxMessage shown_;
  std::vector<int> order_;  // the ids of the inbox messages, in the order in which the screen lists them
};

}  // namespace veloria
