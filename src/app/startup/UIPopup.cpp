/*
 * Fills one dialog object with new words and buttons for each message and shows it. The longer
 * Show first calls the short one, which activates the object and plays the sound, then sets texts,
 * height and visible buttons, and lets Bind attach the tap handlers. Those handlers lead back to
 * CloseWindows and to the caller's function.
 */
#include "app/startup/UIPopup.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Language.h"

namespace veloria {

VELORIA_COMPONENT(UIPopup)

namespace {

void SetCaption(const Button& button, const std::string& caption) {
  if (Text* text = button.GetObject().FindBelow<Text>()) text->text = caption;
}

}  // namespace

void UIPopup::Describe(Type& type) {
  VELORIA_FIELDS(UIPopup, panel, titleLbl, msgLbl, acceptButton, cancelButton, okButton, inputBox, showSound,
                 closeSound);
  VELORIA_OPTIONAL_FIELDS(UIPopup, audioSource);
  VELORIA_OPERATIONS(UIPopup, CloseWindows);
}

void UIPopup::Show() {
  GetObject().SetActive(true);
  if (audioSource) audioSource->PlayOneShot(showSound);
}

void UIPopup::CloseWindows() {
  if (audioSource) audioSource->PlayOneShot(closeSound);
  GetObject().SetActive(false);
}

void UIPopup::Bind(Button& button, bool closes, bool answer, const std::function<void(bool)>& callBack) {
  if (closes) button.tap.Add([this] { CloseWindows(); });
  // The handler keeps its own copy of the function, because the reference ends with Show, long
  // before a tap.
  if (callBack) button.tap.Add([callBack, answer] { callBack(answer); });
}

void UIPopup::Show(const Words& msg, type form, std::function<void(bool)> callBack, bool closeable,
                   const Words& okButtonTitle, const Words& title, const Words& cancelButtonTitle) {
  Show();
  msgLbl->text = Present(msg);
  // The smallest and the greatest height of the dialog, which grows with the length of its message.
  constexpr float least = 520, most = 1160;
  // The height that the panel needs besides the message. With a panel of 700 and a message label
  // of 200 this is 500, so a text of 400 gives 900, and one of 900 is cut to 1160.
  const float around = panel->Size().y - msgLbl->GetObject().Size().y;
  panel->SetSize({panel->Size().x, std::clamp(around + msgLbl->PreferredHeight(), least, most)});
  titleLbl->text = Present(title);
  // The buttons are used again for each dialog. Handlers left from the former one would call its
  // function too.
  for (const Ref<Button>& button : {acceptButton, cancelButton, okButton}) button->tap.RemoveAll();

  const bool isNotice = form == type::Balloon;
  okButton->GetObject().SetActive(isNotice);
  acceptButton->GetObject().SetActive(!isNotice);
  cancelButton->GetObject().SetActive(!isNotice);
  if (form == type::Inputbox) inputBox->GetObject().SetActive(true);
  if (form != type::Inputbox) SetCaption(isNotice ? *okButton : *acceptButton, Present(okButtonTitle));
  SetCaption(*cancelButton, Present(cancelButtonTitle));
  if (isNotice) {
    Bind(*okButton, closeable, true, callBack);
  } else {
    Bind(*acceptButton, closeable && form == type::Inputbox, true, callBack);
    Bind(*cancelButton, closeable, false, callBack);
  }
}

}  // namespace veloria
