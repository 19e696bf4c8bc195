#include "ui/popups/PopupManager.h"

#include "engine/ui/Translation.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(Popup)
VELORIA_COMPONENT(PopupManager)

void Popup::Describe(Type& type) { type.Field("description", &Popup::description); }

void Popup::Init(const std::string& en, const std::string& fa) { description->Set(fa, en); }

void Popup::OnBack() { PopupManager::instance->AnswerBack(); }

void PopupManager::Describe(Type& type) {
  type.Field("popUp", &PopupManager::popUp);
  type.Field("keys", &PopupManager::keys);
  type.Field("msgButtonText", &PopupManager::msgButtonText);
  type.OptionalField("mapRefundPopupObj", &PopupManager::mapRefundPopupObj);
  type.Operation("OnSubmit", &PopupManager::OnSubmit);
}

void PopupManager::CreatePopup(const std::string& fa, const std::string& en, type form,
                               std::function<void(bool)> onDone, const std::string& keyFa, const std::string& keyEn) {
  UIManager::instance->ShowOver(popUp->GetObject());
  isQuestion_ = form != type::Msg;
  for (std::size_t i = 0; i < keys.size(); ++i) keys[i]->SetActive(i == static_cast<std::size_t>(form));
  if (form == type::Msg) {
    msgButtonText->Set(keyFa.empty() ? msgButtonText->fa : keyFa, keyEn.empty() ? msgButtonText->en : keyEn);
  }
  popUp->Init(en, fa);
  onSubmit_ = std::move(onDone);
}

void PopupManager::Ask(const std::string& fa, const std::string& en, std::function<void()> onYes, type form) {
  instance->CreatePopup(fa, en, form, [onYes = std::move(onYes)](bool isSure) {
    instance->ClosePopup();
    if (isSure) onYes();
  });
}

void PopupManager::ClosePopup() {
  if (popUp->GetObject().IsActive()) UIManager::instance->OpenPopup(popUp->GetObject());
}

void PopupManager::OnSubmit(bool answer) {
  // A copy, since the answer may ask the next question.
  if (const auto handler = onSubmit_) return handler(answer);
  ClosePopup();
}

void PopupManager::OpenMapRefundPopup(std::function<void(bool)> onDone) {
  mapRefundPopupObj->SetActive(true);
  onSubmit_ = std::move(onDone);
}

void PopupManager::CloseMapRefundPopup() { mapRefundPopupObj->SetActive(false); }

}  // namespace veloria
