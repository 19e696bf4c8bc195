#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Text;
class Translation;

// What the player pays if they answer a question with yes.
struct Price {
  int coins = 0;
  int tickets = 0;
  int donateTickets = 0;

  // The price of something that costs either coins or tickets.
  static Price Of(int amount, bool isInCoins) { return isInCoins ? Price{.coins = amount} : Price{.tickets = amount}; }
};

// The content of the window that asks the player a question.
class Popup : public Component, public BackListener {
 public:
  Ref<Translation> description;
  Ref<Object> prices;
  Ref<Text> coins;
  Ref<Text> tickets;
  Ref<Text> donateTickets;

  void Init(const Words& question);
  void ShowPrice(const Price& price);
  void OnBack() override;
  static void Describe(Type& type);
};

// What the player buys, as the question about the purchase shows it.
struct Goods {
  Words title;
  Picture picture;
  Price price;
};

// The content of the window that asks whether to buy something, with a picture.
class PurchasePopup : public Popup {
 public:
  Ref<Translation> title;
  Ref<Image> picture;

  void Show(const Goods& goods);
  static void Describe(Type& type);
};

// Asks the player questions in popup windows. The callback of a question is always called, even if the window closes
// without an answer.
class PopupManager : public Component {
 public:
  // The forms of a question: with two buttons, with one button, or with two buttons where yes deletes something.
  enum class type { Question, Msg, Danger };
  // The answer to a question: yes or no. Missing if the window closed without an answer, because the page has changed
  // or another question has replaced this one.
  using Answer = std::optional<bool>;
  static inline Ref<PopupManager> instance;

  Ref<Popup> popUp;
  Ref<PurchasePopup> purchase;
  std::vector<Ref<Object>> keys;  // the groups of buttons in the window, one for each form of question
  Ref<Translation> msgButtonText;
  Ref<Object> mapRefundPopupObj;
  Ref<Text> mapRefundAdCounterText;

  // Asks a question in any window whose buttons call `OnSubmit`. The window stays open until the callback closes it or
  // asks another question there. Until then the player may answer again.
  void AskIn(Ref<Object> window, std::function<void(Answer)> onAnswer);
  // Asks a question in the window that most questions share. If it closes without an answer, that counts as a no. A
  // message has only one button, and its answer doesn't matter. Empty button texts leave the present ones unchanged.
  void CreatePopup(const Words& question, type form, std::function<void(bool)> onDone, const Words& key = {});
  // Asks the player a question, and calls the function only after a yes.
  static void Ask(const Words& question, std::function<void()> onYes, type form = type::Question);
  // Shows the price of a yes below the question that was just asked.
  static void ShowPrice(const Price& price) { instance->popUp->ShowPrice(price); }
  // Asks whether to buy something, and shows a picture of it.
  static void AskToBuy(const Goods& goods, const Words& question, std::function<void()> onYes);
  // Closes the question popup when it is open.
  void ClosePopup();
  // Answers the question in the topmost window.
  void OnSubmit(bool answer);
  // Answers the question for a player who presses the back key: with no, or by closing a message.
  void AnswerBack();
  // Offers to return the fee of a lost game. The window stays open until its callback closes it.
  void OpenMapRefundPopup(std::function<void(bool)> onDone);
  void CloseMapRefundPopup();

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  struct Question {
    Ref<Object> window;
    std::function<void(Answer)> onAnswer;
    bool isWaiting = false;  // whether the player hasn't answered the question yet
    bool isMessage = false;
  };
  // Stores a question. It replaces the last one that was asked in the same window.
  void Keep(Question question);
  // Tells the callbacks of unanswered questions that no answer will come. This concerns all questions for which
  // `isClosed` returns true.
  void Miss(const std::function<bool(const Question&)>& isClosed);
  Question* Topmost();

  std::vector<Question> questions_;  // the open questions: at most one for each window, with the latest at the end
};

}  // namespace veloria
