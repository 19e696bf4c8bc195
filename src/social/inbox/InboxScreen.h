#pragma once

#include "lists/PooledList.h"
#include "social/inbox/MessageManager.h"

namespace veloria {

class Animation;
class Button;
class Image;
class InputField;
class Text;
class Translation;

// One letter in the list.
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
class InboxController : public PooledList<InboxMessage, UIMsg, &InboxMessage::id> {};

// The inbox: the list of letters, the open letter, and the field for gift codes.
class InboxScreen : public Component {
 public:
  static inline Ref<InboxScreen> instance;

  Ref<InboxController> letters;
  Ref<Animation> head;  // grows when a letter is open
  Ref<Translation> showTitle;
  Ref<Translation> showMsg;
  Ref<Image> icon;
  Ref<Button> action;
  Ref<Translation> actionText;
  Ref<Object> taken;  // shown instead of the button when the gift was taken
  Ref<Button> showProfile;
  Ref<Button> giveAway;
  Ref<InputField> inputCode;
  Ref<Object> advert;  // an advert above the letters; its place is reserved, so that nothing moves when it has loaded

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
  // Lists the letters. They stay where they were when the screen opened; letters that come meanwhile lie on top.
  void Fill(Reload how = Reload::InPlace);
  void CheckMsg();

  InboxMessage shown_;
  std::vector<int> order_;  // the ids of the letters, in the order in which they are listed
};

}  // namespace veloria
