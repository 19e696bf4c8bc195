#include "ui/popups/PopupManager.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/popups/SecurePageOffer.h"
#include "ui/widgets/MoveToTarget.h"

namespace veloria {

VELORIA_COMPONENT(Popup)
VELORIA_COMPONENT(PurchasePopup)
VELORIA_COMPONENT(PopupManager)

void Popup::Describe(Type& type) { VELORIA_FIELDS(Popup, description, prices, coins, tickets, donateTickets); }

void Popup::Init(const Words& question) {
  // Ends the player's typing in any text field when a question opens, because the question may be about that text.
  Input::Get().SetFocus(nullptr);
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
  VELORIA_FIELDS(PopupManager, popUp, purchase, bought, taken, keys, messageButtonText);
  VELORIA_OPTIONAL_FIELDS(PopupManager, mapRefundPopupObj, mapRefundAdCounterText);
  VELORIA_OPERATIONS(PopupManager, OnSubmit);
}

// --- Any window ---

void PopupManager::AskIn(Ref<Object> window, std::function<void(Answer)> onAnswer) {
  Keep({.window = window, .onAnswer = std::move(onAnswer), .isWaiting = true});
  UIManager::instance->ShowOver(window);
}

void PopupManager::Keep(Question question) {
  const auto isHere = [&](const Question& other) { return other.window == question.window; };
  DropClosedQuestions(isHere);
  std::erase_if(questions_, isHere);
  // Draws the window above all others, because the buttons of every window answer the latest question.
  question.window->MoveLast();
  questions_.push_back(std::move(question));
}

void PopupManager::DropClosedQuestions(const std::function<bool(const Question&)>& isClosed) {
  const auto isDropped = [&](const Question& question) { return question.isWaiting && isClosed(question); };
  // Searches the list of questions from its start after each callback, because a callback may change the list by asking
  // another question.
  for (auto dropped = std::ranges::find_if(questions_, isDropped); dropped != questions_.end();
       dropped = std::ranges::find_if(questions_, isDropped)) {
    dropped->isWaiting = false;
    const auto tell = dropped->onAnswer;
    // Closes the window of the unanswered question. Otherwise it would appear again when the player returns to the page
    // over which it was opened.
    UIManager::instance->ClosePanel(dropped->window);
    tell({});
  }
}

void PopupManager::Update() {
  DropClosedQuestions([](const Question& question) { return !question.window->IsActive(); });
}

PopupManager::Question* PopupManager::Topmost() {
  const auto top = std::find_if(questions_.rbegin(), questions_.rend(),
                                [](const Question& question) { return question.window->IsActive(); });
  return top == questions_.rend() ? nullptr : &*top;
}

void PopupManager::OnSubmit(bool answer) {
  Question* const question = Topmost();
  if (!question) return;
  question->isWaiting = false;
  // Copies the callback before calling it, because it may ask another question in the same window, which replaces the
  // stored callback.
  const auto handler = question->onAnswer;
  handler(answer);
}

void PopupManager::AnswerBack() {
  const Question* const question = Topmost();
  OnSubmit(question && question->isMessage);
}

// --- The windows that all share ---

void PopupManager::CreatePopup(const Words& question, type form, std::function<void(bool)> onDone, const Words& key) {
  const bool isMessage = form == type::Msg;
  Keep({.window = popUp->GetObject(),
        .onAnswer = [onDone = std::move(onDone)](Answer answer) { onDone(answer.value_or(false)); },
        .isWaiting = !isMessage,
        .isMessage = isMessage});
  for (std::size_t i = 0; i < keys.size(); ++i) keys[i]->SetActive(i == static_cast<std::size_t>(form));
  if (isMessage) {
    messageButtonText->Set(
        {.fa = key.fa.empty() ? messageButtonText->fa : key.fa, .en = key.en.empty() ? messageButtonText->en : key.en});
  }
  UIManager::instance->ShowOver(popUp->GetObject());
  popUp->Init(question);
}

void PopupManager::Ask(const Words& question, std::function<void()> onYes, type form) {
  instance->CreatePopup(question, form, [onYes = std::move(onYes)](bool isSure) {
    instance->ClosePopup();
    if (isSure) onYes();
  });
}

void PopupManager::AskToBuy(const Goods& goods, const Words& question, std::function<void()> onYes) {
  const Ref<PurchasePopup> window = instance->purchase;
  instance->Keep({.window = window->GetObject(), .onAnswer = [window, onYes = std::move(onYes)](Answer answer) {
                    UIManager::instance->ClosePopup(window->GetObject());
                    if (answer == true) onYes();
                  }});
  UIManager::instance->ShowOver(window->GetObject());
  window->Show(goods);
  window->Init(question);
  window->ShowPrice(goods.price);
}

void PopupManager::ShowBought(bool isWorn) {
  OfferToKeepSafe();
  const Image& goods = *instance->purchase->picture;
  const Ref<Object> page = UIManager::instance->Topmost();
  const Object* const home = isWorn && page ? page->Find("homeTab") : nullptr;
  const Object& flying = instance->taken->GetObject();
  // What flies away is a copy, since it is destroyed when it arrives.
  Object& bought = home ? Object::Copy(flying, flying.Parent()) : instance->bought->GetObject();
  if (home) bought.Get<MoveToTarget>().target = home->Get("icon");
  bought.Get<Image>().picture = goods.picture;
  bought.SetPosition(goods.GetObject().Position());
  bought.SetActive(false);
  bought.SetActive(true);
}

void PopupManager::ClosePopup() { UIManager::instance->ClosePopup(popUp->GetObject()); }

void PopupManager::OpenMapRefundPopup(std::function<void(bool)> onDone) {
  Keep({.window = mapRefundPopupObj,
        .onAnswer = [onDone = std::move(onDone)](Answer answer) { onDone(answer.value_or(false)); }});
  UIManager::instance->ShowOver(mapRefundPopupObj);
}

void PopupManager::CloseMapRefundPopup() { UIManager::instance->ClosePanel(mapRefundPopupObj); }

}  // namespace veloria
