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

// The dialog on the start-up screen. It shows notices of the server, updates and bans.
class UIPopup : public Component {
 public:
  // The kinds of dialogs: a notice has one button, a question has two, and an input box has two buttons below a field.
  enum class type { Balloon, Question, Inputbox };

  Ref<Object> panel;  // the dialog's frame, which grows with a long message
  Ref<Text> titleLbl;
  Ref<Text> msgLbl;
  Ref<Button> acceptButton;
  Ref<Button> cancelButton;
  Ref<Button> okButton;
  Ref<InputField> inputBox;
  Ref<AudioSource> audioSource;  // without a source the dialog is silent
  Sound showSound;
  Sound closeSound;

  void Show();
  // `callBack` gets true from the accept and OK buttons, and false from the cancel button. If `closeable` is set, the
  // dialog closes first. The accept button of a question always leaves it open.
  void Show(const Words& msg, type form, std::function<void(bool)> callBack, bool closeable,
            const Words& okButtonTitle = {.fa = "عالی", .en = "OK"},
            const Words& title = {.fa = "پیام مدیر", .en = "Admin message"});
  void CloseWindows();

  static void Describe(Type& type);

 private:
  void Bind(Button& button, bool closes, bool answer, const std::function<void(bool)>& callBack);
};

}  // namespace veloria
