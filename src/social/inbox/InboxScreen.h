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

// One letter in the list of the inbox.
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

// The screen of the inbox: the list of letters, the open letter, and the field for gift codes.
class InboxScreen : public Component {
 public:
  static inline Ref<InboxScreen> instance;

  Ref<InboxController> letters;
  Ref<Animation> head;  // the animation of the upper part, which grows when a letter is opened
  Ref<Translation> showTitle;
  Ref<Translation> showMsg;
  Ref<Image> icon;
  Ref<Button> action;
  Ref<Translation> actionText;
  Ref<Object> taken;  // shown instead of the button when the letter's gift was already taken
  Ref<Button> showProfile;
  Ref<Button> giveAway;
  Ref<InputField> inputCode;
  // An advert above the letters; space is reserved for it, so that nothing moves when it has loaded.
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
  // Lists the letters. Their order stays the same while the screen is open; new letters are added at the top.
  void Fill(Reload how = Reload::InPlace);
  void CheckMsg();

  InboxMessage shown_;
  std::vector<int> order_;  // the ids of the letters, in the order in which they are listed
};

}  // namespace veloria
