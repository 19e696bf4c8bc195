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

// The dialog of the start-up screen: notices of the server, updates and bans.
class UIPopup : public Component {
 public:
  enum class type { Balloon, Question, Inputbox };  // one button; two; two under an input field

  Ref<Object> panel;  // grows with a long message
  Ref<Text> titleLbl;
  Ref<Text> msgLbl;
  Ref<Button> acceptButton;
  Ref<Button> cancelButton;
  Ref<Button> okButton;
  Ref<InputField> inputBox;
  Ref<AudioSource> audioSource;  // without one it is silent
  Sound showSound;
  Sound closeSound;

  void Show();
  // `callBack` hears true from the accept and OK buttons, false from the cancel button. A closeable dialog is hidden
  // before; the accept button of a question leaves it open.
  void Show(const Words& msg, type form, std::function<void(bool)> callBack, bool closeable,
            const Words& okButtonTitle = {.fa = "عالی", .en = "OK"},
            const Words& title = {.fa = "پیام مدیر", .en = "Admin Message"});
  void CloseWindows();

  static void Describe(Type& type);

 private:
  void Bind(Button& button, bool closes, bool answer, const std::function<void(bool)>& callBack);
};

}  // namespace veloria
