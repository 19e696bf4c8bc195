#include "ui/popups/PopupManager.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(Popup)
VELORIA_COMPONENT(PurchasePopup)
VELORIA_COMPONENT(PopupManager)

void Popup::Describe(Type& type) { VELORIA_FIELDS(Popup, description, prices, coins, tickets, donateTickets); }

void Popup::Init(const Words& question) {
  Input::Get().SetFocus(nullptr);  // nobody changes what a yes is about
  description->Set(question);
  ShowPrice({});
}

void Popup::ShowPrice(const Price& price) {
  prices->SetActive(price.coins > 0 || price.tickets > 0 || price.donateTickets > 0);
  for (const auto& [label, amount] : {std::pair(coins, price.coins), std::pair(tickets, price.tickets),
                                      std::pair(donateTickets, price.donateTickets)}) {
    label->text = UIManager::SetNut(amount);
    label->GetObject().Parent()->Parent()->SetActive(amount > 0);
  }
}

void Popup::OnBack() { PopupManager::instance->AnswerBack(); }

void PurchasePopup::Describe(Type& type) {
  Popup::Describe(type);
  VELORIA_FIELDS(PurchasePopup, title, picture);
}

void PurchasePopup::Show(const Goods& goods) {
  title->Set(goods.title);
  picture->picture = goods.picture;
}

void PopupManager::Describe(Type& type) {
  type.Field("popUp", &PopupManager::popUp);
  type.Field("purchase", &PopupManager::purchase);
  type.Field("keys", &PopupManager::keys);
  type.Field("msgButtonText", &PopupManager::msgButtonText);
  type.OptionalField("mapRefundPopupObj", &PopupManager::mapRefundPopupObj);
  type.OptionalField("mapRefundAdCounterText", &PopupManager::mapRefundAdCounterText);
  type.Operation("OnSubmit", &PopupManager::OnSubmit);
}

void PopupManager::CreatePopup(const Words& question, type form, std::function<void(bool)> onDone, const Words& key) {
  while (isWaiting_) OnSubmit(false);
  for (std::size_t i = 0; i < keys.size(); ++i) keys[i]->SetActive(i == static_cast<std::size_t>(form));
  UIManager::instance->ShowOver(popUp->GetObject());
  isQuestion_ = isWaiting_ = form != type::Msg;
  if (form == type::Msg) {
    msgButtonText->Set(
        {.fa = key.fa.empty() ? msgButtonText->fa : key.fa, .en = key.en.empty() ? msgButtonText->en : key.en});
  }
  popUp->Init(question);
  onSubmit_ = std::move(onDone);
}

void PopupManager::Ask(const Words& question, std::function<void()> onYes, type form) {
  instance->CreatePopup(question, form, [onYes = std::move(onYes)](bool isSure) {
    instance->ClosePopup();
    if (isSure) onYes();
  });
}

void PopupManager::AskToBuy(const Goods& goods, const Words& question, std::function<void()> onYes) {
  while (instance->isWaiting_) instance->OnSubmit(false);
  UIManager::instance->ShowOver(instance->purchase->GetObject());
  instance->purchase->Show(goods);
  instance->purchase->Init(question);
  instance->purchase->ShowPrice(goods.price);
  instance->isQuestion_ = true;
  instance->onSubmit_ = [onYes = std::move(onYes)](bool isSure) {
    instance->ClosePopup();
    if (isSure) onYes();
  };
}

void PopupManager::ClosePopup() {
  UIManager::instance->ClosePopup(popUp->GetObject());
  UIManager::instance->ClosePopup(purchase->GetObject());
}

void PopupManager::OnSubmit(bool answer) {
  isWaiting_ = false;
  // A copy, since the answer may ask the next question.
  if (const auto handler = onSubmit_) return handler(answer);
  ClosePopup();
}

void PopupManager::Update() {
  if (isWaiting_ && !popUp->GetObject().IsActive()) OnSubmit(false);
}

void PopupManager::OpenMapRefundPopup(std::function<void(bool)> onDone) {
  UIManager::instance->ShowOver(mapRefundPopupObj);
  onSubmit_ = std::move(onDone);
}

void PopupManager::CloseMapRefundPopup() { UIManager::instance->ClosePanel(mapRefundPopupObj); }

}  // namespace veloria
