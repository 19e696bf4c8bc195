#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/sound/SoundClip.h"

namespace veloria {

class AudioSource;
class Button;
class InputField;
class Text;

// The dialog on the start-up screen, which tells the player about news, updates or a ban.
class UIPopup : public Component {
 public:
  // A notice has one button, a question has two buttons, and an input box has a text field and two buttons.
  enum class type { Balloon, Question, Inputbox };

  Ref<Object> panel;  // the dialog's frame, which becomes larger if the message is long
  Ref<Text> titleLbl;
  Ref<Text> msgLbl;
  Ref<Button> acceptButton;
  Ref<Button> cancelButton;
  Ref<Button> okButton;
  Ref<InputField> inputBox;
  Ref<AudioSource> audioSource;  // plays the sounds of the start-up dialog; may be missing
  Sound showSound;
  Sound closeSound;

  static inline const Words usualTitle{.fa = "پیام مدیر", .en = "Admin message"};

  void Show();
  // Shows a dialog. `callBack` gets true if the player taps the accept or OK button, and false for the cancel button.
  // If `closeable` is true, the dialog closes before `callBack` is called, except when the player accepts a question.
  void Show(const Words& msg, type form, std::function<void(bool)> callBack, bool closeable,
            const Words& okButtonTitle = {.fa = "عالی", .en = "OK"}, const Words& title = usualTitle,
            const Words& cancelButtonTitle = {.fa = "بعداً", .en = "Later"});
  void CloseWindows();

  static void Describe(Type& type);

 private:
  void Bind(Button& button, bool closes, bool answer, const std::function<void(bool)>& callBack);
};

}  // namespace veloria
